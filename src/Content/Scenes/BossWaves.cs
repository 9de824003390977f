using Vantoria.Content.Bosses;

namespace Vantoria.Content;

/// <summary>Waves that consist of a single boss, for battles outside the campaign.</summary>
public static class BossWaves
{
    /// <summary>Position above the screen, where no bullet can hit the waiting boss.</summary>
    private static readonly Vector2 WaitingPosition = new(0f, BossBody.WaitingHeight);

    private delegate void BossAdder(WaveSpawnerOfTemplate wave, BossModeRow row, Template boss);

    public static void Install()
    {
        Templates.AddFamily(BossModeRow.waveTemplateFolder, id => Find(id, AddHuntBoss));
        Templates.AddFamily(EndlessWaveBossRow.waveTemplateFolder, id => Find(id, AddEndlessBoss) ?? WaveTemplates.FindOpening(id));
    }

    /// <summary>Returns a wave with the given boss, which has the same hit points as in the campaign.</summary>
    public static Template Of(string bossId) =>
        Find(bossId, (wave, row, boss) => wave.Object.Add(BossBody.BuildForEachDifficulty(row.CampaignLevelRequire, boss, WaitingPosition)))
        ?? throw new InvalidDataException($"The boss hunt has no \"{bossId}\", see \"Database/Boss Mode Table\".");

    /// <param name="armour">Fraction of each hit's damage that the boss ignores.</param>
    public static Template Of(string bossId, float armour) => new Template<WaveSpawner>(() =>
    {
        var wave = Of(bossId).Build();
        foreach (var stats in wave.GetAllInChildren<ObjectAttribute>(includeInactive: true))
            stats.ListAttribute.SetBaseValueRoot(AttributeId.PhysicDefenseRatio, armour);
        return wave;
    });

    private static void AddHuntBoss(WaveSpawnerOfTemplate wave, BossModeRow row, Template boss) => wave.Object.Add(BossBody.BuildForEachDifficulty(
        row.CampaignLevelRequire, boss, WaitingPosition, difficult => NonCampaignBosses.HpInHunt(row.Level, difficult),
        NonCampaignBosses.PaceInHunt(row.Level)));

    /// <summary>Adds a boss with hit points for the selected endless stage.</summary>
    private static void AddEndlessBoss(WaveSpawnerOfTemplate wave, BossModeRow row, Template template)
    {
        var stage = EndlessStageTable.GetRowById(GlobalVariable.endlessStageSelected);
        var isLast = stage is not null && EndlessWaveBossTable.GetRowById(stage.Stage, stage.TotalWave)?.BossId == row.BossId;
        var hp = NonCampaignBosses.HpInEndless(GlobalVariable.endlessStageSelected, isLast);
        var boss = BossBody.BuildFor(stage?.MaxCampaignLevel ?? row.CampaignLevelRequire, template, DifficultType.Medium, hp);
        boss.At = WaitingPosition;
        wave.listAdditionalEnemy.Add(boss);
        wave.Object.Add(boss);
    }

    private static Template? Find(string bossId, BossAdder addBoss) =>
        BossModeTable.Rows.Find(row => row.BossId == bossId) is { } row ? new Template<WaveSpawner>(() => Build(row, addBoss)) : null;

    private static SceneObject Build(BossModeRow row, BossAdder addBoss)
    {
        var spawner = new WaveSpawnerOfTemplate { description = row.BossId };
        var wave = new SceneObject(row.BossId) { spawner, new WaveEnder { waveSpawner = spawner } };
        if (Resources.Load<Template>($"{EnemyRow.templateFolder}/{row.BossId}") is { } boss) addBoss(spawner, row, boss);
        else Log.Info($"Cannot find boss \"{row.BossId}\", so its wave is empty.");
        return wave;
    }
}
