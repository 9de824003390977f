using Vantoria.Gallery;

namespace Game.Tests.Battle.Bosses;

/// <summary>Checks that all boss attacks come close to the ship, and that a slow ship can dodge them by moving left and right.</summary>
public class WayThroughTests
{
    private const float FramesPerSecond = 30f, Height = -4.4f, Left = -3.2f, ShipRadius = 0.16f, MaxSeconds = 25f;

    /// <summary>Width of a cell of the search grid, in world units. The ship moves one cell per frame.</summary>
    private const float Cell = 0.1f;

    private const int Cells = 65;

    /// <summary>Minimum number of grid cells that the ship must always be able to reach without being hit.</summary>
    private const int MinFreeCells = 4;

    /// <summary>Maximum distance in world units between the ship and the lowest bullet or blast of an attack.</summary>
    private const float MaxDistance = 1.3f;

    [Theory]
    [InlineData(DifficultType.Easy)]
    [InlineData(DifficultType.Hard)]
    public void Every_boss_attack_threatens_the_ship_and_can_be_dodged(DifficultType difficult)
    {
        using var host = new Host { FramesPerSecond = FramesPerSecond }.StartGame();
        Scenes.Load("arena", new SceneTemplate(() => BattleWorld.Build()));
        host.Frame();
        GlobalVariable.Battle.difficult = difficult;
        var failures = new List<string>();
        foreach (var path in Templates.Paths.Where(x => x.StartsWith("Enemy/boss_", StringComparison.Ordinal)))
        {
            var count = BossAttacks.Of(Templates.Require(path).Build()).Count;
            for (var i = 0; i < count; i++)
            {
                var (name, freeCells, distance) = MeasureAttack(host, Templates.Require(path), i);
                TestContext.Current.TestOutputHelper!.WriteLine($"{name}\t{freeCells}\t{distance:0.0}");
                if (freeCells < MinFreeCells) failures.Add($"{name} leaves only {freeCells} of {Cells} cells free");
                if (distance > MaxDistance) failures.Add($"{name} ends {distance:0.0} units above the ship");
            }
        }
        Assert.Equal([], failures);
        Assert.Equal([], host.Errors);
    }

    /// <returns>The distance is null if the attack fires no bullets.</returns>
    private static (string Name, int MinFreeCells, float? Distance) MeasureAttack(Host host, Template template, int index)
    {
        var decoy = host.Add(new SceneObject("ship", LayerLibrary.Player) { new PlayerShipSingleton(),
            new CircleCollider { Radius = 0.01f } }.Placed(0f, -4.4f));
        var boss = template.CreateObject(new Vector2(0f, 3.4f));
        boss.Require<EnemyMovement>().StartMove(useDelayStart: false);
        var attack = BossAttacks.Of(boss)[index];
        BossAttacks.Start(boss, attack);

        // Cells that the ship could have reached by now without being hit.
        var isFree = Enumerable.Repeat(true, Cells).ToArray();
        var minFreeCells = Cells;
        float? distance = null;
        var (bullets, begin) = (new List<Collider>(), Time.Now);
        while (Time.Now - begin < MaxSeconds && minFreeCells > 0)
        {
            host.Frame();
            decoy.Transform.Position = new Vector2(MathF.Sin(Time.Now - begin) * 1.2f, Height);
            Contacts.FindInBox(Vector2.Zero, new Vector2(8f, 14f), 0f, LayerLibrary.EnemyBulletMask, bullets);
            isFree = [.. isFree.Select((_, i) => (isFree[i] || isFree[Math.Max(0, i - 1)] || isFree[Math.Min(Cells - 1, i + 1)])
                && !bullets.Exists(x => Reaches(x, Left + i * Cell)))];
            minFreeCells = Math.Min(minFreeCells, isFree.Count(x => x));
            if (bullets.Count > 0)
                distance = MathF.Min(distance ?? float.MaxValue, bullets.Min(x => x.Transform.Position.Y - GetRadius(x)) - Height);
            if (!BossAttacks.IsRunning(boss, attack) && bullets.Count == 0) break;
        }
        var name = attack.GetType().Name;
        boss.DestroyNow();
        decoy.DestroyNow();
        foreach (var bullet in Scenes.FindAll<Bullet>()) bullet.DestroyBulletSilent();
        host.Run(0.1);
        return (name, minFreeCells, distance);
    }

    private static bool Reaches(Collider bullet, float x) =>
        Vector2.Distance(bullet.Transform.Position, new Vector2(x, Height)) < GetRadius(bullet) + ShipRadius;

    private static float GetRadius(Collider bullet) =>
        bullet.Object.Get<BulletExplosion>()?.explosionRadius ?? (bullet as CircleCollider)?.Radius ?? 0f;
}
