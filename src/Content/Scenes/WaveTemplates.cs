using System.Text.Json;
using Vantoria.Content.Bosses;
using Vantoria.Content.Enemies;

namespace Vantoria.Content;

/// <summary>Builds each wave's template from its file.</summary>
public static class WaveTemplates
{
    /// <summary>Height at which enemies from a wave's "placed" list wait, out of reach of all bullets.</summary>
    private const float WaitingHeight = 9f;

    /// <summary>Seconds until the first wave. Short, because the ship fires at an empty sky until then.</summary>
    private const float StartDelay = 0.3f;

    private const float PatrolRest = 1.5f, ArrivalSeconds = 1.8f, PatrolSeconds = 3f;

    /// <summary>Content of a wave file. The level is 0 for a wave outside the campaign.</summary>
    private sealed record Plan(int level, int wave, string description, Sway? sway, Placed[]? placed);

    private sealed record Sway(string axis, float reach, float seconds);

    /// <summary>An enemy that is placed in a wave. For bosses, <c>stat</c>, <c>move</c> and <c>combat</c> are null.</summary>
    private sealed record Placed(
        string id, float[][] places, float delay, string? difficult, JsonElement? move, JsonElement? stat, JsonElement? combat)
    {
        public bool IsBoss => EnemyTable.GetEnemyType(id) == EnemyType.Boss;
    }

    /// <summary>Returns all waves of a named battle outside the campaign.</summary>
    public static List<Template> OfBattle(string name)
    {
        var waves = new List<Template>();
        while (Resources.Load<Template>($"{CampaignBattleRow.waveTemplateFolder}/{name.ToLowerInvariant()}_{waves.Count + 1}") is { } wave)
            waves.Add(wave);
        return waves;
    }

    /// <summary>Returns a wave that opens an endless stage, see "Levels/Endless.txt". Null if there is none with this name.</summary>
    public static Template? FindOpening(string name) => Find(name) is not { } template ? null : new Template<WaveSpawner>(() =>
    {
        var wave = template.Build();
        wave.Require<WaveSpawner>().delayStartSpawn = StartDelay;
        return wave;
    });

    public static void Install() => Templates.AddFamily(CampaignBattleRow.waveTemplateFolder, Find);

    /// <summary>Returns a wave's template. Null if its file is missing or corrupt.</summary>
    private static Template? Find(string name)
    {
        Plan? plan = null;
        SafeCall.Run(() => plan = Resources.Load<Plan>($"{CampaignBattleRow.waveTemplateFolder}/{name}"));
        return plan is null ? null : new Template<WaveSpawner>(() => Build(name, plan));
    }

    private static SceneObject Build(string name, Plan plan)
    {
        WaveSpawner spawner = plan.level > 0
            ? new WaveSpawnerByCampaignLevel { level = plan.level, wave = plan.wave, delayStartSpawn = StartDelay }
            : new WaveSpawnerByDataName { dataName = name };
        spawner.description = plan.description;
        var wave = new SceneObject(name) { spawner, new WaveEnder { waveSpawner = spawner } };
        if (plan.sway is { } sway)
            wave.Add(new WaveMovement
            {
                moveX = sway.axis == "x", moveY = sway.axis == "y", moveDuration = sway.seconds / 2f, min = -sway.reach, max = sway.reach,
            });
        var (bosses, others) = ((plan.placed ?? []).Where(x => x.IsBoss), (plan.placed ?? []).Where(x => !x.IsBoss));
        foreach (var boss in bosses)
            if (TemplateOf(boss) is { } template)
                wave.Add(BossBody.BuildForEachDifficulty(plan.level, template, GetWaitingPosition(boss) with { Y = BossBody.WaitingHeight }));
        if (bosses.Any() || IsLast(plan)) wave.Add(new HelperStopper { spawner = spawner });
        var groups = others.GroupBy(x => x.difficult)
            .ToDictionary(x => x.Key ?? "", x => x.Select(placed => BuildPlaced(placed, plan.level)).OfType<SceneObject>().ToList());
        foreach (var enemy in groups.GetValueOrDefault("", []))
        {
            wave.Add(enemy);
            spawner.listAdditionalEnemy.Add(enemy);
        }
        if (groups.Keys.All(x => x.Length == 0)) return wave;
        SceneObject? Container(string difficult)
        {
            if (!groups.TryGetValue(difficult, out var enemies)) return null;
            var container = new SceneObject(difficult) { Active = false }.With([.. enemies]);
            wave.Add(container);
            return container;
        }
        wave.Add(new AddEnemyInContainerToWaveByDifficult
        {
            easyEnemyContainer = Container("easy"), mediumEnemyContainer = Container("medium"), hardEnemyContainer = Container("hard"),
        });
        return wave;
    }

