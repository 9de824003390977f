using Vantoria.Content.Bullets;
using Vantoria.Content.Ships;

namespace Game.Tests.Battle.Ships;

/// <summary>Tests the weapons and special attacks of the ships against stationary enemies.</summary>
public class SpecialTests
{
    private static SceneObject Fly(FiringRange range, string id, float evolution = 3f, float gunLevel = 15f, Vector2 position = default)
    {
        var ship = PlayerShip.Template.CreateObject(position);
        var stats = ship.Require<ObjectAttribute>().ListAttribute;
        stats.SetBaseValueRootForce(AttributeId.BulletLevel, 15f);
        stats.SetFillValue(AttributeId.BulletLevel, gunLevel);
        stats.SetBaseValueRootForce(AttributeId.EvolutionLevel, evolution);
        ship.Require<ShipManager>().SwitchToShip(id, startCombat: true);
        range.Host.Frame();
        return ship;
    }

    private static T Special<T>(SceneObject ship) where T : ShipEvolutionCombat => ship.GetInChildren<T>(includeInactive: true)!;

    private static ObjectDamageable Enemy(FiringRange range, string id, Vector2 position, float hp = 1e6f)
    {
        var enemy = range.AddTarget(position, new Vector2(0.2f));
        enemy.objectAttribute.id = id;
        enemy.objectAttribute.ListAttribute.SetBaseValueRootForce(AttributeId.Hp, hp);
        enemy.ResetDamage();
        return enemy;
    }

    [Fact]
    public void Switching_to_another_ship_resets_the_special_attack()
    {
        using var range = new FiringRange();
        var ship = Fly(range, "ship_8");
        var knives = Special<Ship8_EvolutionCombat_RotationKnife>(ship);
        foreach (var (seconds, isOut) in new[] { (4.8, false), (0.4, true), (4.6, true), (0.4, false), (4.6, false), (0.4, true) })
        {
            range.Host.Run(seconds);
            Assert.Equal(isOut, knives.rotationPivot.Active);
            Assert.Equal(isOut, knives.NeedShowRunningEffect);
        }
        ship.Require<ShipManager>().SwitchToShip("ship_1", startCombat: true);
        Assert.False(knives.IsRunning || knives.rotationPivot.Active || knives.NeedShowRunningEffect);
        ship.Require<ShipManager>().SwitchToShip("ship_8", startCombat: true);
        range.Host.Run(4.8);
        Assert.False(knives.rotationPivot.Active);
        Assert.Empty(range.Host.Errors);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(10)]
    public void The_extra_life_of_ship_10_is_removed_when_the_player_switches_to_another_ship(int frames)
    {
        using var range = new FiringRange();
        var ship = Fly(range, "ship_1");
        var stats = ship.Require<ObjectAttribute>().ListAttribute;
        stats.SetBaseValueRootForce(AttributeId.Life, 3f);
        ship.Require<ShipManager>().SwitchToShip("ship_10", startCombat: true);
        for (var i = 0; i < frames; i++) range.Host.Frame();
        Assert.Equal(frames > 3 ? 4f : 3f, stats.GetValue(AttributeId.Life));
        ship.Require<ShipManager>().SwitchToShip("ship_1", startCombat: true);
        range.Host.Run(0.5);
        Assert.Equal(3f, stats.GetValue(AttributeId.Life));
    }

    [Fact]
    public void The_evolution_level_determines_the_special_attack_and_the_damage_bonus()
    {
        using var range = new FiringRange();
        var ship = Fly(range, "ship_1", evolution: 1f);
        var stats = ship.Require<ObjectAttribute>().ListAttribute;
        (float Level, float Damage, bool HasSpecial)[] stages =
            [(1f, 1f, false), (2f, 1.1f, false), (3f, 1.1f, true), (5f, 1.5f, true), (2f, 1.1f, false)];
        foreach (var (evolution, damage, hasSpecial) in stages)
        {
            stats.SetBaseValueRootForce(AttributeId.EvolutionLevel, evolution);
            Assert.Equal(damage, stats.GetValue(AttributeId.PhysicDamageMultiplier), 3);
            Assert.Equal(hasSpecial, Special<ShipCombatActiveWithTime>(ship).IsRunning);
        }
        ship.Require<ShipManager>().StopAllCombat();
        Assert.Equal(1f, stats.GetValue(AttributeId.PhysicDamageMultiplier));
    }

