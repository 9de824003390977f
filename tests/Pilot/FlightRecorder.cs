using System.Diagnostics;
using Vantoria.Gallery;

namespace Vantoria.Pilot;

/// <summary>Lets the autopilot play a battle, and records it. The ship is revived after each death.</summary>
internal sealed class FlightRecorder
{
    /// <summary>Seconds without damage to the ship or an enemy after which the battle counts as stuck.</summary>
    private const float StuckSeconds = 30f;

    private const float MaxBattleSeconds = 900f;
    private const int SpareLives = 1000;

    /// <summary>Gun level that the ship reaches after <see cref="Outcome.SecondsToGuns"/>.</summary>
    private const float EarlyGunLevel = 3f;

    private readonly Host host;
    private readonly BattleModeManager battle = Scenes.Find<BattleModeManager>()!;
    private readonly Autopilot pilot;

    // Data for the battle's result, collected during the battle.
    private readonly int[] deaths;
    private readonly List<string> killers = [];
    private readonly float[] waveStarts;
    private readonly ScreenStats sky = new();
    private readonly BossStats boss = new();
    private readonly AttackStats attacks = new();
    private readonly DangerStats danger = new();
    private float guns, firstShot = float.NaN, secondsToGuns;
    private int drones;

    private float lastHit;

    public FlightRecorder(Host host, Order order)
    {
        this.host = host;
        pilot = new Autopilot(new Skill(order.Skill), new Random(order.Seed));
        (deaths, waveStarts) = (new int[battle.GetTotalWave()], new float[battle.GetTotalWave() + 1]);
        var subscriber = host.Add(new SceneObject("ear"));
        GlobalStream.Battle.onShipLostLife.SubscribeUntilDestroy(_ => deaths[battle.GetCurrentWaveIndex()]++, subscriber);
        GlobalStream.Battle.onEnemyDead.SubscribeUntilDestroy(info =>
        {
            lastHit = Time.UnscaledNow;
            sky.OnEnemyDead(info);
        }, subscriber);
        GlobalStream.Battle.onShipInstallDrone.SubscribeUntilDestroy(_ => drones++, subscriber);
        GlobalStream.Battle.onWaveStart.SubscribeUntilDestroy(_ => BeginWave(), subscriber);
        DamageStream.onAfterTakeDamage.SubscribeUntilDestroy(OnDamage, subscriber);
    }

    public Outcome Fly()
    {
        host.RunUntil(() => WaveSpawner.ListWaveStartedSpawn.Count > 0);
        var stats = PlayerShipSingleton.GetShipObject(0)!.Require<ObjectAttribute>().ListAttribute;
        var lives = (int)stats.GetValue(AttributeId.Life);
        stats.PlusBaseValueRoot(AttributeId.Life, SpareLives);
        var (start, slowest, fault) = (Time.Now, 0.0, (string?)null);
        while (battle.battleState != BattleState.Win && fault is null)
        {
            var frameStart = Stopwatch.GetTimestamp();
            host.Frame();
            slowest = Math.Max(slowest, Stopwatch.GetElapsedTime(frameStart).TotalMilliseconds);
            pilot.Steer();
            if (Time.FrameCount % Autopilot.FramesPerLook == 0)
            {
                sky.Look();
                boss.Look();
                attacks.Look();
                danger.Look(battle.GetCurrentWaveIndex());
                MeasureGunLevel(stats);
            }
            if (Time.UnscaledNow - lastHit > StuckSeconds) fault = $"wave {battle.GetCurrentWaveIndex() + 1} is stuck: {ListEnemies()}";
            else if (Time.Now - start > MaxBattleSeconds) fault = $"wave {battle.GetCurrentWaveIndex() + 1} takes too long: {ListEnemies()}";
        }
        var last = battle.GetCurrentWaveIndex();
        waveStarts[last + 1] = Time.Now;
        var seconds = Enumerable.Range(0, deaths.Length).Select(wave => wave <= last ? waveStarts[wave + 1] - waveStarts[wave] : 0f).ToArray();
        // The coins are counted right after levelProgress has reached 1, so wait for that and one more frame.
        if (fault is null) host.RunUntil(() => battle.battleStatus.levelProgress >= 1f, 10);
        host.Frame();
        return new Outcome(deaths, [.. killers], lives, guns, seconds, battle.battleStatus.totalCoin, slowest,
            fault ?? host.Errors.FirstOrDefault())
        {
            Enemies = sky.Enemies, Covered = sky.Covered, Shots = sky.Shots, Empty = sky.Empty, LongestEmpty = sky.LongestEmpty,
            NearlyEmpty = sky.NearlyEmpty, LongestNearlyEmpty = sky.LongestNearlyEmpty, Crowds = [.. sky.Crowds], LongestHeld = sky.LongestHeld,
            EnemyLifetime = sky.EnemyLifetime, EnemyLifetimes = [.. Enumerable.Range(0, deaths.Length).Select(sky.GetEnemyLifetimeIn)],
            LastEnemy = sky.LastEnemy, SecondsToGuns = secondsToGuns,
            Drones = drones, BossSeconds = boss.Final?.Seconds ?? 0f, BossDamage = boss.Final?.DamagePerSecond ?? 0f, BossShown = boss.StartedAttacks,
            EarlierBossSeconds = boss.Earlier?.Seconds ?? 0f, EarlierBossDamage = boss.Earlier?.DamagePerSecond ?? 0f, Attacks = attacks.Species,
            LongestHarmless = danger.LongestHarmless, HarmlessWave = danger.HarmlessWave,
        };
    }

