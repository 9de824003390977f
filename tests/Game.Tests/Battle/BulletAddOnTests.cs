namespace Game.Tests.Battle;

public sealed class BulletAddOnTests : IDisposable
{
    private readonly FiringRange range = new();

    public BulletAddOnTests() => range.Host.Add(new SceneObject("pools") { new PoolManager() });

    public void Dispose() => range.Dispose();

    private void Hit(ObjectDamageable victim, Func<Bullet, SubBulletBurst> burst)
    {
        var bullet = FiringRange.NewBullet(body => new BulletNormal { rigidbody2D = body }).Create(new Vector2(0f, 2f));
        bullet.damageMessage = new DamageMessage { physicDamage = 10f };
        bullet.Object.Require<Collider>().Enabled = false;
        bullet.Object.Add(burst(bullet));
        bullet.NotifyOnTakeDamageToOther(victim.Object.Require<Collider>(), victim);
    }

    [Fact]
    public void Sub_bullets_released_by_a_hit_do_not_damage_the_same_target()
    {
        var victim = range.AddTarget(new Vector2(0f, 2f));
        Hit(victim, bullet => new ExplosionSubBulletWhenTakeDamageToOther
        {
            bullet = bullet, subBulletTemplate = range.BulletTemplate,
            numberSubBullet = 4, physicDamageMultiplier = 0.5f,
        });
        Assert.Equal([-180f, -90f, 0f, 90f], range.Shots.Select(x => x.Angle).Order());
        Assert.All(range.Shots, x => Assert.Equal(5f, x.Damage));
        range.Host.Run(0.08);
        Assert.Equal(0f, FiringRange.GetDamageTaken(victim));
    }

    [Fact]
    public void Aimed_sub_bullets_fly_at_neighbours_of_the_enemy_that_was_hit()
    {
        var victim = range.AddTarget(new Vector2(0f, 2f));
        SubBulletBurst Splinters(Bullet bullet) =>
            new ExplosionSubBulletAndSelectTarget_WhenTakeDamageToOther
            {
                bullet = bullet, subBulletTemplate = range.BulletTemplate,
                targetLayer = LayerLibrary.EnemyMask,
            };
        Hit(victim, Splinters);
        Assert.Empty(range.Shots);
        range.AddTarget(new Vector2(2f, 2f));
        Hit(victim, Splinters);
        Assert.Equal(-90f, Assert.Single(range.Shots).Angle);
    }

    [Fact]
    public void Bullets_with_auto_destroy_disappear_at_random_heights_near_the_top_of_the_screen()
    {
        var heights = new List<float>();
        for (var i = 0; i < 12; i++)
        {
            var bullet = FiringRange.NewBullet(body => new BulletNormal { rigidbody2D = body }).Create(new Vector2(0f, 0f));
            bullet.Object.Add(new AutoDestroyBulletInQuarterTopScreen { bullet = bullet });
            bullet.bulletSpeed = 10f;
            bullet.Fire(Vector2.UnitY);
            Assert.True(range.Host.RunUntil(() => !bullet.IsAlive(), 2));
            heights.Add(bullet.Transform.Position.Y);
        }
        Assert.All(heights, x => Assert.InRange(x, 2.2f, 5.7f));
        Assert.True(heights.Max() - heights.Min() > 1f);
    }
}
