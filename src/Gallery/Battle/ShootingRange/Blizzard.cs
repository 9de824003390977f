namespace Vantoria.Gallery;

/// <summary>Keeps thousands of friendly and hostile bullets of all types in the air.</summary>
internal sealed class Blizzard : Component
{
    public const int Bullets = 5000;
    private const float GoldenAngle = 137.508f;
    private const float MaxBulletsPerSecond = 3600f;

    // Bullets are scaled down, because thousands of them would otherwise cover the whole screen.
    private static readonly Vector2 Size = new(0.3f);

    private readonly List<Pool<Bullet>> pools = [];
    private int next;

    public required ObjectAttribute stats;
    public required SceneObject ship;
    public required SceneObject center;
    public required IReadOnlyList<Dummy> targets;

    /// <summary>Number of live bullets, including those that other bullets have released.</summary>
    public int Live
    {
        get
        {
            var live = Arsenal.LiveBullets;
            foreach (var pool in pools) live += pool.CountUsing;
            return live;
        }
    }

    protected override void OnEnabled()
    {
        // Use separate pools for the small bullets, because bullets keep their scale when they return to a pool.
        foreach (var kind in Arsenal.Bullets)
        {
            pools.Add(PoolManager.Instance.GetOrCreatePool($"small {kind.Name}", kind.Friendly));
            pools.Add(PoolManager.Instance.GetOrCreatePool($"small hostile {kind.Name}", kind.Hostile));
        }
    }

    protected override void OnDisabled()
    {
        foreach (var pool in pools) pool.PutInAll();
        pools.Clear();
    }

    protected override void OnUpdate()
    {
        if (Time.Delta <= 0f) return;
        for (var missing = Math.Min(Bullets - Live, (int)(MaxBulletsPerSecond * Time.Delta) + 1); missing > 0; missing--) Fire(next++);
    }

    private void Fire(int shot)
    {
        var index = shot % pools.Count;
        var isHostile = index % 2 == 1;
        var pool = pools[index];
        var from = (isHostile ? center : ship).Transform.Position;
        var direction = Vector2.UnitY.Rotated(shot % 100_000 * GoldenAngle % 360f);
        var bullet = pool.Load(from + direction * 0.6f, stats, 2f, isHostile ? 1.3f : 1.9f, isHostile ? ship : targets[shot % targets.Count].Object);
        bullet.Transform.LocalScale = Size;
        if (bullet is PreparedBullet prepared) prepared.preparedPos = from + direction * 2f;
        pool.Launch(bullet, direction, 9f);
    }
}