    private void MeasureGunLevel(ListAttribute stats)
    {
        if (float.IsNaN(firstShot) && ScreenInWorld.Instance.FindOneInScreen(LayerLibrary.PlayerBulletMask) is not null) firstShot = Time.Now;
        if (secondsToGuns == 0f && stats.GetFillValue(AttributeId.BulletLevel) >= EarlyGunLevel) secondsToGuns = Time.Now - firstShot;
    }

    private void BeginWave()
    {
        waveStarts[battle.GetCurrentWaveIndex()] = Time.Now;
        lastHit = Time.UnscaledNow;
        sky.OnWaveStart(battle.GetCurrentWaveIndex());
        guns = PlayerShipSingleton.GetShipObject(0)!.Require<ObjectAttribute>().ListAttribute.GetFillValue(AttributeId.BulletLevel);
    }

    private void OnDamage(AfterTakeDamageData data)
    {
        lastHit = Time.UnscaledNow;
        sky.OnDamage();
        boss.OnDamage(data.result);
        if (data.result.resultType == DamageResultType.Dead && data.result.objectTakeDamage?.Tag == TagLibrary.Player)
            killers.Add($"{data.message.owner?.Name}{(CauseOf(data.message) is { } means ? "'s " + means : "")}");
    }

    /// <summary>Describes the bullet or boss attack that hit the ship. Null if an ordinary enemy touched the ship.</summary>
    private static string? CauseOf(DamageMessage message)
    {
        const float Near = 0.6f;
        if (Scenes.FindAll<BossCombat>().MaxBy(x => x.lastEngineStartTime) is not { } latest)
            return message.sender == message.owner ? null : message.sender?.Name;
        var bullets = new List<Collider>();
        Contacts.FindInCircle(PlayerShipSingleton.GetShipObject(0)!.Transform.Position, Near, LayerLibrary.EnemyBulletMask, bullets);
        // This is a guess, because the bullet may belong to an earlier attack.
        return $"{bullets.FirstOrDefault()?.Object.Name ?? "beam, blast or body"} during {latest.GetType().Name}";
    }

    private static string ListEnemies() => string.Join(", ",
        Scenes.FindAll<EnemyInfo>().Select(x => $"{x.Name} at {x.Transform.Position.X:0.0},{x.Transform.Position.Y:0.0}")
            .DefaultIfEmpty("no enemy left"));
}
