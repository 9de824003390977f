using System.Collections;
using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>Templates of the enemies that end levels: "chief/guard" is a large guard with signature attacks, and "chief_guard" is its id.</summary>
internal static class LastOpponents
{
    /// <summary>The signature attacks of each species, which alternate.</summary>
    private static readonly Dictionary<string, Salvo[]> Signatures = new()
    {
        ["scout"] = [new(Attack.At(EnemyBullets.Orb, 3, 20f), Times: 2), new(Attack.Ring(8))],
        ["bat"] = [new(Attack.Fan(6, 24f, EnemyBullets.Small), Pause: 0.6f), new(Attack.At(EnemyBullets.Orb), Times: 2, Pause: 0.4f)],
        // Two walls with a corridor between them.
        ["guard"] = [new(Attack.Wall(6), Times: 2, Pause: 0.3f), new(Attack.Ring(10))],
        // Rings of a web.
        ["spider"] = [new(Attack.Ring(8), Times: 2, Pause: 0.3f), new(Attack.At(EnemyBullets.Stopper, 2))],
        ["wasp"] = [new(Attack.At(EnemyBullets.Arrow), Times: 2, Pause: 0.3f), new(Attack.Fan(6, 22f, EnemyBullets.Small), Times: 2)],
        // Columns, like the bars of a cage.
        ["beetle"] = [new(Attack.Comb(5, 1.25f), Times: 3, Pause: 0.16f), new(Attack.Ring(10), Times: 2, Pause: 0.4f, Turn: 18f)],
        ["bomber"] = [new(Attack.Fan(2, 90f, EnemyBullets.Mine), Pause: 0.6f), new(Attack.Fan(7, 20f))],
        ["coil"] = [new(Attack.Fan(2, 70f, EnemyBullets.Sine), Times: 3, Pause: 0.12f), new(Attack.Ring(4), Times: 6, Pause: 0.14f, Turn: 12f)],
        // Two streams that cross below the crab, like its claws.
        ["crab"] = [new(new Attack(EnemyBullets.Orb, (1.3f, 13f), (-1.3f, -13f)), Times: 6, Pause: 0.12f), new(Attack.Ring(10))],
        ["cuckoo"] = [new(Attack.At(EnemyBullets.Saw), Times: 4), new(Attack.Ring(12))],
        ["drill"] = [new(Attack.Ring(2), Times: 14, Pause: 0.08f, Turn: 15f), new(Attack.At(EnemyBullets.Arrow, 3, 30f))],
        ["herald"] = [new(Attack.Fan(4, 28f, EnemyBullets.Ring), Pause: 0.4f), new(Attack.Comb(5, 1.2f), Times: 2, Pause: 0.2f)],
        ["jack"] = [new(Attack.Ring(7, EnemyBullets.FarBoomerang), Pause: 0.4f, Turn: 26f), new(Attack.Ring(3), Times: 8, Pause: 0.12f, Turn: 14f)],
        ["juggler"] =
            [new(Attack.Ring(5, EnemyBullets.Star), Times: 3, Pause: 0.25f, Turn: 24f), new(Attack.At(EnemyBullets.Orb), Times: 5, Pause: 0.2f)],
        ["lancer"] = [new(Attack.At(EnemyBullets.Arrow), Times: 5, Pause: 0.16f), new(Attack.Fan(7, 20f), Times: 2, Pause: 0.3f, Turn: 10f)],
        ["magician"] = [new(Attack.At(EnemyBullets.Light, 4, 40f), Pause: 0.4f), new(Attack.Ring(10, EnemyBullets.Star))],
        ["mirror"] = [new(Attack.Fan(4, 56f, EnemyBullets.Crystal), Pause: 0.5f), new(Attack.Ring(8), Times: 2, Pause: 0.4f, Turn: 22f)],
        ["orbiter"] = [new(Attack.Ring(3), Times: 10, Pause: 0.11f, Turn: 13f), new(Attack.At(EnemyBullets.Stopper, 3, 40f))],
        // A single stream that swings from side to side.
        ["pendulum"] = [new(new Attack(EnemyBullets.Orb, (0f, -55f)), Times: 10, Pause: 0.12f, Turn: 12f), new(Attack.Ring(12))],
        ["puffer"] = [new(Attack.Ring(10), Times: 2, Pause: 0.45f, Turn: 18f), new(Attack.At(EnemyBullets.Big, 3, 30f))],
        ["ram"] = [new(Attack.Fan(2, 24f, EnemyBullets.Big), Times: 3, Pause: 0.2f), new(Attack.Ring(10))],
        // Two rows of bullets, like teeth.
        ["shark"] = [new(Attack.Fan(8, 12f, EnemyBullets.Small), Times: 2, Pause: 0.25f, Turn: 6f), new(Attack.At(EnemyBullets.Arrow, 3, 30f))],
        // Two rows of bullets close like jaws.
        ["snapper"] =
            [new(new Attack(EnemyBullets.Orb, (1.2f, 9f), (-1.2f, -9f), (2f, 16f), (-2f, -16f)), Times: 3, Pause: 0.25f), new(Attack.Ring(10))],
        ["squid"] =
        [
            new(Attack.At(EnemyBullets.Bubble, 2, 60f) with { BulletLifetimeSeconds = 3f }, Pause: 0.4f),
            new(Attack.Ring(10, EnemyBullets.SlowSine)),
        ],
    };

