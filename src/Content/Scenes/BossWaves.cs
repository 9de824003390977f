using Vantoria.Content.Bosses;

namespace Vantoria.Content;

/// <summary>Waves of one boss and nobody else: the boss hunt, the endless flight and the try battle have them.</summary>
public static class BossWaves
{
    /// <summary>He waits above the screen, where no shot reaches him.</summary>
    private static readonly Vector2 WaitingPlace = new(0f, 9f);

    public static void Install()
    {
        Templates.AddFamily(BossModeRow.waveTemplateFolder, Find);
        Templates.AddFamily(EndlessWaveBossRow.waveTemplateFolder, Find);
    }

    public static Template Of(string bossId) =>
        Find(bossId) ?? throw new InvalidDataException($"The boss hunt has no \"{bossId}\", see \"Database/Boss Mode Table\".");

    private static Template? Find(string bossId) =>
        BossModeTable.Rows.Find(row => row.BossId == bossId) is { } row ? new Template<WaveSpawner>(() => Build(row)) : null;

    private static SceneObject Build(BossModeRow row)
    {
        var spawner = new WaveSpawnerOfTemplate { description = row.BossId };
        var wave = new SceneObject(row.BossId) { spawner, new WaveEnder { waveSpawner = spawner } };
        // He is as tough as on the level that opens the hunt for him.
        if (Resources.Load<Template>($"{EnemyRow.templateFolder}/{row.BossId}") is { } boss)
            wave.Add(BossBody.Choice(row.CampaignLevelRequire, boss, WaitingPlace));
        else Log.Info($"There is no \"{row.BossId}\" yet; his wave is empty.");
        return wave;
    }
}
