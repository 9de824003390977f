namespace Game.Tests.Battle.Enemies;

public sealed class EnemyLookTests : IDisposable
{
    private readonly Arena arena = new();

    public void Dispose() => arena.Dispose();

    private static SpriteRenderer PictureOf(EnemyInfo enemy) =>
        enemy.Object.GetAllInChildren<SpriteRenderer>().First(x => x.Object.Name == "picture");

    private static float HeightOf(EnemyInfo enemy) => PictureOf(enemy).Transform.LocalScale.Y;

    [Fact]
    public void Leaders_are_larger_than_other_enemies_and_drawn_in_front_of_them()
    {
        var (leader, follower) = (arena.Add("bat"), arena.Add("scout"));
        leader.SetStatData(new EnemyStatData { id = "bat", hp = 10f, point = 1 });
        arena.Host.Run(0.5f);
        Assert.InRange(HeightOf(leader) / HeightOf(follower), 1.1f, 1.5f);
        Assert.True(PictureOf(leader).Order > PictureOf(follower).Order);
    }

    [Fact]
    public void Leaders_are_as_easy_to_hit_as_other_enemies()
    {
        var (leader, follower) = (arena.Add("bat"), arena.Add("bat"));
        leader.SetStatData(new EnemyStatData { id = "bat", hp = 10f, point = 1 });
        arena.Host.Frame();
        Assert.Equal(follower.Object.Require<CircleCollider>().Radius, leader.Object.Require<CircleCollider>().Radius);
    }

    [Fact]
    public void A_leader_starts_slow_motion_only_if_it_dies_as_the_last_enemy()
    {
        EnemyInfo[] leaders = [arena.Add("bat"), arena.Add("bat")];
        foreach (var leader in leaders) leader.SetStatData(new EnemyStatData { id = "bat", hp = 10f, point = 1 });
        arena.Host.Frame();
        Assert.Equal([false, true], leaders.Select(KillAndCheckSlowMotion).ToArray());

        bool KillAndCheckSlowMotion(EnemyInfo leader)
        {
            leader.Object.Require<EnemyDead>().Dead(null);
            arena.Host.Frame();
            return Time.Delta < 0.5f * Time.UnscaledDelta;
        }
    }

    [Fact]
    public void The_last_opponent_of_a_level_replaces_every_other_shot_with_its_signature_attacks()
    {
        var combat = arena.Add("chief_guard").Object.Require<EnemyCombatClassic>();
        combat.SetCombatData(new EnemyCombatDataClassic { isFire = true, delayStart = 99f, speedBullet = 1f });
        combat.StartCombat(useDelayStart: true);
        Assert.Equal([12, 3, 10, 3, 18], Enumerable.Range(0, 5).Select(_ => CountBullets()));

        int CountBullets()
        {
            var before = Scenes.FindAll<Bullet>().Count;
            combat.gun.FireForce();
            arena.Host.Run(1.2f);
            return Scenes.FindAll<Bullet>().Count - before;
        }
    }

    [Fact]
    public void Enemies_that_fire_in_this_wave_are_drawn_in_front_of_others_that_rest_lower()
    {
        Assert.True(GetOrder(fires: true, height: 5f) > GetOrder(fires: false, height: 1f));

        int GetOrder(bool fires, float height)
        {
            var scout = arena.Add("scout");
            scout.Object.Require<EnemyMovement>().SetMoveData(new EnemyMoveDataClassic { totalPaths = [new(0f, height)] });
            scout.Object.Require<EnemyCombat>().SetCombatData(new EnemyCombatDataClassic { isFire = fires, delayStart = 9f });
            arena.Host.Run(0.1f);
            return PictureOf(scout).Order;
        }
    }

    [Fact]
    public void A_frozen_enemy_keeps_its_body_still_and_then_continues_without_a_jump()
    {
        var bat = arena.Add("bat");
        var movement = bat.Object.Require<EnemyMovement>();
        movement.SetMoveData(new EnemyMoveDataClassic { durationMove = 1f, totalPaths = [new(0f, 7f), new(0f, 4f)] });
        movement.StartMove(useDelayStart: false);
        arena.Host.Run(0.5f);
        movement.PauseMove();
        arena.Host.Run(0.1f);
        var (frozen, body) = (PictureOf(bat).Transform.LocalRotation, PictureOf(bat).Transform);
        arena.Host.Run(0.8f);
        Assert.Equal(frozen, body.LocalRotation);
        movement.ResumeMove();
        arena.Host.Run(0.04f);
        Assert.Equal(frozen, body.LocalRotation, 1.5f);
        arena.Host.Run(0.5f);
        Assert.NotEqual(frozen, body.LocalRotation, 1.5f);
    }

    [Fact]
    public void The_lane_of_a_burning_rock_lights_up_when_the_rock_starts_to_fall()
    {
        static SpriteRenderer? FindLane() => Scenes.FindAll<SpriteRenderer>().Find(x => x.Name == "lane");
        var movement = arena.Add("rock_fire").Object.Require<EnemyMovement>();
        arena.Host.Run(0.5f);
        Assert.Null(FindLane());
        movement.SetMoveData(new EnemyMoveDataFallDown { appearPosX = 2f, fallSpeed = 5f });
        movement.StartMove(useDelayStart: false);
        Assert.Equal(2f, FindLane()?.Transform.Position.X);
    }

    [Fact]
    public void Enemies_regain_their_size_after_a_wind_up_that_interrupts_another()
    {
        var enemy = arena.Add("scout");
        arena.Host.Run(0.1f);
        var (height, movement) = (HeightOf(enemy), enemy.Object.Require<EnemyMovement>());
        movement.onWindUp!();
        arena.Host.Run(0.45f);
        Assert.InRange(HeightOf(enemy), height * 0.8f, height * 0.93f);
        movement.onWindUp();
        arena.Host.Run(2f);
        // Breathing changes the height slightly.
        Assert.Equal(height, HeightOf(enemy), height * 0.08f);
    }
}
