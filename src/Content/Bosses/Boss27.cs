using Boss;
using Vantoria.Content.Bullets;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Sand Sphinx: an hourglass with two paws and a striped hood.</summary>
public static class Boss27
{
    private const string TurnOver = "turn over";

    /// <summary>Degrees by which each eye looks outwards, to leave a gap between the two beams.</summary>
    private const float Squint = 15f;

    [Template("Boss/Look/boss_27")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_27")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/boss_27_shell", 0, 0f, -0.5f),
                Part("hood", "boss/boss_27_hood", 1, 0f, 0.6f),
                Part("face", "boss/boss_27_face", 2, 0f, 0.9f),
                Part("nose", "boss/boss_27_nose", 3, 0f, 0.96f),
                Part("beard", "boss/boss_27_beard", 3, 0f, 0.4f),
            }
            .AddPair("paw", "boss/boss_27_paw", 3, 1.16f, -0.8f)
            .AddPair("eye", "boss/boss_27_eye", 4, 0.25f, 1.12f),
    });

    private static readonly BossPlan Plan = new("boss_27", Look, Level: 108)
    {
        Pace = 1f, Growth = 2.22f, BreakOffParts = [["beard"], ["nose"]], Scale = 0.48f, Radius = 0.75f,
        Patrol = [new(0f, 3.2f), new(-1.4f, 3.4f), new(0f, 2.9f), new(1.4f, 3.4f)],
    };

    [Template("Enemy/boss_27")]
    public static readonly Template<EnemyInfo> Fighter = BossBody.Fighter(Plan, boss =>
    {
        Spot left = new("paw left", -0.2f, -0.6f), right = new("paw right", 0.2f, -0.6f);
        boss.Attack(new Boss27_Attack1 { listGun = [boss.Comb(7, "shell", 1.1f, ball: EnemyBullets.Small)] });
        boss.Attack(new Boss27_Attack2 { listGun = [boss.Fan(4, left, times: 3), boss.Fan(4, right, times: 3)] });
        boss.Attack(new Boss27_Attack3 { listGun = [boss.Wall("face", 3), boss.Fan(3, "face", 16f, 2f)] });
        boss.Attack(new Boss27_Attack4 { listGun = [boss.Rain(6, "shell", 26f)] });
        boss.Attack(new Boss27_Attack5 { listGun = [boss.Bite(4, "face", times: 3)] });
        boss.Attack(new Boss27_Attack6 { listGun = [boss.Boomerangs(4, "shell", 36f, 4.1f)] }, TurnOver);
        var (lineLeft, beamLeft) = Gaze("eye left", -Squint);
        var (lineRight, beamRight) = Gaze("eye right", Squint);
        boss.Attack(new Boss27_Attack7
        {
            render = boss.Look, muzzleLeft = lineLeft, laserLeft = beamLeft, muzzleRight = lineRight, laserRight = beamRight,
            listGun = [boss.Fan(3, "face", 16f, BossBody.Slow)], laserDuration = 4f, laserLoopSfx = BossSounds.BeamLoop,
        });

        (SceneObject Line, SceneObject Beam) Gaze(Spot eye, float angle)
        {
            var gaze = boss.Beam(eye);
            gaze.Line.Transform.LocalRotation += angle;
            gaze.Beam.Transform.LocalRotation += angle;
            return gaze;
        }
    });

    private static List<Clip> Clips =>
    [
        new(Idle, 4f)
        {
            { "body", Pose.Y, Swings(4f, 2, 0f, 0.06f) },
            { "paw right", Pose.Y, (0f, 0f), (0.5f, 0f), (0.7f, 0.12f), (0.85f, 0f), (1f, 0.12f), (1.15f, 0f) },
            { "paw left", Pose.Y, (0f, 0f), (2.5f, 0f), (2.7f, 0.12f), (2.85f, 0f), (3f, 0.12f), (3.15f, 0f) },
            { "face", Pose.Y, Swings(4f, 2, 0f, 0.03f) },
            { "nose", Pose.Y, Swings(4f, 2, 0f, 0.03f) },
            { "beard", Pose.Rotation, Swings(4f, 3, -5f, 5f) },
            { Both("eye"), Pose.ScaleY, (0f, 0.8f), (3.2f, 0.8f), (3.35f, 0.1f), (3.6f, 0.8f) },
        },
        new(Angry, 0.8f)
        {
            { "body", Pose.Rotation, Swings(0.8f, 1, -3f, 3f) },
            { "paw right", Pose.Y, Swings(0.8f, 2, 0f, 0.2f) },
            { "paw left", Pose.Y, Swings(0.8f, 2, 0.2f, 0f) },
            { "hood", Pose.ScaleX, Swings(0.8f, 2, 1f, 1.06f) },
            { Both("eye"), Pose.Scale, (0f, 1.1f), (0.4f, 1.3f), (0.8f, 1.1f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            // The paws rise and slam down.
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.2f, Ease.OutCubic), (0.72f, -0.2f, Ease.OutCubic), (1.3f, 0f) },
            { Both("paw"), Pose.Y, (0f, 0f), (0.56f, 0.5f, Ease.OutCubic), (0.7f, -0.14f, Ease.InQuad), (1.3f, 0f) },
            { Both("paw"), Pose.Rotation, (0f, 0f), (0.56f, 16f, Ease.OutCubic), (0.7f, 0f, Ease.InQuad) },
            { "hood", Pose.ScaleX, (0f, 1f), (0.58f, 0.94f), (0.72f, 1.12f, Ease.OutBack), (1.3f, 1f) },
            { "beard", Pose.Rotation, (0.66f, 0f), (0.8f, 18f), (1f, -10f), (1.3f, 0f) },
            { 0.7f, FireEvent },
        },
        new(TurnOver, 1.5f, loops: false)
        {
            { "shell", Pose.Rotation, (0f, 0f), (0.15f, -12f), (0.75f, 360f, Ease.InOutSine), (1.5f, 360f) },
            { Both("paw"), Pose.X, (0f, 0f), (0.3f, 0.3f, Ease.OutCubic), (0.8f, 0.3f), (1.1f, 0f) },
            { "hood", Pose.Y, (0f, 0f), (0.3f, 0.24f, Ease.OutCubic), (0.8f, 0f, Ease.OutBack) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", "face", "nose", Both("eye")], flying: [Both("paw"), "beard", "hood"]),
    ];
}