    [Theory]
    [InlineData(0.6f)]
    [InlineData(2.6f)]
    public void The_feathers_of_ship_2_hit_the_neighbours_of_an_enemy_of_any_size_but_not_the_enemy_itself(float size)
    {
        using var range = new FiringRange();
        var (victim, neighbour) = (range.AddTarget(new(0f, 2f), new(size)), range.AddTarget(new(size / 2f + 0.4f, 2f), new(0.6f)));
        var pool = PoolManager.Instance.GetOrCreatePool(PlayerBullets.Diver);
        pool.Launch(pool.Load(Vector2.Zero, range.Stats, 100f, 15f), Vector2.UnitY, 5f);
        range.Host.Run(0.5);
        Assert.Equal((100f, 70f), (FiringRange.GetDamageTaken(victim), FiringRange.GetDamageTaken(neighbour)));
    }

    [Fact]
    public void The_snow_stars_of_ship_3_hit_a_distant_enemy_straight_ahead()
    {
        using var range = new FiringRange();
        var ship = Fly(range, "ship_3", position: new Vector2(0f, -5f));
        ship.Require<ShipManager>().GetCurrentShipActive()!.Require<ShipCombat>().EndCombat(true);
        var enemy = Enemy(range, "scout", new Vector2(0f, 3f));
        range.Host.Run(8);
        Assert.True(FiringRange.GetDamageTaken(enemy) > 0f);
    }

    [Fact]
    public void Ship_5_deploys_electric_mines_whose_explosions_ignore_defences()
    {
        using var range = new FiringRange();
        var ship = Fly(range, "ship_5", position: new Vector2(0f, -5f));
        ship.Require<ShipManager>().GetCurrentShipActive()!.Require<ShipCombat>().EndCombat(true);
        ship.Require<ObjectAttribute>().ListAttribute.SetBaseValueRootForce(AttributeId.PhysicDamageMultiplier, 1e6f);
        range.Host.Run(8);
        int Count<T>() where T : Component => Scenes.Current.Roots.Count(x => x.Active && x.Get<T>() is not null);
        Assert.Equal((5, 10), (Count<Ship5_Battery>(), Count<Ship5_ElectricLink>()));

        var corner = Scenes.Current.Roots.First(x => x.Active && x.Get<Ship5_Battery>() is not null);
        var scout = Enemy(range, "scout", corner.Transform.Position);
        scout.objectAttribute.ListAttribute.SetBaseValueRootForce(AttributeId.PhysicDefenseRatio, 0.99f);
        range.Host.Run(0.1);
        Assert.Equal(0f, scout.CurrentHp);
        Assert.Equal((4, 6), (Count<Ship5_Battery>(), Count<Ship5_ElectricLink>()));
        range.Host.Run(5);
        Assert.Equal((0, 0), (Count<Ship5_Battery>(), Count<Ship5_ElectricLink>()));
    }

    [Theory]
    [InlineData(15f, 8), InlineData(14f, 6)]
    public void The_main_bullet_of_ship_6_splits_into_sub_bullets_when_it_hits(float gunLevel, int subBullets)
    {
        using var range = new FiringRange();
        range.Stats.ListAttribute.SetFillValue(AttributeId.BulletLevel, gunLevel);
        var victim = range.AddTarget(new Vector2(0f, 2f));
        var pool = PoolManager.Instance.GetOrCreatePool(PlayerBullets.HeavyOrb);
        pool.Launch(pool.Load(Vector2.Zero, range.Stats, 100f, 10f), Vector2.UnitY, 5f);
        var subBulletPool = PoolManager.Instance.GetOrCreatePool(PlayerBullets.StarDust);
        Assert.True(range.Host.RunUntil(() => subBulletPool.CountUsing > 0, atMostSeconds: 1));
        Assert.Equal(subBullets, subBulletPool.CountUsing);
        range.Host.Run(0.5);
        Assert.Equal(0, subBulletPool.CountUsing);
        // The sub-bullets leave the target without hitting it again.
        Assert.Equal(100f, FiringRange.GetDamageTaken(victim), 0.1f);
    }

    [Fact]
    public void The_lasers_of_ship_6_play_a_sound_when_they_end()
    {
        using var range = new FiringRange();
        Fly(range, "ship_6", position: new Vector2(0f, -4f));
        range.AddTarget(new Vector2(0f, 3f));
        Assert.True(range.Host.RunUntil(() => Sounds.Playing.Any(x => x.Clip.Path.EndsWith("Laser End")), atMostSeconds: 12));
    }

