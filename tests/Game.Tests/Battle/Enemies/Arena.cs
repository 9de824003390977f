using Nimbrel.LocalizationSystem;

namespace Game.Tests.Battle.Enemies;

/// <summary>Play area for tests of enemies, with a ship at its lower edge.</summary>
public sealed class Arena : IDisposable
{
    public Arena()
    {
        Start.Install();
        LocalizationManager.SetLanguage("en");
        Ship = new SceneObject("ship", LayerLibrary.Player) { new PlayerShipSingleton() }.Placed(0f, -4f);
        Scenes.Load("arena", new SceneTemplate(() => [.. BattleWorld.Build(), Ship]));
        Host.Frame();
        GlobalStream.Battle.onEnemyDead.Subscribe(ReportedDeaths.Add);
    }

    public Host Host { get; } = new() { FramesPerSecond = 50f };
    public SceneObject Ship { get; }

    public List<EnemyDeadInfo> ReportedDeaths { get; } = [];

    /// <summary>Adds an enemy that can only move, and starts its movement with the given data.</summary>
    public T Add<T>(T movement, EnemyMoveData data) where T : EnemyMovement
    {
        Host.Add(new SceneObject("enemy", LayerLibrary.Enemy, TagLibrary.Monster) { movement });
        movement.SetMoveData(data);
        movement.StartMove(useDelayStart: false);
        return movement;
    }

    public EnemyInfo Add(string id, float hp = 10f, EnemyDropData? drop = null)
    {
        var enemy = EnemyTable.GetTemplate(id)!.CreateObject(new Vector2(0f, 3f)).Require<EnemyInfo>();
        enemy.SetStatData(new EnemyStatData { id = id, hp = hp });
        if (drop is not null) enemy.Object.Require<EnemyDrop>().SetDropData(drop);
        return enemy;
    }

    public void Hit(EnemyInfo enemy, float damage = 1e6f) =>
        enemy.Object.Require<ObjectDamageable>().TakeDamage(new DamageMessage { owner = Ship, physicDamage = damage });

    public void Dispose()
    {
        Assert.Equal([], Host.Errors);
        Host.Dispose();
    }
}
