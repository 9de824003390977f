using Vantoria.Content.Guns;
using static Game.Tests.Battle.FiringRange;

namespace Game.Tests.Battle.Guns;

public class BeamGunTests
{
    private static readonly Template<ParticleEmitter> Spark = new(() => new SceneObject("spark") { new ParticleEmitter() });

    private static LaserVisual Laser(FiringRange range, bool through = false)
    {
        var line = new LineRenderer();
        var laser = new LaserVisual
        {
            lineRenderer = line, hitPointVfxModel = Spark, targetLayerMask = LayerLibrary.EnemyMask, throughTarget = through
        };
        var carrier = new SceneObject("laser") { laser };
        carrier.Add(new SceneObject("line") { line });
        range.Host.Add(carrier);
        return laser;
    }

    [Theory]
    [InlineData(false, 1f, 0f, 0f)]
    [InlineData(true, 1f, 1f, 0f)]
    public void Only_piercing_lasers_damage_targets_behind_the_first_one(bool through, float first, float second, float outside)
    {
        using var range = new FiringRange();
        ObjectDamageable[] column = [range.AddTarget(new(0f, 2f)), range.AddTarget(new(0f, 4f)), range.AddTarget(new(0f, 8f))];
        var gun = range.Add(new GunLaser
        {
            objectAttribute = range.Stats, targetLayer = LayerLibrary.EnemyMask, laserThroughTarget = through, listBulletData = [Row()]
        });
        var fires = 0;
        gun.onFire += () => fires++;
        gun.Fire();
        Assert.Equal([first, second, outside], column.Select(GetDamageTaken));

        gun.Transform.Up = -Vector2.UnitY;
        gun.FireForce();
        Assert.Equal(first + second, column.Sum(GetDamageTaken));
        Assert.Equal(2, fires);
    }

    [Theory]
    [InlineData(0f, 1)]
    [InlineData(5f, 2)]
    [InlineData(9f, 2)]
    [InlineData(12f, 3)]
    public void A_laser_gains_beams_with_the_gun_level_but_its_total_damage_stays_the_same(float level, int beams)
    {
        using var range = new FiringRange();
        var target = range.AddTarget(new(0f, 3f), new(4f, 1f));
        var gun = range.Add(new GunLaserMulti
        {
            objectAttribute = range.Stats, targetMask = LayerLibrary.EnemyMask,
            listBarrelData = [new(1, 1), new(5, 2), new(10, 3)], listBulletData = [Row(damage: 12f)],
        });
        range.Stats.ListAttribute.SetFillValue(AttributeId.BulletLevel, level);
        var hits = 0;
        target.Events.OnTakeDamage.AddListener(_ => hits++);
        gun.Fire();
        Assert.Equal((beams, 12f), (hits, GetDamageTaken(target)));
    }

    [Fact]
    public void An_aiming_laser_keeps_its_target_until_the_target_is_off_screen_or_destroyed()
    {
        using var range = new FiringRange();
        var targets = new[] { range.AddTarget(new(-3f, 3f)), range.AddTarget(new(3f, 3f)), range.AddTarget(new(0f, -5f)) };
        var laser = Laser(range);
        var gun = range.Add(new GunLaserAim
        {
            objectAttribute = range.Stats, listLaserVisual = [laser], prioritizeOldTarget = true, listBulletData = [Row()], autoFire = true
        });
        var hitEvents = 0;
        gun.onHitTarget += () => hitEvents++;
        range.Host.Run(2);
        var hit = Assert.Single(targets, target => GetDamageTaken(target) > 0f);
        Assert.Same(gun.currentTarget, hit.Object);
        Assert.Equal(GetDamageTaken(hit), hitEvents);
        Assert.Equal(0f, laser.Transform.Up.AngleTo(hit.Transform.Position), 0.01f);

        hit.Transform.Position = new(0f, 8f);
        var before = targets.Sum(GetDamageTaken);
        range.Host.Run(2);
        Assert.True(targets.Sum(GetDamageTaken) > before, "It waits for a target that left the screen.");

        var next = gun.currentTarget!.Require<ObjectDamageable>();
        next.Object.Destroy();
        before = targets.Sum(GetDamageTaken);
        range.Host.Run(2);
        Assert.True(targets.Sum(GetDamageTaken) > before);
    }

    [Fact]
    public void An_aiming_laser_hums_while_it_has_a_target_and_plays_its_end_sound_when_its_gun_is_deactivated()
    {
        using var range = new FiringRange();
        var gun = GunKinds.Player.AimedLaser(range.Stats);
        (gun.listBulletData, gun.autoFire) = ([Row()], true);
        range.Host.Add(gun.Object);
        range.Host.Run(0.5);
        Assert.Empty(Sounds.Playing);
        range.AddTarget(new(0f, 3f));
        range.Host.Run(0.5);
        Assert.Contains(Sounds.Playing, sound => sound.Loop);
        gun.Object.Active = false;
        range.Host.Frame();
        Assert.Contains(Sounds.Playing, sound => sound.Clip.Path.EndsWith("Laser End"));
    }

