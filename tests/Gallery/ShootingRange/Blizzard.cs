/*
 * Fires bullets from a turning ring of sources until about 5,000 are in use, shared evenly among
 * the bullet kinds. OnEnabled takes one pool for each kind, OnUpdate tops the pools up with a few
 * shots a frame, and OnDisabled puts the bullets back. Live adds up the pools' own counts, so no
 * tally is kept here.
 */
namespace Vantoria.Gallery;

/// <summary>Keeps thousands of bullets of all kinds in the air at once.</summary>
internal sealed class Blizzard : Component
{
    private readonly Random random = new(7);
    private Pool<Bullet>[] pools = [];
    private float turn;

    public const int Bullets = 5000;

    public required ObjectAttribute stats;
    public required Func<SceneObject?> target;

    public int Live
    {
        get
        {
            var live = 0;
            foreach (var pool in pools) live += pool.CountUsing;
            return live;
        }
    }

    protected override void OnEnabled() => pools = [.. Arsenal.Bullets.Select(kind => PoolManager.Instance.GetOrCreatePool(kind.Friendly))];

    protected override void OnDisabled()
    {
        if (Scenes.Current.Find<PoolManager>() is null) return;
        foreach (var pool in pools) pool.PutInAll();
    }

    protected override void OnUpdate()
    {
        if (Time.Delta <= 0f) return;
        turn += Time.Delta * 50f;
        // The + 1 makes up for the integer division: with 12 kinds each may hold 5000 / 12 + 1 =
        // 417, or 5,004 in all. The limit of 12 shots per kind and frame spreads the filling over
        // many frames.
        for (var kind = 0; kind < pools.Length; kind++)
            for (var most = 12; most > 0 && pools[kind].CountUsing < Bullets / pools.Length + 1; most--) Fire(pools[kind], kind);
    }

    /// <summary>Each kind leaves its own fountain; together they turn like a wheel.</summary>
    private void Fire(Pool<Bullet> pool, int kind)
    {
        var angle = turn + 360f * kind / pools.Length;
        var bullet = pool.GetOut(new Vector2(0f, 0.6f) + Vector2.UnitY.Turned(angle) * new Vector2(3f, 4.6f));
        DamageMessageCreator.FillWithPowerLevel(bullet.damageMessage ??= new DamageMessage(), stats, 2f);
        bullet.bulletPool = pool;
        bullet.bulletSpeed = 0.9f + random.NextSingle() * 1.4f;
        bullet.target = target();
        bullet.Fire(Vector2.UnitY.Turned(random.NextSingle() * 360f));
        pool.PutIn(bullet, 30f, timeScale: true);
    }
}
