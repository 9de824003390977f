namespace Game.Tests.Framework;

public class PoolTests
{
    private sealed class Thing : Component
    {
        public Action? Returned;

        protected override void OnDisabled() => Returned?.Invoke();
    }

    private static readonly Template<Thing> Model = new(() => new SceneObject("thing") { new Thing() });

    [Fact]
    public void A_pool_reuses_its_instances_in_the_order_in_which_they_were_returned()
    {
        using var host = new Host();
        var pool = PoolManager.Instance.GetOrCreatePool(Model);
        var (a, b) = (pool.GetOut(), pool.GetOut());
        Assert.True(pool.PutIn(b));
        Assert.True(pool.PutIn(a));
        Assert.False(pool.PutIn(a));
        Assert.False(a.Object.Active);
        Assert.Same(b, pool.GetOut());
        a.Object.DestroyNow();
        Assert.NotSame(a, pool.GetOut());
        Assert.Equal((2, 2), (pool.CountAll, pool.CountUsing));
        pool.Prewarm(5);
        Assert.Equal(3, pool.CountNotUsing);
        Assert.Equal(2, pool.PutInAll());
    }

    [Fact]
    public void Reusing_an_instance_cancels_its_delayed_return_to_the_pool()
    {
        using var host = new Host();
        var pool = PoolManager.Instance.GetOrCreatePool(Model);
        var (game, real) = (pool.GetOut(), pool.GetOut());
        pool.PutIn(game, 2f, timeScale: true);
        pool.PutIn(real, 2f, timeScale: false);
        Assert.Throws<ArgumentException>(() => pool.PutIn(game, 1f, timeScale: true));
        Time.Scale = 0f;
        host.Run(2.1);
        Assert.Equal((true, false), (game.Object.Active, real.Object.Active));
        Time.Scale = 1f;
        host.Run(1);
        pool.PutIn(game);
        while (pool.GetOut() != game) { }
        host.Run(3);
        Assert.True(game.Object.Active);
    }

    [Fact]
    public void A_delayed_return_to_the_pool_is_cancelled_if_the_object_is_reused_first()
    {
        using var host = new Host();
        var pool = PoolManager.Instance.GetOrCreatePool(Model);
        var (first, second) = (pool.GetOut(), pool.GetOut());
        pool.PutIn(first, 1f, timeScale: true);
        pool.PutIn(second, 1f, timeScale: true);
        first.Returned = () =>
        {
            first.Returned = null;
            pool.PutIn(second);
            Assert.Same(second, pool.GetOut());
            pool.PutIn(second, 1f, timeScale: true);
        };
        host.Run(1.5);
        Assert.Equal((false, true), (first.Object.Active, second.Object.Active));
        host.Run(1);
        Assert.False(second.Object.Active);
    }

    [Fact]
    public void Pools_of_different_types_cannot_share_an_id()
    {
        using var host = new Host();
        var pool = PoolManager.Instance.CreatePool<Thing>("Things", Model);
        Assert.Same(pool, PoolManager.Instance.GetPool<Thing>("tHINGS"));
        Assert.Throws<InvalidOperationException>(() => PoolManager.Instance.GetPool("things"));
    }
}