    [Fact]
    public void A_laser_that_hits_several_targets_ends_at_the_farthest_one()
    {
        using var range = new FiringRange();
        range.AddTarget(new(0.3f, 2f), new(0.4f, 1f));
        range.AddTarget(new(-0.4f, 2.2f), new(0.4f, 1f));
        var laser = Laser(range);
        laser.Draw();
        range.Host.Run(0.2);
        Assert.Equal(2, laser.FindTarget()!.Count);
        Assert.Equal(new Vector2(0f, 2.2f), laser.lineRenderer.Points[1]);
        Assert.Equal(2, laser.listHitPointVfx.Count(effect => effect.Object.Active));
        range.Host.Run(0.1);
        Assert.False(laser.lineRenderer.Object.Active);
        Assert.DoesNotContain(laser.listHitPointVfx, effect => effect.Object.Active);

        laser.Transform.Up = -Vector2.UnitY;
        laser.Draw();
        range.Host.Frame();
        Assert.Null(laser.FindTarget());
        Assert.Equal(new Vector2(0f, 20f), laser.lineRenderer.Points[1]);
    }

    [Fact]
    public void A_laser_that_is_activated_again_does_not_show_its_last_shot()
    {
        using var range = new FiringRange();
        var laser = Laser(range);
        laser.Draw();
        laser.Object.Active = false;
        laser.Object.Active = true;
        Assert.False(laser.lineRenderer.Object.Active);
    }

    [Fact]
    public void A_piercing_beam_ignores_targets_off_screen()
    {
        using var range = new FiringRange();
        range.AddTarget(new(0f, 2f));
        range.AddTarget(new(0f, 4f));
        var laser = Laser(range, through: true);
        range.AddTarget(new(0f, 9f));
        Assert.Equal([2f, 4f], laser.FindTarget()!.Select(target => target.Position.Y));
        laser.Transform.Position = new(0f, 6f);
        Assert.Empty(laser.FindTarget()!);
    }

    [Fact]
    public void A_laser_line_disappears_shortly_after_the_last_shot()
    {
        using var range = new FiringRange();
        range.AddTarget(new(0f, 3f));
        var gun = new GunLaser { objectAttribute = range.Stats, targetLayer = LayerLibrary.EnemyMask, listBulletData = [Row()] };
        var line = new LineRenderer();
        var sparks = new SceneObject("sparks");
        var drawing = new GunLaserVFX
        {
            gunLaser = gun, laserLine = line, hitEffectVfxContainer = sparks.Transform, hitEffectVfxTemplate = Spark, alwaysShowLaserLine = false
        };
        var carrier = new SceneObject("gun") { gun, drawing };
        carrier.Add(new SceneObject("line") { line });
        carrier.Add(sparks);
        range.Host.Add(carrier);
        gun.Fire();
        range.Host.Run(0.45);
        Assert.Equal((true, 0.5f), (line.Object.Active, line.WidthFactor));
        Assert.Equal(2.5f, line.Points[1].Y, 0.001f);
        Assert.Equal(2.5f, Assert.Single(drawing.listHitEffectVfx).Transform.Position.Y, 0.001f);
        range.Host.Run(0.1);
        Assert.False(line.Object.Active);
        Assert.False(drawing.listHitEffectVfx[0].Object.Active);
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(5, 3)]
    public void A_lightning_gun_fires_one_bolt_per_row_of_bullet_data(int enemies, int struck)
    {
        using var range = new FiringRange();
        var targets = Enumerable.Range(0, enemies).Select(i => range.AddTarget(new(i - 2f, 4f), new(0.5f))).ToArray();
        var gun = range.Add(new GunThunder
        {
            objectAttribute = range.Stats, targetLayer = LayerLibrary.EnemyMask, listBulletData = [Row(damage: 1f), Row(damage: 2f), Row(damage: 4f)],
            thunderLineTemplate = new(() =>
            {
                var line = new LineRenderer();
                return new SceneObject("thunder") { line, new ThunderLineEffect { lineRenderer = line } };
            }),
        });
        gun.Fire();
        Assert.Equal((struck, 7f), (targets.Count(target => GetDamageTaken(target) > 0f), targets.Sum(GetDamageTaken)));

        var pool = PoolManager.Instance.GetOrCreatePool(gun.thunderLineTemplate);
        var line = Scenes.Find<ThunderLineEffect>()!.lineRenderer;
        var end = line.Points[1];
        foreach (var target in targets) target.Object.Destroy();
        range.Host.Run(0.4);
        Assert.Equal(3, pool.CountUsing);
        Assert.Equal((end, 0.5f), (line.Points[1], line.WidthFactor));
        range.Host.Run(0.2);
        Assert.Equal(0, pool.CountUsing);
    }
}
