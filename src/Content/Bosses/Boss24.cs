using Boss;
using Vantoria.Content.Bullets;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Mushroom Choir: three singers under one great cap, none of them in tune.</summary>
public static class Boss24
{
    [Template("Boss/Look/boss_24")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_24")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("cap", "boss/boss_24_cap", 3, 0f, 0.4f),
                Part("shell", "boss/boss_24_shell", -2, 0f, 0.1f),
                Part("bass", "boss/boss_24_bass", 1, -1.06f, -1.48f),
                Part("alto", "boss/boss_24_alto", 0, 0.04f, -1.22f),
                Part("soprano", "boss/boss_24_soprano", 1, 1f, -1.44f),
            }
            .AddPair("spore", "boss/boss_24_spore", -1, 1.82f, 0.22f),
    });

    [Template("Enemy/boss_24")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_24", Look, Level: 96)
        {
            Growth = 1.88f, Pace = 0.84f, BreakOffParts = [["spore left", "spore right"], ["cap"]], Radius = 0.8f,
        }, boss =>
    {
        // Muzzles at the three mouths.
        Spot bass = new("bass", 0f, 0.4f), alto = new("alto", 0f, 0.4f), soprano = new("soprano", 0f, 0.5f);
        // The bass and the alto fire in parallel with the other attacks.
        boss.AddParallelAttack(new Boss24_Attack1 { listGun = [boss.Ring(8, bass, 2.4f, EnemyBullets.Big)] },
            first: 3f, rest: 5.8f - 0.8f * boss.ExtraBullets);
        boss.AddParallelAttack(new BossCombat_JustFire { listGun = [boss.Fan(5, alto, 20f, 2.8f, SignatureBullets.Note)] }, first: 4.5f, rest: 3.6f);
        boss.Attack(new Boss24_Attack2 { listGun = [boss.Comb(6, alto, 1.15f, ball: SignatureBullets.Note)] });
        boss.Attack(new Boss24_Attack3 { listGun = [boss.Spiral(1, soprano, 32, 2f, BossBody.Slow, 0.105f, EnemyBullets.Small)] });
        boss.Attack(new Boss24_Attack4 { listGun = [Sing(bass), Sing(alto, BossBody.Slow), Sing(soprano)] });
        boss.Attack(new Boss24_Attack5 { listGun = [boss.Bite(5, alto, ball: SignatureBullets.Note, times: 2)] });
        boss.Attack(new Boss24_Attack6 { listGun = [boss.Mines(6, "cap", 28f, 5.5f)] });

        GunOneForAll Sing(Spot mouth, float speed = BossBody.Middle) => boss.Fan(4, mouth, 17f, speed, SignatureBullets.Note);
    });

    private static List<Clip> Clips =>
    [
        new(Idle, 2.4f)
        {
            { "cap", Pose.Y, Swings(2.4f, 2, 0f, 0.05f) },
            { "cap", Pose.Rotation, Swings(2.4f, 1, -2f, 2f) },
            // Each singer bounces to a different beat.
            { "bass", Pose.ScaleY, Swings(2.4f, 2, 1f, 0.88f) },
            { "alto", Pose.ScaleY, Swings(2.4f, 3, 0.9f, 1.06f) },
            { "soprano", Pose.ScaleY, Swings(2.4f, 5, 1f, 0.9f) },
            { Both("spore"), Pose.Rotation, Swings(2.4f, 2, -10f, 10f) },
        },
        new(Angry, 0.6f)
        {
            { "body", Pose.Y, Swings(0.6f, 2, 0f, 0.06f) },
            { "cap", Pose.Rotation, Swings(0.6f, 1, -4f, 4f) },
            { "bass", Pose.ScaleY, Swings(0.6f, 1, 0.84f, 1.1f) },
            { "alto", Pose.ScaleY, Swings(0.6f, 2, 1.1f, 0.84f) },
            { "soprano", Pose.ScaleY, Swings(0.6f, 3, 0.84f, 1.1f) },
            { Both("spore"), Pose.Rotation, Swings(0.6f, 2, -24f, 24f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            // The singers duck under the cap, then burst into song.
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.2f, Ease.OutCubic), (0.72f, -0.18f, Ease.OutCubic), (1.3f, 0f) },
            { "cap", Pose.ScaleY, (0f, 1f), (0.58f, 0.86f), (0.72f, 1.1f, Ease.OutBack), (1.3f, 1f) },
            { "bass", Pose.ScaleY, (0f, 1f), (0.56f, 0.7f, Ease.OutCubic), (0.72f, 1.2f, Ease.OutBack), (1.3f, 1f) },
            { "alto", Pose.ScaleY, (0f, 1f), (0.56f, 0.7f, Ease.OutCubic), (0.76f, 1.2f, Ease.OutBack), (1.3f, 1f) },
            { "soprano", Pose.ScaleY, (0f, 1f), (0.56f, 0.7f, Ease.OutCubic), (0.8f, 1.2f, Ease.OutBack), (1.3f, 1f) },
            { Both("spore"), Pose.Rotation, (0f, 0f), (0.58f, -20f), (0.74f, 40f, Ease.OutBack), (1.3f, 0f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", Both("spore")], flying: ["bass", "soprano", "alto", "cap"]),
    ];
}
