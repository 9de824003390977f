using Vantoria.Content.Bosses;

namespace Vantoria.Content;

/// <summary>Waves of one boss and nobody else: the boss hunt, the endless flight and the try battle have them.</summary>
public static class BossWaves
{
    private static readonly Vector2 WaitingPlace = new(0f, BossBody.WaitingHeight);

    /// <summary>Puts a boss into his wave.</summary>
    private delegate void Casting(WaveSpawnerOfTemplate wave, BossModeRow row, Template boss);

    public static void Install()
    {
        Templates.AddFamily(BossModeRow.waveTemplateFolder, id => Find(id, CastForHunt));
        Templates.AddFamily(EndlessWaveBossRow.waveTemplateFolder, id => Find(id, CastForEndless));
    }

    /// <summary>As he is on his campaign level.</summary>
    public static Template Of(string bossId) =>
        Find(bossId, (wave, row, boss) => wave.Object.Add(BossBody.Choice(row.CampaignLevelRequire, boss, WaitingPlace)))
        ?? throw new InvalidDataException($"The boss hunt has no \"{bossId}\", see \"Database/Boss Mode Table\".");

    /// <param name="armour">The share of each hit that he does not feel.</param>
    public static Template Of(string bossId, float armour) => new Template<WaveSpawner>(() =>
    {
        var wave = Of(bossId).Build();
        foreach (var stats in wave.GetAllInChildren<ObjectAttribute>(includeInactive: true))
            stats.ListAttribute.SetBaseValueRoot(AttributeId.PhysicDefenseRatio, armour);
        return wave;
    });

    private static void CastForHunt(WaveSpawnerOfTemplate wave, BossModeRow row, Template boss) => wave.Object.Add(BossBody.Choice(
        row.CampaignLevelRequire, boss, WaitingPlace, difficult => LoneBosses.HpInHunt(row.Level, difficult), LoneBosses.PaceInHunt(row.Level)));

    /// <summary>Wide awake, and as tough as the stage asks: some are met again long after their level.</summary>
    private static void CastForEndless(WaveSpawnerOfTemplate wave, BossModeRow row, Template template)
    {
        var stage = GlobalVariable.endlessStageSelected;
        var level = EndlessStageTable.GetRowById(stage)?.MaxCampaignLevel ?? row.CampaignLevelRequire;
        var boss = BossBody.BuildFor(level, template, DifficultType.Medium, LoneBosses.HpInEndless(row.Level, stage));
        boss.At = WaitingPlace;
        wave.listAdditionalEnemy.Add(boss);
        wave.Object.Add(boss);
        wave.Object.Add(new GiftPost { spawner = wave, boss = boss, hp = LoneBosses.PostmanHp(stage) });
    }

    private static Template? Find(string bossId, Casting cast) =>
        BossModeTable.Rows.Find(row => row.BossId == bossId) is { } row ? new Template<WaveSpawner>(() => Build(row, cast)) : null;

    private static SceneObject Build(BossModeRow row, Casting cast)
    {
        var spawner = new WaveSpawnerOfTemplate { description = row.BossId };
        var wave = new SceneObject(row.BossId) { spawner, new WaveEnder { waveSpawner = spawner } };
        if (Resources.Load<Template>($"{EnemyRow.templateFolder}/{row.BossId}") is { } boss) cast(spawner, row, boss);
        else Log.Info($"There is no \"{row.BossId}\" yet; his wave is empty.");
        return wave;
    }
}
