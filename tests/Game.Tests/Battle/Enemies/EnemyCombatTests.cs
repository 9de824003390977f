namespace Game.Tests.Battle.Enemies;

public sealed class EnemyCombatTests : IDisposable
{
    private readonly Arena arena = new();
    private readonly List<float> shots = [];

    public void Dispose() => arena.Dispose();

    private sealed class RecordingGun : GunUseBulletData
    {
        public required Action Fired;

        protected override void ExecuteFire()
        {
            Fired();
            EndFire();
        }
    }

    private T Fight<T>(Func<RecordingGun, T> make, float height = 3f) where T : EnemyCombat
    {
        var gun = new RecordingGun { Fired = () => shots.Add(MathF.Round(Time.Now, 1)) };
        var combat = make(gun);
        arena.Host.Add(new SceneObject("enemy", LayerLibrary.Enemy) { combat, new SceneObject("gun") { gun } })
            .Transform.Position = new Vector2(0f, height);
        return combat;
    }

    private static EnemyCombatDataClassic EveryTwoSeconds =>
        new() { combatDataType = EnemyCombatDataType.Classic, isFire = true, isLoop = true, delayStart = 2f, speedBullet = 3f };

    [Fact]
    public void Enemies_fire_at_fixed_intervals_with_a_warning_before_each_shot()
    {
        var warnings = new List<float>();
        var combat = Fight(gun => new EnemyCombatClassic { gun = gun, onWarning = () => warnings.Add(MathF.Round(Time.Now, 1)) });
        var everyFourSeconds = EveryTwoSeconds;
        everyFourSeconds.delayStart = 4f;
        combat.SetCombatData(everyFourSeconds);
        var start = Time.Now;
        combat.StartCombat(useDelayStart: true);
        arena.Host.Run(13);
        Assert.Equal(3, shots.Count);
        foreach (var (i, shot) in shots.Index()) Assert.Equal(start + 4f * (i + 1), shot, 0.16f);
        Assert.All(shots.Zip(warnings), x => Assert.Equal(EnemyCombatClassic.WarningSeconds, x.First - x.Second, 0.11f));
    }

    [Fact]
    public void An_enemy_that_was_frozen_before_its_shot_repeats_the_warning()
    {
        var warning = 0f;
        var combat = Fight(gun => new EnemyCombatClassic { gun = gun, onWarning = () => warning = Time.Now });
        combat.SetCombatData(EveryTwoSeconds);
        combat.StartCombat(useDelayStart: true);
        Assert.True(arena.Host.RunUntil(() => warning > 0f, 2f));
        combat.PauseCombat();
        arena.Host.Run(1);
        combat.ResumeCombat();
        Assert.True(arena.Host.RunUntil(() => shots.Count > 0, 1f));
        Assert.Equal(EnemyCombatClassic.WarningSeconds, Time.Now - warning, 0.05f);
    }

    [Fact]
    public void Bullets_of_ordinary_enemies_reach_the_lower_part_of_the_screen()
    {
        const float SlowestBullet = 2.2f, ShipArea = -2.1f;
        var armed = new List<SceneObject>();
        foreach (var row in EnemyTable.Rows.Where(x => x.EnemyType == EnemyType.Monster))
        {
            var enemy = row.Template!.CreateObject(new Vector2(1.2f, 4f));
            if (enemy.GetInChildren<EnemyCombatClassic>() is not { } combat) continue;
            combat.gun.listBulletData = [new BulletData { speed = SlowestBullet }];
            combat.gun.FireForce();
            armed.Add(enemy);
        }
        Assert.NotEmpty(armed);
        for (var i = 0; i < 80; i++)
        {
            arena.Host.Run(0.1);
            foreach (var bullet in Scenes.FindAll<Bullet>())
                if (bullet.Transform.Position is { X: > -3.6f and < 3.6f, Y: < ShipArea }) armed.Remove(bullet.damageMessage!.owner!);
        }
        // A bomber's mines block only the upper half.
        Assert.Equal(["bomber"], armed.Select(x => x.Name));
    }

    [Theory]
    [InlineData(7f)]
    [InlineData(-3f)]
    public void Enemies_fire_on_time_even_off_screen_or_at_the_bottom_of_the_screen(float height)
    {
        var combat = Fight(gun => new EnemyCombatClassic { gun = gun }, height);
        combat.SetCombatData(EveryTwoSeconds);
        combat.StartCombat(useDelayStart: true);
        arena.Host.Run(2.5);
        Assert.Single(shots);
    }

    [Fact]
    public void Each_SetCombatData_adds_a_bullet_to_the_gun()
    {
        var combat = Fight(gun => new EnemyCombatClassic { gun = gun });
        combat.SetCombatData(EveryTwoSeconds);
        combat.SetCombatData(EveryTwoSeconds);
        Assert.Equal([(1f, 3f), (1f, 3f)], combat.gun.listBulletData.Select(x => (x.physicDamage, x.speed)));
    }

