using Boss;
using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Storm Hen: a hen made of clouds. Her eggs hatch into bullets.</summary>
public static class Boss21
{
    [Template("Boss/Look/boss_21")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_21")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/boss_21_shell", 0),
                Part("crest", "boss/boss_21_crest", -1, 0f, 0.66f),
            }
            .AddPair("tail1", "boss/boss_21_tail1", -6, 0.2f, -0.1f)
            .AddPair("tail2", "boss/boss_21_tail2", -5, 0.2f, -0.1f)
            .AddPair("tail3", "boss/boss_21_tail3", -4, 0.2f, -0.1f)
            .AddPair("wing", "boss/boss_21_wing", 2, 0.9f, -0.24f)
            .AddPair("foot", "boss/boss_21_foot", -1, 0.36f, -1.16f)
            .AddPair("eye", "boss/boss_21_eye", 3, 0.46f, 0.38f),
    });

    [Template("Enemy/boss_21")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_21", Look, Level: 84)
        {
            Pace = 1.1f,
            RingBullet = SignatureBullets.Egg, Growth = 1.92f, BreakOffParts = [["tail1 left", "tail2 right"], ["tail3 left", "crest"]],
        }, boss =>
    {
        Spot left = new("wing left", -0.4f, 0f), right = new("wing right", 0.4f, 0f);
        AddNest(boss, new Boss21_Attack1 { objectAttribute = boss.Stats, bulletTemplate = EnemyBullets.Orb });
        boss.Attack(new Boss21_Attack2 { listGun = [boss.Curls(9, "shell", 16f).Times(2)] });
        // The spirals of the two wings rotate in opposite directions and leave an opening between them.
        var arms = 3 - boss.ExtraBullets;
        boss.Attack(new Boss21_Attack3 { listGun = [boss.Spiral(arms, left, turns: -0.8f), boss.Spiral(arms, right)] });
        boss.Attack(new Boss21_Attack4 { listGun = [boss.Rings(14, 3, "shell")] });
        boss.Attack(new Boss21_Attack5
        {
            listGun = [boss.Bite(5 - boss.ExtraBullets, "shell")], loopCount = 3, restTimeBetweenGuns = 0.2f, restTimeBetweenLoop = 0.1f,
        });
        boss.Attack(new Boss21_Attack6 { listGun = [boss.Rain(2, left), boss.Rain(2, right)], restTimeBetweenGuns = 1f, restTimeBetweenLoop = 0f });
    });

    /// <summary>Adds an attack in which eggs roll to a glowing nest and hatch.</summary>
    internal static void AddNest(BossBody boss, Boss21_Attack1 attack, string clip = Attack)
    {
        (attack.numberBullet, attack.numberWave, attack.bulletSpeed) = (12 + 3 * boss.ExtraBullets, 1 + boss.ExtraBullets, 2.4f);
        (attack.restTimeBetweenWave, attack.moveToPreparePosDuration, attack.waitAtPreparePosDuration) = (1f, 2.4f, 3f);
        attack.shotSFX = BattleSounds.EnemyShot;
        var nest = BossEffects.BuildNestMarker(attack.waitAtPreparePosDuration + attack.numberWave * attack.restTimeBetweenWave);
        nest.Active = false;
        attack.onCombatStart.Add(() =>
        {
            nest.Transform.Position = Boss21_Attack1.PreparePos;
            nest.Active = true;
        });
        attack.onCombatEnd.Add(_ => nest.Active = false);
        boss.Attack(attack, clip).Object.Add(nest);
        // This attack ignores its start delay, so the boss strikes at once.
        attack.combatData!.delayStart = 0f;
    }

    private static List<Clip> Clips =>
    [
        new(Idle, 3.2f)
        {
            { "body", Pose.Y, Swings(3.2f, 2, 0f, 0.07f) },
            { "shell", Pose.ScaleX, Swings(3.2f, 2, 1f, 1.03f) },
            // The hen preens one wing, then the other.
            { "wing right", Pose.Rotation, (0f, 0f), (0.4f, 14f), (0.6f, 8f), (0.8f, 14f), (1.2f, 0f), (3.2f, 0f) },
            { "wing left", Pose.Rotation, (0f, 0f), (1.8f, 0f), (2.2f, -14f), (2.4f, -8f), (2.6f, -14f), (3f, 0f) },
            { Both("tail1"), Pose.Rotation, Swings(3.2f, 1, 0f, 5f) },
            { Both("tail2"), Pose.Rotation, Swings(3.2f, 1, 0f, 4f) },
            { Both("tail3"), Pose.Rotation, Swings(3.2f, 1, 0f, 3f) },
            { "crest", Pose.ScaleY, Swings(3.2f, 4, 1f, 1.08f) },
            { Both("eye"), Pose.ScaleY, (1.4f, 1f), (1.48f, 0.1f), (1.6f, 1f) },
        },
        new(Angry, 0.6f)
        {
            { "body", Pose.Y, Swings(0.6f, 2, 0f, 0.08f) },
            { Both("wing"), Pose.Rotation, Swings(0.6f, 3, 30f, 4f) },
            { Both("tail1"), Pose.Rotation, Swings(0.6f, 1, 8f, 14f) },
            { Both("tail2"), Pose.Rotation, Swings(0.6f, 1, 6f, 11f) },
            { Both("foot"), Pose.Rotation, Swings(0.6f, 2, -14f, 14f) },
            { "crest", Pose.ScaleY, Swings(0.6f, 3, 1.1f, 1.3f) },
            { Both("eye"), Pose.Scale, (0f, 1.1f), (0.3f, 1.22f), (0.6f, 1.1f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            // The hen spreads her wings and tail, then flaps.
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.28f, Ease.OutCubic), (0.72f, -0.26f, Ease.OutCubic), (1.3f, 0f) },
            { "shell", Pose.Scale, (0f, 1f), (0.58f, 1.08f), (0.72f, 0.95f), (1.3f, 1f) },
            { Both("wing"), Pose.Rotation, (0f, 0f), (0.58f, 46f, Ease.OutCubic), (0.72f, -24f, Ease.OutBack), (1.3f, 0f) },
            { Both("tail1"), Pose.Rotation, (0f, 0f), (0.58f, -12f, Ease.OutCubic), (1.3f, 0f) },
            { Both("tail2"), Pose.Rotation, (0f, 0f), (0.58f, -8f, Ease.OutCubic), (1.3f, 0f) },
            { Both("foot"), Pose.ScaleY, (0f, 1f), (0.58f, 1.3f), (0.72f, 0.8f), (1.3f, 1f) },
            { "crest", Pose.ScaleY, (0f, 1f), (0.58f, 1.5f, Ease.OutCubic), (0.72f, 0.9f), (1.3f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", Both("eye"), "crest"], flying: [Both("wing"), Both("tail1"), Both("tail2"), Both("tail3"), Both("foot")]),
    ];
}
