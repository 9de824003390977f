using Nimbrel.LocalizationSystem;

namespace Game.Tests.Battle;

/// <summary>Plays a level's waves without a window, with a player who never misses or takes damage.</summary>
internal sealed class LevelRun : IDisposable
{
    private const float ShotInterval = 0.1f, MaxWaveSeconds = 90f, BossSeconds = 15f;
    private readonly Host host = new() { FramesPerSecond = 30f };
    private readonly List<Collider> enemiesOnScreen = [];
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
        // The highest difficulty includes the additional enemies of each wave.
        GlobalVariable.Battle.difficult = DifficultType.Hard;
        // The names of mini bosses are displayed, which requires a language.
        LocalizationManager.SetLanguage("en");
    }

    /// <summary>Result of a wave.</summary>
    /// <param name="Enemies">Number of enemies that were spawned.</param>
    /// <param name="Left">Enemies left when the time ran out. Empty if the wave ended.</param>
    public readonly record struct Result(float Seconds, int Enemies, string Left);

    public IEnumerable<string> Errors => host.Errors;

    public Result Play(int level, int wave, float damagePerSecond)
    {
        var template = CampaignBattleTable.GetWave(level, wave)!.WaveTemplate
            ?? throw new InvalidDataException($"Wave {wave} of level {level} has no template.");
        var waveObject = template.Build();
        var (spawner, ender) = (waveObject.Require<WaveSpawner>(), waveObject.Require<WaveEnder>());
        spawner.autoStartSpawnOnStart = false;
        Scenes.Current.Add(waveObject);
        spawner.StartSpawn(useDelayStartSpawn: true);
        // Derive the ship's damage from the boss's hit points, so that each boss lasts BossSeconds.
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
        waveObject.DestroyNow();
        return result;
    }

    public void Wait(float seconds) => host.Run(seconds);

    public void Dispose() => host.Dispose();

    /// <summary>Damages the enemy closest to the bottom of the screen.</summary>
    private void Shoot(float damagePerSecond)
    {
        if (Time.Now < nextShot) return;
        nextShot = Time.Now + ShotInterval;
        ScreenInWorld.Instance.OverlapInScreenAll(LayerLibrary.EnemyMask, enemiesOnScreen);
        enemiesOnScreen.MinBy(x => x.Transform.Position.Y)?.Object.GetInParents<Damageable>()
            ?.TakeDamage(new DamageMessage { physicDamage = damagePerSecond * ShotInterval });
    }
}