    public static void Install() => Templates.AddFamily($"{EnemyRow.templateFolder}/chief", Find);

    private static Template? Find(string species) =>
        !Signatures.TryGetValue(species, out var salvos) || EnemyTable.GetTemplate(species) is not Template<EnemyInfo> ordinary ? null
        : new Template<EnemyInfo>(() =>
        {
            var enemy = ordinary.Build();
            var stats = enemy.Require<ObjectAttribute>();
            stats.id = $"chief_{species}";
            enemy.Require<Leader>().isLastOpponent = true;
            var combat = enemy.Require<EnemyCombatClassic>();
            var guns = Array.ConvertAll(salvos, x => x.Attack.BuildGun(stats));
            var gun = new SignatureGun { ordinary = combat.gun, salvos = salvos, guns = guns, combat = combat };
            combat.gun = gun;
            return enemy.With(new SceneObject("signature gun") { gun }.With(Array.ConvertAll(guns, x => x.Object)));
        });
}

/// <summary>A bullet pattern that is fired several times in quick succession.</summary>
/// <param name="Pause">Seconds between two shots.</param>
/// <param name="Turn">Degrees by which the pattern is rotated after each shot.</param>
internal sealed record Salvo(Attack Attack, int Times = 1, float Pause = 0.35f, float Turn = 0f);

/// <summary>Gun of a last opponent. It fires a salvo, then the ordinary attack of its species, then the next salvo. The salvos get longer.</summary>
internal sealed class SignatureGun : GunUseBulletData
{
    private const int MaxExtraShots = 2;

    private int shots;

    /// <summary>Gun with the ordinary attack of the species.</summary>
    public required GunUseBulletData ordinary;

    public required Salvo[] salvos;

    /// <summary>Guns for the <see cref="salvos"/>, in the same order.</summary>
    public required GunBulletNormal[] guns;

    public required EnemyCombatClassic combat;

    protected override void ExecuteFire()
    {
        var (turn, isOrdinary) = Math.DivRem(shots++, 2);
        var (round, i) = Math.DivRem(turn, salvos.Length);
        if (isOrdinary == 0)
        {
            RunVolley(Fire(salvos[i], guns[i], salvos[i].Times + Math.Min(round, MaxExtraShots)));
            return;
        }
        ordinary.listBulletData = listBulletData;
        ordinary.FireForce();
        EndFire();
    }

    private IEnumerator Fire(Salvo salvo, GunBulletNormal gun, int times)
    {
        gun.listBulletData = listBulletData;
        if (salvo.Attack.Aims) gun.Transform.Up = Telegraph.AimAtShip(gun.Transform.Position);
        else gun.Transform.LocalRotation = Side.Enemy.Heading;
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
