using Vantoria.Content.Bosses;

namespace Vantoria.Content;

/// <summary>Waves of one boss and nobody else: the boss hunt, the endless flight and the try battle have them.</summary>
public static class BossWaves
{
    /// <summary>He waits above the screen, where no shot reaches him.</summary>
    private static readonly Vector2 WaitingPlace = new(0f, 9f);

    /// <summary>The boss hunt is flown in the first ship, which keeps up with the campaign no further than this.</summary>
    private const int LastLevelOfFirstShip = 60;

    public static void Install()
    {
        Templates.AddFamily(BossModeRow.waveTemplateFolder, id => Find(id, LastLevelOfFirstShip));
        Templates.AddFamily(EndlessWaveBossRow.waveTemplateFolder, id => Find(id));
    }

    public static Template Of(string bossId) =>
        Find(bossId) ?? throw new InvalidDataException($"The boss hunt has no \"{bossId}\", see \"Database/Boss Mode Table\".");

    private static Template? Find(string bossId, int hardestLevel = int.MaxValue) => BossModeTable.Rows.Find(row => row.BossId == bossId) is { } row
        ? new Template<WaveSpawner>(() => Build(row, Math.Min(row.CampaignLevelRequire, hardestLevel)))
        : null;

    /// <param name="level">He is as tough as on this level of the campaign.</param>
    private static SceneObject Build(BossModeRow row, int level)
    {
        var spawner = new WaveSpawnerOfTemplate { description = row.BossId };
        var wave = new SceneObject(row.BossId) { spawner, new WaveEnder { waveSpawner = spawner } };
        if (Resources.Load<Template>($"{EnemyRow.templateFolder}/{row.BossId}") is { } boss) wave.Add(BossBody.Choice(level, boss, WaitingPlace));
        else Log.Info($"There is no \"{row.BossId}\" yet; his wave is empty.");
        return wave;
    }
}