    [Theory]
    [InlineData(0f)]
    [InlineData(4f)]
    public void The_rotating_shields_of_ship_7_damage_enemies_but_do_not_block_bullets(float y)
    {
        using var range = new FiringRange();
        var ship = Fly(range, "ship_7", position: new Vector2(0f, y));
        ship.Require<ShipManager>().GetCurrentShipActive()!.Require<ShipCombat>().EndCombat(true);
        var enemy = Enemy(range, "scout", new Vector2(1.2f, 5f));
        range.Host.Run(5.5);
        Assert.True(FiringRange.GetDamageTaken(enemy) > 0f);
        var pool = PoolManager.Instance.GetOrCreatePool(EnemyBullets.Orb);
        var shot = pool.Load(new Vector2(-3f, 5f), range.Stats, 1f, 8f);
        pool.Launch(shot, Vector2.UnitX, 5f);
        range.Host.Run(0.5);
        Assert.True(shot.Object.Active);
        Assert.True(shot.Transform.Position.X > 0.5f);
    }

    [Theory]
    [InlineData("ship_7")]
    [InlineData("ship_10")]
    public void Each_special_attack_with_several_salvos_takes_five_seconds(string id)
    {
        using var range = new FiringRange();
        var special = Special<ShipSpecialWithDamage>(Fly(range, id).Require<ShipManager>().GetCurrentShipActive()!);
        for (var i = 0; i < 10; i++)
        {
            Assert.True(range.Host.RunUntil(() => special.NeedShowRunningEffect, atMostSeconds: 6));
            var start = Time.Now;
            Assert.True(range.Host.RunUntil(() => !special.NeedShowRunningEffect, atMostSeconds: 7));
            Assert.Equal(5f, Time.Now - start, 0.1f);
        }
    }

    [Fact]
    public void Ship_10_switches_to_its_second_laser_after_hitting_six_times_and_to_its_third_during_super_power()
    {
        using var range = new FiringRange();
        var ship = Fly(range, "ship_10", evolution: 1f, position: new Vector2(0f, -4f));
        var combat = ship.GetInChildren<Ship10CombatV2>()!;
        Gun? Shown() => new Gun[] { combat.step1Gun, combat.step2Gun, combat.step3Gun }.SingleOrDefault(x => x.Object.Active);
        range.Host.Run(6);
        Assert.Same(combat.step1Gun, Shown());

        var (hits, hitsOfFirstStep) = (0, 0);
        combat.step1Gun.onHitTarget += () => hits++;
        Enemy(range, "scout", new Vector2(0f, 3f));
        Assert.True(range.Host.RunUntil(() => hits == 6, atMostSeconds: 5));
        hitsOfFirstStep = hits;
        Assert.True(range.Host.RunUntil(() => Shown() == combat.step2Gun, atMostSeconds: 0.5));
        Assert.InRange(hits, hitsOfFirstStep, hitsOfFirstStep + 1);

        var power = ship.GetComponentManaged<SuperPower>()!;
        power.StartBoost(3f);
        range.Host.Run(0.5);
        Assert.Same(combat.step3Gun, Shown());
        range.Host.Run(2.7);
        Assert.Same(combat.step1Gun, Shown());
    }

    [Fact]
    public void Ship_10_charges_its_side_lasers_before_they_fire_with_a_single_hum()
    {
        using var range = new FiringRange();
        var combat = Fly(range, "ship_10", evolution: 1f, position: new Vector2(0f, -4f)).GetInChildren<Ship10CombatV2>()!;
        Assert.True(range.Host.RunUntil(() => Sounds.Playing.Any(x => x.Clip.Path.EndsWith("Charge")), atMostSeconds: 5));
        range.Host.Run(2);
        Assert.DoesNotContain(combat.listGunLaser, x => x.autoFire);
        range.Host.Run(0.5);
        Assert.All(combat.listGunLaser, x => Assert.True(x.autoFire));
        Assert.Single(Sounds.Playing, x => x.Loop);
    }

    [Fact]
    public void The_balls_of_ship_10_are_visible_after_an_attack_that_ends_while_they_blink()
    {
        using var range = new FiringRange();
        var combat = Fly(range, "ship_10", evolution: 1f).GetInChildren<Ship10CombatV2>()!;
        Assert.True(range.Host.RunUntil(() => combat.listBallSpriteRenderer.Exists(x => !x.Enabled), atMostSeconds: 8));
        combat.EndCombat(true);
        Assert.All(combat.listBallSpriteRenderer, x => Assert.True(x.Enabled));
    }

