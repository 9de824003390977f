using Vantoria.Gallery;

namespace Game.Tests.Battle.Bosses;

/// <summary>Checks what players see of a boss's attacks: animations, markers, thrown parts, and bullets that come close to the ship.</summary>
public sealed class BossAttackTests : IDisposable
{
    private readonly Host host = new Host { FramesPerSecond = 30f }.StartGame();

    public BossAttackTests()
    {
        Scenes.Load("arena", new SceneTemplate(() => [.. BattleWorld.Build(),
            new SceneObject("ship", LayerLibrary.Player) { new PlayerShipSingleton(), new CircleCollider { Radius = 0.01f } }.Placed(3f, -6f)]));
        host.Frame();
    }

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("boss_14", 3, 1)]
    [InlineData("boss_20", 2, 12)]
    [InlineData("boss_25", 0, 1)]
    public void Mines_and_saws_come_close_to_the_ship(string id, int index, int expectedCount)
    {
        const float ShipHeight = -3.8f;
        var boss = Spawn(id);
        BossAttacks.Start(boss, BossAttacks.Of(boss)[index]);
        var close = new HashSet<Bullet>();
        host.RunUntil(() =>
        {
            close.UnionWith(Scenes.FindAll<Bullet>().Where(x => ScreenInWorld.Instance.IsInScreen(x.Transform.Position)
                && x.Transform.Position.Y - ((x as BulletExplosion)?.explosionRadius ?? 0f) < ShipHeight));
            return false;
        }, 9);
        Assert.Equal(expectedCount, close.Count);
    }

    private static SceneObject Spawn(string id)
    {
        var boss = Templates.Require($"Enemy/{id}").CreateObject(new Vector2(0f, 3.4f));
        foreach (var body in boss.GetAllInChildren<ObjectDamageable>()) body.ResetDamage();
        return boss;
    }
}
