using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Tick-Tock: an alarm clock with a fuse. It rings, dives and explodes.</summary>
public static class MiniBoss11
{
    private const string Alarm = "alarm";
    private const float SinkSeconds = 2f, RingSeconds = 1f;

    [Template("Boss/Look/mini_11")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("mini_11")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/mini_11_shell", 0),
                Part("fuse", "boss/mini_11_fuse", -1, 0f, 0.64f),
            }
            .AddPair("bell", "boss/mini_11_bell", 1, 0.46f, 0.58f)
            .AddPair("foot", "boss/mini_11_foot", -2, 0.4f, -0.54f)
            .AddPair("eye", "boss/mini_11_eye", 3, 0.2f, 0.12f),
    });

    [Template("Enemy/mini_11")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("mini_11", Look, Level: 103, Seconds: 1f) { Radius = 0.55f, Scale = 0.78f }, boss =>
    {
        var script = new MiniBoss11_Combat
        {
            ownerTransform = boss.Transform, enemyDead = boss.Transform.Object.Require<EnemyDead>(), gun = boss.Ring(8),
            preparedPosY = 3.2f, moveToPreparedPosDuration = SinkSeconds, preparedTime = RingSeconds, deadPosY = -1.2f,
        };
        boss.UseScript(script);
        script.combatData = new EnemyCombatData();
        script.onCombatStart.Add(() =>
        {
            // The alarm clock stays in the column where the wave placed it, instead of patrolling.
            boss.Movement.PauseMove();
            boss.Look.Object.Require<Skeleton>().Play(Alarm);
        });
    });

    private static List<Clip> Clips =>
    [
        new(Idle, 1f) { { "body", Pose.Rotation, Swings(1f, 1, -6f, 6f) }, { "fuse", Pose.Scale, Swings(1f, 4, 1f, 1.2f) } },
        new(Angry, 0.2f) { { "body", Pose.Rotation, Swings(0.2f, 1, -9f, 9f) }, { "fuse", Pose.Scale, Swings(0.2f, 1, 1.1f, 1.5f) } },
        new(Alarm, SinkSeconds + RingSeconds + 2f, loops: false)
        {
            { "body", Pose.Rotation, (0f, -6f), (0.5f, 6f), (1f, -6f), (1.5f, 6f), (2f, 0f), (2.1f, 12f), (2.2f, -12f), (2.3f, 12f), (2.4f, -12f),
                (2.5f, 12f),
                (2.6f, -12f), (2.7f, 12f), (2.8f, -12f), (3f, 0f) },
            { "body", Pose.Scale, (SinkSeconds, 1f), (SinkSeconds + RingSeconds - 0.1f, 1.25f), (SinkSeconds + RingSeconds + 0.1f, 1f) },
            { Both("bell"), Pose.Rotation, (2f, 0f), (2.1f, 14f), (2.2f, 0f), (2.3f, 14f), (2.4f, 0f), (2.5f, 14f), (2.6f, 0f), (2.7f, 14f),
                (2.8f, 0f) },
            { "fuse", Pose.ScaleY, (0f, 1f), (SinkSeconds + RingSeconds, 0.35f) },
            { Both("eye"), Pose.Scale, (SinkSeconds, 1f), (SinkSeconds + 0.2f, 1.35f) },
        },
        new(Attack, 1f, loops: false)
        {
            { "body", Pose.Scale, (0f, 1f), (0.6f, 1.2f), (1f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", Both("eye"), "fuse"], flying: [Both("bell"), Both("foot")], MiniBreaksAt),
    ];
}