    [Fact]
    public void The_feather_bullets_of_ship_10_wait_and_then_take_off_together()
    {
        using var range = new FiringRange();
        var ship = Fly(range, "ship_10", evolution: 1f, position: new Vector2(0f, -4f));
        var pool = PoolManager.Instance.GetOrCreatePool(PlayerBullets.FireFeather);
        Assert.True(range.Host.RunUntil(() => pool.CountUsing == 10, atMostSeconds: 3));
        var feathers = Scenes.Current.Roots.Where(x => x.Active && x.Get<Ship10BulletAttack4>() is not null).ToList();
        var places = feathers.ConvertAll(x => x.Transform.Position.X);
        Assert.Equal(0.9f, places.Max() - places.Min(), 3);
        range.Host.Run(0.6);
        Assert.All(feathers, x => Assert.Equal(Vector2.Zero, x.Require<Body>().Velocity));
        // The feathers must take off even if the ship has been deactivated in the meantime.
        ship.Active = false;
        range.Host.Run(0.3);
        Assert.All(feathers, x => Assert.True(x.Require<Body>().Velocity.Y > 0f));

        ship.Active = true;
        Assert.True(range.Host.RunUntil(() => pool.CountUsing == 20, atMostSeconds: 4));
        Scenes.Load("after", new SceneTemplate(() => []));
        range.Host.Run(2);
        Assert.Empty(range.Host.Errors);
    }

    [Theory]
    [InlineData(1), InlineData(2), InlineData(3)]
    public void Only_the_current_ship_fires_after_random_ship_switches_and_revives(int seed)
    {
        using var range = new FiringRange();
        var dice = new Random(seed);
        var ship = Fly(range, "ship_1", evolution: 5f, gunLevel: 1f);
        var (manager, stats) = (ship.Require<ShipManager>(), ship.Require<ObjectAttribute>().ListAttribute);
        var power = ship.GetComponentManaged<SuperPower>()!;
        var (id, level, powerEnds) = ("ship_1", 1f, 0f);
        for (var i = 0; i < 150; i++)
        {
            var battleEvent = dice.Next(6);
            if (battleEvent == 0) manager.SwitchToShip(id = $"ship_{dice.Next(1, 11)}", startCombat: true);
            else if (battleEvent == 1) stats.SetFillValue(AttributeId.BulletLevel, level = dice.Next(1, 16));
            else if (battleEvent == 2 && !power.IsRunning)
            {
                power.StartBoost(2f);
                powerEnds = Time.Now + 2f;
            }
            else if (battleEvent == 3)
            {
                // The ship is destroyed and revived. The super power's time must not run in between.
                ship.Active = false;
                range.Host.Run(1);
                ship.Active = true;
                powerEnds += 1f;
            }
            else if (battleEvent == 4)
            {
                Time.Scale = 0f;
                range.Host.Run(0.3);
                Time.Scale = 1f;
            }
            range.Host.Run(dice.NextDouble() * 0.7 + 0.05);
            if (MathF.Abs(Time.Now - powerEnds) < 0.05f) range.Host.Run(0.1);

            var expected = Time.Now < powerEnds ? 15f : level;
            Assert.Equal(id, manager.GetCurrentShipIdActive());
            Assert.Equal(expected, stats.GetFillValue(AttributeId.BulletLevel));
            foreach (var (shipId, variant) in manager.ListShip)
            {
                Assert.Equal(shipId == id, variant.Active);
                Assert.Equal(shipId == id, variant.Require<ShipCombat>().IsRunning);
                Assert.Equal(shipId == id, variant.Require<EvolutionCombatManager>().IsCombatRunning);
            }
            foreach (var filler in manager.GetCurrentShipActive()!.GetAllInChildren<AutoFillShipGunData>())
            {
                var rows = ShipBulletTable.GetListBulletData(filler.shipId, filler.combatId, (int)expected);
                Assert.Equal(rows[0].physicDamage, filler.gun.listBulletData[0].physicDamage);
            }
        }
        Assert.Equal(1.5f, stats.GetValue(AttributeId.PhysicDamageMultiplier), 3);
        Assert.Empty(range.Host.Errors);
    }
}
