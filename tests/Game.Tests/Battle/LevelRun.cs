using Nimbrel.LocalizationSystem;

namespace Game.Tests.Battle;

/// <summary>Plays the waves of a level without a window, against a gunner who never misses and cannot be hurt.</summary>
internal sealed class LevelRun : IDisposable
{
    private const float Tick = 0.1f, MaxWaveSeconds = 90f, BossSeconds = 15f;
    private readonly Host host = new() { FramesPerSecond = 30f };
    private readonly List<Collider> inSight = [];
    private float nextShot;

    public LevelRun()
    {
        Start.Install();
        Scenes.Load("battle", new SceneTemplate(() =>
        [
            .. BattleWorld.Build(),
            new SceneObject("ship", LayerLibrary.Player) { new PlayerShipSingleton() }.Placed(0f, -4.5f),
        ]));
        host.Frame();
        // Then the guests come, too.
        GlobalVariable.Battle.difficult = DifficultType.Hard;
        // Mini bosses show their names.
        LocalizationManager.SetLanguage("en");
    }

    /// <summary>What a wave took, and who was still there when nobody could wait any longer.</summary>
    public readonly record struct Result(float Seconds, int Enemies, string Left);

    public IEnumerable<string> Errors => host.Errors;

    public Result Play(int level, int wave, float damagePerSecond)
    {
        var template = CampaignBattleTable.GetWave(level, wave)!.WaveTemplate
            ?? throw new InvalidDataException($"Wave {wave} of level {level} has no template.");
        var built = template.Build();
        var (spawner, ender) = (built.Require<WaveSpawner>(), built.Require<WaveEnder>());
        spawner.autoStartSpawnOnStart = false;
        Scenes.Current.Add(built);
        spawner.StartSpawn(useDelayStartSpawn: true);
        // A boss is made for the ship that a player has by then, whatever that can do.
        if (spawner.GetBossInWave() is { } boss) damagePerSecond = boss.GetAllInChildren<ObjectDamageable>().Sum(x => x.MaxHp) / BossSeconds;
        var start = Time.Now;
        while (!ender.IsWaveEnded && Time.Now - start < MaxWaveSeconds)
        {
            host.Frame();
            Shoot(damagePerSecond);
        }
        var left = ender.IsWaveEnded ? ""
            : string.Join(", ", spawner.ListEnemySpawned.Where(x => x.IsAlive())
            .Select(x => $"{x.Name} at {x.Transform.Position.X:0.0},{x.Transform.Position.Y:0.0}"));
        var result = new Result(Time.Now - start, spawner.ListEnemySpawned.Count, ender.IsWaveEnded ? "" : $"({left})");
        built.DestroyNow();
        return result;
    }

    public void Wait(float seconds) => host.Run(seconds);

    public void Dispose() => host.Dispose();

    /// <summary>At whoever came lowest.</summary>
    private void Shoot(float damagePerSecond)
    {
        if (Time.Now < nextShot) return;
        nextShot = Time.Now + Tick;
        ScreenInWorld.Instance.OverlapInScreenAll(LayerLibrary.EnemyMask, inSight);
        inSight.MinBy(x => x.Transform.Position.Y)?.Object.GetInParents<Damageable>()?.TakeDamage(new DamageMessage { physicDamage = damagePerSecond * Tick });
    }
}
