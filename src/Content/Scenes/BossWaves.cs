using Vantoria.Content.Bosses;

namespace Vantoria.Content;

/// <summary>Waves of one boss and nobody else: the boss hunt, the endless flight and the try battle have them.</summary>
public static class BossWaves
{
    /// <summary>He waits above the screen, where no shot reaches him.</summary>
    private static readonly Vector2 WaitingPlace = new(0f, 9f);

    public static void Install()
    {
        Templates.AddFamily(BossModeRow.waveTemplateFolder, id => Find(id, Hunted));
        Templates.AddFamily(EndlessWaveBossRow.waveTemplateFolder, id => Find(id, OfEndlessFlight));
    }

    /// <summary>As he is on his campaign level.</summary>
    public static Template Of(string bossId) =>
        Find(bossId, (row, boss) => BossBody.Choice(row.CampaignLevelRequire, boss, WaitingPlace))
        ?? throw new InvalidDataException($"The boss hunt has no \"{bossId}\", see \"Database/Boss Mode Table\".");

    /// <param name="armour">The share of each hit that he does not feel.</param>
    public static Template Of(string bossId, float armour) => new Template<WaveSpawner>(() =>
    {
        var wave = Of(bossId).Build();
        foreach (var stats in wave.GetAllInChildren<ObjectAttribute>(includeInactive: true))
            stats.ListAttribute.SetBaseValueRoot(AttributeId.PhysicDefenseRatio, armour);
        return wave;
    });

    private static SceneObject Hunted(BossModeRow row, Template boss) =>
        BossBody.Choice(row.CampaignLevelRequire, boss, WaitingPlace, difficult => LoneBosses.HpInHunt(row.Level, difficult));

    /// <summary>Wide awake, and as tough as the stage asks: some are met again long after their level.</summary>
    private static SceneObject OfEndlessFlight(BossModeRow row, Template boss)
    {
        var stage = GlobalVariable.endlessStageSelected;
        var level = EndlessStageTable.GetRowById(stage)?.MaxCampaignLevel ?? row.CampaignLevelRequire;
        return BossBody.BuildFor(level, boss, DifficultType.Medium, LoneBosses.HpInEndless(row.Level, stage));
    }

    private static Template? Find(string bossId, Func<BossModeRow, Template, SceneObject> place) =>
        BossModeTable.Rows.Find(row => row.BossId == bossId) is { } row ? new Template<WaveSpawner>(() => Build(row, place)) : null;

    private static SceneObject Build(BossModeRow row, Func<BossModeRow, Template, SceneObject> place)
    {
        var spawner = new WaveSpawnerOfTemplate { description = row.BossId };
        var wave = new SceneObject(row.BossId) { spawner, new WaveEnder { waveSpawner = spawner } };
        if (Resources.Load<Template>($"{EnemyRow.templateFolder}/{row.BossId}") is not { } template)
        {
            Log.Info($"There is no \"{row.BossId}\" yet; his wave is empty.");
            return wave;
        }
        var boss = place(row, template);
        wave.Add(boss);
        if (boss.Get<EnemyInfo>() is null) return wave;
        // Otherwise he is one of several, and is chosen when the wave wakes.
        boss.At = WaitingPlace;
        spawner.listAdditionalEnemy.Add(boss);
        return wave;
    }
}
