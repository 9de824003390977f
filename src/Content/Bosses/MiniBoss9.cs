using Vantoria.Content.Effects;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Sir Shell: a tortoise who carries a castle. While the drawbridge is up, he is invulnerable.</summary>
public static class MiniBoss9
{
    [Template("Boss/Look/mini_9")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("mini_9")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/mini_9_shell", 0),
                Part("bridge", "boss/mini_9_bridge", 2, 0f, -0.4f),
                Part("head", "boss/mini_9_head", 3, 0f, -0.36f),
            }
            .AddPair("foot", "boss/mini_9_foot", -1, 0.78f, -0.36f)
            .AddPair("eye", "boss/mini_9_eye", 4, 0.16f, -0.68f),
    });

    [Template("Enemy/mini_9")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("mini_9", Look, Level: 118, Seconds: 10f) { Radius = 0.95f, Scale = 1.08f }, boss =>
    {
        var shield = ShipBubble.Build(Glow.Amber, Color.Hex("#ffd27a"), scale: 1.4f);
        shield.Object.Active = false;
        boss.Transform.Object.Add(shield.Object);
        boss.UseScript(new MiniBoss9_Combat
        {
            homingGun = boss.Seeker((0f, -0.9f)), numberBullet = 5, fireRate = 5f, restTimeFire = 3f,
            onBurst = _ => boss.Strike(),
            objectDamageable = boss.Transform.Object.Require<ObjectDamageable>(), shieldEffect = shield,
            // Short and early shields, because the fight is short.
            shieldDuration = 1.5f, restTimeShield = 2.5f,
        });
    });

    private static List<Clip> Clips =>
    [
        new(Idle, 3.2f)
        {
            { "body", Pose.Y, Swings(3.2f, 2, 0f, 0.06f) },
            { "head", Pose.Y, Swings(3.2f, 1, 0.08f, -0.06f) },
            { Both("eye"), Pose.Y, Swings(3.2f, 1, 0.08f, -0.06f) },
            { "foot right", Pose.Rotation, Swings(3.2f, 2, -10f, 12f) },
            { "foot left", Pose.Rotation, Swings(3.2f, 2, -12f, 10f) },
            { Both("eye"), Pose.ScaleY, (2.4f, 1f), (2.5f, 0.1f), (2.7f, 1f) },
        },
        new(Angry, 0.6f)
        {
            { "body", Pose.Rotation, Swings(0.6f, 1, -4f, 4f) },
            { "bridge", Pose.ScaleY, Swings(0.6f, 2, 1f, 0.8f) },
            { Both("foot"), Pose.Rotation, Swings(0.6f, 2, -16f, 16f) },
            { Both("eye"), Pose.Scale, (0f, 1.15f), (0.3f, 1.3f), (0.6f, 1.15f) },
        },
        new(Attack, 1f, loops: false)
        {
            { "head", Pose.Y, (0f, 0f), (0.1f, -0.2f, Ease.OutBack), (0.7f, -0.2f), (1f, 0f) },
            { Both("eye"), Pose.Y, (0f, 0f), (0.1f, -0.2f, Ease.OutBack), (0.7f, -0.2f), (1f, 0f) },
            { 0.1f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", Both("eye")], flying: [Both("foot"), "head", "bridge"], MiniBreaksAt),
    ];
}