    private static bool IsLast(Plan plan) => CampaignBattleTable.GetListRowById(plan.level).LastOrDefault()?.Wave == plan.wave;

    private static Template? TemplateOf(Placed placed)
    {
        var template = Resources.Load<Template>($"{EnemyRow.templateFolder}/{placed.id}");
        if (template is null) Log.Info($"Cannot find enemy \"{placed.id}\", so the wave continues without it.");
        return template;
    }

    private static Vector2 GetWaitingPosition(Placed placed) => new(placed.places[0][0], WaitingHeight);

    private static SceneObject? BuildPlaced(Placed placed, int level)
    {
        if (TemplateOf(placed) is not { } template) return null;
        if (placed is not { stat: { } stat, move: { } move, combat: { } combat }) return BuildMiniBoss(placed, level, template);
        var enemy = template.Build();
        enemy.At = GetWaitingPosition(placed);
        var stats = EnemyStatDataParser.DeserializeStatData(stat);
        enemy.Require<EnemyInfo>().statData = stats;
        enemy.Get<EnemyDrop>()?.SetDropData(stats.dropData);
        enemy.Get<EnemyCombat>()?.SetCombatData(EnemyCombatDataParser.DeserializeData(combat, EnemyCombatDataType.Classic));
        var movement = enemy.Require<EnemyMovement>();
        movement.SetMoveData(movement is EnemyMovementListPoint
            ? Patrol(placed)
            : EnemyMoveDataParser.DeserializeData(move, (EnemyMoveDataType)move.Require("moveDataType").GetInt32()));
        return enemy;
    }

    /// <summary>Builds a mini boss. Unlike ordinary enemies, it does not take its hit points, paths and attacks from the wave.</summary>
    private static SceneObject BuildMiniBoss(Placed placed, int level, Template template)
    {
        var boss = BossBody.BuildFor(level, template);
        boss.At = GetWaitingPosition(placed);
        boss.GetInChildren<EnemyMovement>()?.moveDataOriginal?.delayStart = placed.delay;
        return boss;
    }

    private static EnemyMoveDataListPoint Patrol(Placed placed)
    {
        var points = placed.places.Select(x => new Vector2(x[0], x[1])).ToList();
        if (points.Count == 1) points.Add(points[0] - new Vector2(0f, 0.5f));
        return new EnemyMoveDataListPoint
        {
            moveDataType = EnemyMoveDataType.ListPoint,
            delayStart = placed.delay,
            loopCount = -1,
            listPoint =
            [
                .. points.Select((x, i) => new EnemyMoveDataListPoint.PointData
                {
                    position = x, moveDuration = i == 0 ? ArrivalSeconds : PatrolSeconds, restTime = PatrolRest,
                }),
            ],
        };
    }
}

/// <summary>
/// Stops spawning helpers when the boss, mini boss or last opponent is dead and no enemy is left. Otherwise, strong ships would have to wait.
/// </summary>
internal sealed class HelperStopper : Component
{
    private bool hasOpponentCome;

    public required WaveSpawner spawner;

    protected override void OnUpdate()
    {
        var living = spawner.ListEnemySpawned.Where(enemy => enemy.IsAlive());
        if (!hasOpponentCome)
        {
            hasOpponentCome = spawner.IsHasBoss() || living.Any(x => x.Tag == TagLibrary.MiniBoss || x.Get<LastOpponent>() is not null);
            return;
        }
        if (spawner.IsHasBoss() || living.Any()) return;
        spawner.StopSpawn();
        Enabled = false;
    }
}
