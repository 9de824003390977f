using Vantoria.Content.Bullets;

namespace Game.Tests.Battle.Enemies;

public sealed class EnemyMovementTests : IDisposable
{
    private readonly Arena arena = new();

    public void Dispose() => arena.Dispose();

    private static EnemyMoveDataClassic Arriving(float x = 0f, float y = 4f) => new() { durationMove = 1f, totalPaths = [new(x, 7f), new(x, y)] };

    private Vector2 GetPositionAfter(EnemyMovement movement, float seconds)
    {
        arena.Host.Run(seconds);
        return movement.Transform.Position;
    }

    private static void AssertNear(Vector2 expected, Vector2 actual, float tolerance = 0.15f) =>
        Assert.True(Vector2.Distance(expected, actual) <= tolerance, $"Expected {expected}, found {actual}.");

    [Fact]
    public void An_enemy_stays_at_the_end_of_its_path_unless_the_path_loops()
    {
        var holding = arena.Add(new EnemyMovementClassic(), Arriving());
        var looping = arena.Add(new EnemyMovementClassic(),
            new EnemyMoveDataClassic { loopPath = true, durationMove = 1f, totalPaths = [new(1f, 5f), new(1f, 3f)] });
        AssertNear(new(0f, 5.5f), GetPositionAfter(holding, 0.5f));
        AssertNear(new(0f, 4f), GetPositionAfter(holding, 2f));
        // By now, the enemy is halfway down its path for the third time.
        AssertNear(new(1f, 4f), looping.Transform.Position, 0.3f);
    }

    [Fact]
    public void An_enemy_that_warps_or_pops_in_appears_directly_at_the_end_of_its_path()
    {
        var warping = Arriving();
        (warping.isNewAppear, warping.durationMove) = (1, 1.5f);
        var popping = Arriving(1f);
        popping.isNewAppear = 2;
        var (warped, popped) = (arena.Add(new EnemyMovementClassic(), warping), arena.Add(new EnemyMovementClassic(), popping));
        Assert.False(ScreenInWorld.Instance.IsInScreen(GetPositionAfter(warped, 0.6f)));
        AssertNear(new(0f, 4f), GetPositionAfter(warped, 0.2f));
        AssertNear(new(1f, 4f), GetPositionAfter(popped, 0.8f));
    }

    [Fact]
    public void An_enemy_pops_in_at_its_mark_even_if_the_wave_has_moved()
    {
        var wave = new SceneObject("wave");
        arena.Host.Add(wave);
        var data = Arriving();
        data.isNewAppear = 2;
        var movement = EnemyTable.GetTemplate("cuckoo")!.CreateObject(parent: wave).Require<EnemyMovement>();
        movement.SetMoveData(data);
        movement.StartMove(useDelayStart: false);
        wave.At = new Vector2(0.6f, 0f);
        AssertNear(new(0.6f, 4f), GetPositionAfter(movement, 1.2f));
        AssertNear(new(0.6f, 4f), Scenes.FindAll<ParticleEmitter>().First(x => x.Name == "enemy mark").Transform.Position);
    }

    [Fact]
    public void A_jumping_enemy_winds_up_before_it_jumps_at_the_ship_and_then_returns()
    {
        var data = Arriving();
        (data.jumpToChar, data.delayJump, data.durationHit) = (true, 1f, 0.5f);
        var windUps = 0;
        var movement = arena.Add(new EnemyMovementClassic { windUp = 0.5f, onWindUp = () => windUps++ }, data);
        // The enemy arrives after one second and jumps one second later.
        AssertNear(new(0f, 4f), GetPositionAfter(movement, 1.9f));
        Assert.Equal(1, windUps);
        AssertNear(arena.Ship.Transform.Position, GetPositionAfter(movement, 0.64f), 0.8f);
        AssertNear(new(0f, 4f), GetPositionAfter(movement, 1.2f));
    }