    [Fact]
    public void EnemyCombat_ends_immediately_if_the_enemy_has_no_attacks()
    {
        foreach (var data in new EnemyCombatData?[] { new EnemyCombatDataClassic { delayStart = 1f }, null })
        {
            var ends = new List<bool>();
            var combat = Fight(gun => new EnemyCombatClassic { gun = gun });
            combat.onCombatEnd.AddListener(ends.Add);
            combat.SetCombatData(data);
            combat.StartCombat(useDelayStart: true);
            Assert.Equal([true], ends);
        }
        arena.Host.Run(2);
        Assert.Empty(shots);
    }

    [Fact]
    public void The_guns_of_an_enemy_fire_in_turn_and_then_pause_together()
    {
        var combat = Fight(gun =>
            new EnemyCombatCommon_Simple { listGun = [gun, gun], numberFire = 3, delayBetweenGun = 0.2f, delayBetweenFire = 0.6f });
        var start = Time.Now;
        combat.StartCombat(useDelayStart: true);
        arena.Host.Run(4);
        foreach (var (expected, shot) in new[] { 0f, 0.2f, 1f, 1.2f, 2f, 2.2f }.Zip(shots)) Assert.Equal(start + expected, shot, 0.2f);
        Assert.Equal((6, true), (shots.Count, combat.IsRunning));
    }

    [Fact]
    public void An_enemy_that_restarts_its_attack_fires_no_more_volleys_of_the_old_one()
    {
        var combat = Fight(gun => new EnemyCombatCommon_Simple { listGun = [gun], numberFire = 2, delayBetweenFire = 1f });
        combat.StartCombat(useDelayStart: false);
        arena.Host.Run(0.5);
        combat.EndCombat(false);
        combat.StartCombat(useDelayStart: false);
        arena.Host.Run(2);
        Assert.Equal(3, shots.Count);
    }

    [Fact]
    public void A_mini_boss_with_one_gun_fires_it_until_the_attack_ends()
    {
        var combat = Fight(gun => new MiniBossCombat_UseGun { gun = gun });
        combat.gun.fireRate = 2f;
        combat.StartCombat(useDelayStart: true);
        arena.Host.Run(2);
        combat.EndCombat(true);
        var count = shots.Count;
        arena.Host.Run(2);
        Assert.InRange(count, 3, 5);
        Assert.Equal(count, shots.Count);
    }

    [Fact]
    public void The_wall_of_bullets_from_a_herald_enemy_has_a_single_gap_below_the_enemy()
    {
        var gun = arena.Add("herald").Object.GetInChildren<GunBulletNormal>()!;
        gun.listBulletData = [new BulletData { speed = 1f }];
        gun.FireForce();
        var bullets = Scenes.FindAll<Bullet>().Select(x => x.Transform.Position.X).Order().ToList();
        var gaps = bullets.Zip(bullets.Skip(1)).Where(x => x.Second - x.First > 1f).ToList();
        var (left, right) = Assert.Single(gaps);
        // For the ship to fit through, the gap must extend at least 0.8 units to either side of the herald.
        Assert.True(left <= -0.8f && right >= 0.8f, $"The gap reaches only from {left} to {right}.");
    }

    [Fact]
    public void Enemies_do_not_aim_at_a_ship_above_them()
    {
        arena.Ship.Add(new CircleCollider());
        foreach (var (ship, expected) in new[] { (new Vector2(2f, -4f), new Vector2(2f, -4f)), (new Vector2(2f, 5f), new Vector2(2f, -4.4f)) })
        {
            arena.Ship.Transform.Position = ship;
            var sensor = new TargetSensorOnScreen { targetLayer = LayerLibrary.PlayerMask };
            var combat = Fight(gun => new EnemyCombatCommon_AimWhenStartFire { listGun = [gun], sensor = sensor }, height: 1f);
            combat.Object.Add(sensor);
            var aimed = combat.listGun[0].Transform;
            combat.StartCombat(useDelayStart: false);
            arena.Host.Run(0.1);
            Assert.Equal(0f, aimed.Up.AngleTo(expected - aimed.Position), 0.5f);
        }
    }

    [Fact]
    public void EnemyCombatFactory_starts_the_type_of_combat_selected_by_SetCombatData()
    {
        EnemyCombatClassic? child = null;
        Fight(gun => child = new EnemyCombatClassic { gun = gun });
        var factory = new EnemyCombatFactory { listCombat = [new(EnemyCombatDataType.Classic, child!)] };
        child!.Object.Add(factory);
        Assert.True(factory.SetCombatData(EveryTwoSeconds));
        factory.StartCombat(useDelayStart: true);
        arena.Host.Run(2.5);
        Assert.Single(shots);
        Assert.Equal(EngineState.Running, factory.EngineState);
    }
}
