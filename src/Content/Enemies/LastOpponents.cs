using System.Collections;
using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>Templates of the enemies that end levels: "chief/guard" is a large guard with a signature attack, and "chief_guard" is its id.</summary>
internal static class LastOpponents
{
    /// <summary>The signature attack of each species.</summary>
    private static readonly Dictionary<string, Salvo> Signatures = new()
    {
        ["scout"] = new(Attack.At(EnemyBullets.Orb, 3, 20f), Times: 2, Pause: 0.35f),
        ["bat"] = new(Attack.Fan(6, 14f, EnemyBullets.Small), Times: 2, Pause: 0.5f, Turn: 7f),
        // Two walls with a corridor between them.
        ["guard"] = new(Attack.Wall(6), Times: 2, Pause: 0.3f),
        // Rings of a web.
        ["spider"] = new(Attack.Ring(12), Times: 3, Pause: 0.3f),
        // Columns, like the bars of a cage.
        ["beetle"] = new(Attack.Comb(5, 1.25f), Times: 3, Pause: 0.16f),
        ["bomber"] = new(Attack.Fan(3, 50f, EnemyBullets.Mine), Pause: 0.5f),
        ["coil"] = new(Attack.Fan(2, 70f, EnemyBullets.Sine), Times: 3),
        // Two streams that cross below the crab, like its claws.
        ["crab"] = new(new Attack(EnemyBullets.Orb, (1.3f, 13f), (-1.3f, -13f)), Times: 6),
        ["cuckoo"] = new(Attack.At(EnemyBullets.Saw), Times: 4, Pause: 0.35f),
        ["drill"] = new(Attack.Ring(2), Times: 14, Pause: 0.08f, Turn: 15f),
        ["herald"] = new(Attack.Fan(4, 28f, EnemyBullets.Ring), Pause: 0.4f),
        ["jack"] = new(Attack.Ring(9, EnemyBullets.FarBoomerang), Pause: 0.4f, Turn: 20f),
        ["juggler"] = new(Attack.Ring(5, EnemyBullets.Star), Times: 3, Pause: 0.25f, Turn: 24f),
        ["lancer"] = new(Attack.At(EnemyBullets.Arrow), Times: 5, Pause: 0.16f),
        ["magician"] = new(Attack.At(EnemyBullets.Light, 4, 40f), Pause: 0.4f),
        ["mirror"] = new(Attack.Fan(4, 56f, EnemyBullets.Crystal), Pause: 0.5f),
        ["orbiter"] = new(Attack.Ring(3), Times: 10, Pause: 0.11f, Turn: 13f),
        // A single stream that swings from side to side.
        ["pendulum"] = new(new Attack(EnemyBullets.Orb, (0f, -55f)), Times: 10, Pause: 0.12f, Turn: 12f),
        ["puffer"] = new(Attack.Ring(10), Times: 2, Pause: 0.45f, Turn: 18f),
        ["ram"] = new(Attack.Fan(2, 24f, EnemyBullets.Big), Times: 3, Pause: 0.2f),
        // Two rows of bullets, like teeth.
        ["shark"] = new(Attack.Fan(8, 12f, EnemyBullets.Small), Times: 2, Pause: 0.25f, Turn: 6f),
        ["squid"] = new(Attack.At(EnemyBullets.Bubble, 2, 60f) with { BulletLifetimeSeconds = 3f }, Pause: 0.4f),
    };

    public static void Install() => Templates.AddFamily($"{EnemyRow.templateFolder}/chief", Find);

    private static Template? Find(string species) =>
        !Signatures.TryGetValue(species, out var signature) || EnemyTable.GetTemplate(species) is not Template<EnemyInfo> ordinary ? null
        : new Template<EnemyInfo>(() =>
        {
            var enemy = ordinary.Build();
            var stats = enemy.Require<ObjectAttribute>();
            stats.id = $"chief_{species}";
            enemy.Require<Leader>().isLastOpponent = true;
            var gun = signature.Attack.BuildGun(stats);
            gun.Object.Add(new SignatureAttack { salvo = signature, gun = gun, combat = enemy.Require<EnemyCombatClassic>() });
            return enemy.With(gun.Object);
        });
}

/// <summary>A bullet pattern that is fired several times in quick succession.</summary>
/// <param name="Pause">Seconds between two shots.</param>
/// <param name="Turn">Degrees by which the pattern is rotated after each shot.</param>
internal sealed record Salvo(Attack Attack, int Times = 1, float Pause = 0.12f, float Turn = 0f);

/// <summary>Replaces every other shot of an enemy with a <see cref="Salvo"/>, beginning with the first. The salvos get longer.</summary>
internal sealed class SignatureAttack : Component
{
    private const int MaxExtraShots = 2;

    private int shots;
    private float heading;

    public required Salvo salvo;
    public required GunBulletNormal gun;
    public required EnemyCombatClassic combat;

    protected override void OnWake()
    {
        heading = gun.Transform.LocalRotation;
        ((PatternGun)combat.gun).replaceShot = () =>
        {
            if (shots % 2 == 0) StartRoutine(FireSalvo(salvo.Times + Math.Min(shots / 2, MaxExtraShots)));
            return shots++ % 2 == 0;
        };
    }

    private IEnumerator FireSalvo(int times)
    {
        gun.listBulletData = combat.gun.listBulletData;
        if (salvo.Attack.Aims) gun.Transform.Up = Telegraph.AimAtShip(gun.Transform.Position);
        else gun.Transform.LocalRotation = heading;
        for (var i = 0; i < times; i++)
        {
            // A frozen enemy continues the salvo when it thaws.
            while (!combat.IsRunning) yield return null;
            gun.FireForce();
            gun.Transform.LocalRotation += salvo.Turn;
            yield return new WaitSeconds(salvo.Pause);
        }
    }
}