    [Fact]
    public void The_mark_where_an_enemy_will_land_disappears_when_the_enemy_dies()
    {
        var spider = arena.Add("spider");
        var data = Arriving();
        (data.jumpToChar, data.durationHit) = (true, 1.5f);
        spider.Object.Require<EnemyMovement>().SetMoveData(data);
        spider.Object.Require<EnemyMovement>().StartMove(useDelayStart: false);
        static bool IsMarked() => Scenes.FindAll<ParticleEmitter>().Exists(x => x.Name == "enemy landing");
        Assert.True(arena.Host.RunUntil(IsMarked, 2f));
        arena.Hit(spider);
        arena.Host.Run(0.1f);
        Assert.False(IsMarked());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_diving_enemy_leaves_the_screen_at_the_bottom_and_returns_from_the_top(bool again)
    {
        var data = Arriving();
        (data.isMoveAround, data.isLoopMoveAround, data.delayStartMoveAround, data.delayNextMoveAround) = (true, again, 0.5f, 1.5f);
        var movement = arena.Add(new EnemyMovementClassic(), data);
        Assert.True(GetPositionAfter(movement, 3f).Y < -1f);
        Assert.True(arena.Host.RunUntil(() => movement.Transform.Position.Y > 9f, 3f));
        AssertNear(new(0f, 4f), GetPositionAfter(movement, 1.2f));
        // The delay until the next dive begins as soon as the enemy has left the screen.
        Assert.Equal(again, GetPositionAfter(movement, 1f).Y < 2f);
    }

    [Fact]
    public void A_darting_enemy_stays_on_the_screen()
    {
        arena.Ship.Transform.Position = new Vector2(3.4f, -6f);
        var data = Arriving(-3f, 5f);
        (data.isSquidMove, data.durationSquidMove, data.durationBetweenSquidMove) = (true, 0.5f, 0.1f);
        var movement = arena.Add(new EnemyMovementClassic(), data);
        for (var i = 0; i < 400; i++)
        {
            var position = GetPositionAfter(movement, 0.1f);
            if (i > 10) Assert.True(MathF.Abs(position.X) <= 3.81f && MathF.Abs(position.Y) <= 6.28f, $"The enemy is at {position}.");
        }
    }

    [Fact]
    public void An_enemy_that_runs_at_the_ship_runs_again_as_soon_as_it_arrives()
    {
        var data = Arriving();
        (data.moveToChar, data.durationMoveToChar) = (true, 0f);
        var movement = arena.Add(new EnemyMovementClassic(), data);
        Assert.True(arena.Host.RunUntil(() => Vector2.Distance(movement.Transform.Position, arena.Ship.Transform.Position) < 0.05f, 2.1f));
        arena.Ship.Transform.Position = new Vector2(2f, 3f);
        Assert.True(arena.Host.RunUntil(() => Vector2.Distance(movement.Transform.Position, arena.Ship.Transform.Position) < 0.05f, 2.1f));
    }

    [Fact]
    public void An_enemy_swaps_positions_only_with_an_enemy_that_does_not_fly_in_a_loop()
    {
        EnemyMoveDataClassic Swapping(float x)
        {
            var data = Arriving(x);
            (data.isSwap, data.nextSwap) = (true, 1f);
            return data;
        }
        var first = arena.Add(new EnemyMovementClassic(), Swapping(-1f));
        // A looping enemy is idle for a moment after each lap.
        var looping = new EnemyMoveDataClassic { loopPath = true, durationMove = 0.02f, totalPaths = [new(1f, 2f), new(1f, 2.1f)] };
        arena.Add(new EnemyMovementClassic(), looping);
        AssertNear(new(-1f, 4f), GetPositionAfter(first, 3.5f));
        var second = arena.Add(new EnemyMovementClassic(), Arriving(1f));
        Assert.True(arena.Host.RunUntil(() => Vector2.Distance(first.Transform.Position, new(1f, 4f)) < 0.1f, 5f));
        AssertNear(new(-1f, 4f), second.Transform.Position);
    }

    [Fact]
    public void An_enemy_that_winds_up_for_an_attack_is_not_swapped()
    {
        var (swapping, jumping) = (Arriving(-1f), Arriving(1f));
        (swapping.isSwap, swapping.nextSwap) = (true, 1.2f);
        (jumping.jumpToChar, jumping.delayJump, jumping.durationHit) = (true, 1.5f, 0.5f);
        arena.Add(new EnemyMovementClassic(), swapping);
        var jumper = arena.Add(new EnemyMovementClassic { windUp = 0.5f }, jumping);
        AssertNear(new(1f, 4f), GetPositionAfter(jumper, 2.4f));
    }

    [Fact]
    public void An_enemy_that_waits_for_a_hit_takes_off_only_when_it_is_hit()
    {
        var drill = arena.Add("drill");
        var data = Arriving();
        (data.hitToFly, data.durationHit) = (true, 0.5f);
        var movement = drill.Object.Require<EnemyMovement>();
        movement.SetMoveData(data);
        movement.StartMove(useDelayStart: false);
        AssertNear(new(0f, 4f), GetPositionAfter(movement, 4f));
        arena.Hit(drill, 1f);
        Assert.True(arena.Host.RunUntil(() => movement.Transform.Position.Y < 0f, 2f));
    }

    [Fact]
    public void A_falling_enemy_that_leaves_the_screen_counts_as_dead_without_a_killer()
    {
        var rock = arena.Add("rock_1");
        var movement = rock.Object.Require<EnemyMovement>();
        movement.SetMoveData(new EnemyMoveDataFallDown { appearPosX = 2f, fallSpeed = 2f });
        movement.StartMove(useDelayStart: false);
        AssertNear(new(2f, 6.4f), GetPositionAfter(movement, 1f), 0.2f);
        Assert.True(arena.Host.RunUntil(() => !rock.IsAlive(), 8f));
        Assert.Equal((rock.Object, null), (Assert.Single(arena.ReportedDeaths).enemy, arena.ReportedDeaths[0].killer));
    }

    [Fact]
    public void A_chasing_enemy_charges_at_the_ship_repeatedly()
    {
        var windUps = 0;
        var data = new EnemyMoveDataChase { appearPath = [new(0f, 7f), new(0f, 4f)], appearDuration = 1f, delayChase = 1f, chaseDuration = 2f };
        var movement = arena.Add(new EnemyMovementChase { onWindUp = () => windUps++ }, data);
        AssertNear(new(0f, 4f), GetPositionAfter(movement, 1f));
        foreach (var position in new Vector2[] { new(-2f, -4f), new(2f, -3f) })
        {
            arena.Ship.Transform.Position = position;
            // The enemy may first finish its charge at the ship's old position. A charge takes up to 3 seconds.
            Assert.True(arena.Host.RunUntil(() => Vector2.Distance(movement.Transform.Position, position) < 0.05f, 6.1f));
        }
        Assert.InRange(windUps, 2, 4);
        Assert.False(movement.SetMoveData(new EnemyMoveDataFallDown()));
        Assert.Same(data, movement.moveDataOriginal);
        arena.Host.ClearLogs();
    }

    [Fact]
    public void A_paused_chasing_enemy_continues_its_charge_after_the_pause()
    {
        var data = new EnemyMoveDataChase { appearPath = [new(0f, 7f), new(0f, 4f)], appearDuration = 1f, delayChase = 1f, chaseDuration = 2f };
        var movement = arena.Add(new EnemyMovementChase(), data);
        arena.Host.Run(1.2f);
        movement.PauseMove();
        AssertNear(movement.Transform.Position, GetPositionAfter(movement, 1.5f), 0.01f);
        movement.ResumeMove();
        Assert.True(arena.Host.RunUntil(() => Vector2.Distance(movement.Transform.Position, arena.Ship.Transform.Position) < 0.05f, 4.5f));
    }

    [Theory]
    [InlineData(ExecuteMode.Sequence)]
    [InlineData(ExecuteMode.Random)]
    public void A_patrolling_enemy_visits_every_point_in_each_round(ExecuteMode mode)
    {
        var ends = new List<bool>();
        var movement = new EnemyMovementListPoint();
        movement.onMoveEnd.AddListener(ends.Add);
        var visited = new List<float>();
        arena.Add(movement, new EnemyMoveDataListPoint
        {
            loopCount = 2,
            executeMode = mode,
            listPoint =
            [
                .. new[] { -2f, 0f, 2f }.Select(x =>
                    new EnemyMoveDataListPoint.PointData { position = new(x, 4f), moveDuration = 0.4f, restTime = 0.4f }),
            ],
        });
        for (var i = 0; i < 6; i++) visited.Add(MathF.Round(GetPositionAfter(movement, i == 0 ? 0.6f : 0.82f).X));
        arena.Host.Run(1);
        float[] once = [-2f, 0f, 2f];
        if (mode == ExecuteMode.Sequence) Assert.Equal([.. once, .. once], visited);
        else Assert.All(visited.Chunk(3), round => Assert.Equal(once, round.Order()));
        Assert.Equal([true], ends);
    }

    [Fact]
    public void Wandering_enemies_avoid_the_centre_of_the_screen()
    {
        var movement = arena.Add(new EnemyMovementRandomOnScreen { moveDuration = 0.2f },
            new EnemyMoveDataRandomOnScreen { minY = 0.5f, restTime = 0.1f });
        for (var i = 0; i < 30; i++)
        {
            arena.Host.RunUntil(() => false, 0.24f);
            var position = movement.Transform.Position;
            Assert.True(MathF.Abs(position.X) <= 2.86f && MathF.Abs(position.Y) <= 5.66f, $"The enemy is at {position}.");
        }
        // This movement avoids the centre of the screen, but the area contains nothing else. The search for a position must still end.
        arena.Add(new EnemyMovementRandomOnScreen(), new EnemyMoveDataRandomOnScreen { minX = 0.5f, maxX = 0.5f, minY = 0.5f, maxY = 0.5f });
        arena.Host.Run(2);
    }

    [Fact]
    public void Enemy_movements_in_a_list_run_one_after_another()
    {
        var (path, point) = (new EnemyMovementPath(), new EnemyMovementSimplePoint());
        var factory = new EnemyMovementFactory { listMovement = [new(EnemyMoveDataType.Path, path), new(EnemyMoveDataType.SimplePoint, point)] };
        arena.Host.Add(new SceneObject("boss") { factory, new SceneObject("ways") { path, point } });
        Assert.True(factory.SetMoveData(new EnemyMoveDataList
        {
            moveDataType = EnemyMoveDataType.List,
            listMoveData =
            [
                new EnemyMoveDataPath { moveDataType = EnemyMoveDataType.Path, appearPath = [new(0f, 7f), new(0f, 3f)], appearDuration = 1f },
                new EnemyMoveDataSimplePoint { moveDataType = EnemyMoveDataType.SimplePoint, endPoint = new(2f, 3f), delayStart = 0.5f,
                    moveDuration = 1f },
            ],
        }));
        var ends = 0;
        factory.onMoveEnd.AddListener(_ => ends++);
        factory.StartMove(useDelayStart: false);
        AssertNear(new(0f, 3f), GetPositionAfter(factory, 1.4f));
        Assert.Equal(0, ends);
        AssertNear(new(2f, 3f), GetPositionAfter(factory, 1.4f));
        Assert.Equal((1, EngineState.Running), (ends, factory.EngineState));

        Assert.False(factory.SetMoveData(new EnemyMoveDataChase { moveDataType = EnemyMoveDataType.Chase }));
        Assert.Contains("Chase", Assert.Single(arena.Host.Errors));
        arena.Host.ClearLogs();
    }

    private sealed class Unstoppable : EnemyMovement<EnemyMoveDataFallDown>
    {
        protected override bool Move(EnemyMoveDataFallDown data, bool useDelayStart) => true;

        protected override bool ExecuteEndMove(bool isComplete) => false;
    }

    [Fact]
    public void A_movement_that_refuses_to_end_can_refuse_again()
    {
        var child = new Unstoppable();
        arena.Host.Add(new SceneObject("child") { child });
        var factory = arena.Add(new EnemyMovementFactory { listMovement = [new(EnemyMoveDataType.FallDown, child)] },
            new EnemyMoveDataFallDown { moveDataType = EnemyMoveDataType.FallDown });
        Assert.False(factory.EndMove(false));
        Assert.False(factory.EndMove(false));
    }

    [Fact]
    public void Snow_star_bullets_freeze_ordinary_enemies_temporarily()
    {
        var data = Arriving(0f, 3f);
        data.durationMove = 4f;
        var enemy = arena.Add(new EnemyMovementClassic(), data);
        enemy.Object.Add(new CircleCollider { Radius = 0.4f });
        arena.Host.Run(1);
        var (stars, shooter) = (PoolManager.Instance.GetOrCreatePool(PlayerBullets.SnowStar), new ObjectAttribute());
        arena.Ship.Add(shooter);
        stars.Launch(stars.Load(enemy.Transform.Position, shooter, 1f, 0f), Vector2.UnitY, 9f);
        var frozen = GetPositionAfter(enemy, 0.1f);
        AssertNear(frozen, GetPositionAfter(enemy, 1.3f), 0.01f);
        Assert.True(GetPositionAfter(enemy, 1f).Y < frozen.Y - 0.5f);
    }
}
