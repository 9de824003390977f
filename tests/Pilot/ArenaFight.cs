using Vantoria.Content.Ships;
using Vantoria.Economy;

namespace Vantoria.Pilot;

/// <summary>How one fight went.</summary>
/// <param name="Hits">The attacks that hit the ship, one after another.</param>
internal sealed record FightResult(bool Won, float Seconds, int MostShots, IReadOnlyList<string> Hits);

/// <summary>A boss against the ship that a typical player has when he first comes to him. The ship cannot die: its hits are counted.</summary>
internal static class ArenaFight
{
    private const float Longest = 240f, Blinking = 2f;

    /// <summary>The part of its gun levels that a ship has found by the time a boss comes.</summary>
    private const float FoundBulletLevels = 0.6f;

    public static FightResult Run(string bossId, int level, DifficultType difficult, float skill, int seed)
    {
        using var host = new Host(seed);
        Start.Install();
        Scenes.Load("arena", new SceneTemplate(() => BattleWorld.Build()));
        host.Frame();
        GlobalVariable.Battle.difficult = difficult;
        var ship = BringShip(TypicalPlayer.At(level, difficult).Ship);
        var boss = BringBoss(bossId);

        var (hits, attack, lastHit) = (new List<string>(), "", ObjectEngine.Never);
        foreach (var one in boss.GetAllInChildren<EnemyCombat>().Skip(1))
            one.onCombatStart.Add(() => attack = one.GetType().Name.Split("Attack")[^1]);
        ship.Need<ObjectDamageable>().Events.OnTakeDamage.Add(_ =>
        {
            if (Time.Now - lastHit < Blinking) return;
            lastHit = Time.Now;
            hits.Add(attack);
        });
        var pilot = new Autopilot(ship, skill, seed);
        var begin = Time.Now;
        while (boss.IsAlive() && Time.Now - begin < Longest)
        {
            host.Frame();
            pilot.Fly(boss.Transform.Position.X);
        }
        return new FightResult(!boss.IsAlive(), Time.Now - begin, pilot.MostShots, hits);
    }

    private static SceneObject BringShip(OwnedShip owned)
    {
        var ship = PlayerShip.Template.Create(new Vector2(0f, -4.4f)).Object;
        ship.Need<ObjectDamageable>().invulnerable = true;
        var stats = ship.Need<ObjectAttribute>().ListAttribute;
        stats.SetBaseValueRootForce(AttributeId.PowerLevel, owned.Power);
        stats.SetBaseValueRootForce(AttributeId.BulletLevel, owned.BulletLevel);
        stats.SetFillValue(AttributeId.BulletLevel, MathF.Ceiling(owned.BulletLevel * FoundBulletLevels));
        stats.SetBaseValueRootForce(AttributeId.EvolutionLevel, owned.Evolution);
        ship.Need<ShipManager>().SwitchToShip(owned.Id, startCombat: true);
        return ship;
    }

    private static SceneObject BringBoss(string id)
    {
        var boss = Templates.Need($"Enemy/{id}").CreateObject(new Vector2(0f, 9f));
        var info = boss.Need<EnemyInfo>();
        if (info.StatData is { } stats) info.SetStatData(stats);
        boss.Need<EnemyDead>().ResetDead();
        boss.Need<EnemyMovement>().StartMove(useDelayStart: false);
        boss.GetInChildren<EnemyCombat>()!.StartCombat(useDelayStart: true);
        return boss;
    }
}
