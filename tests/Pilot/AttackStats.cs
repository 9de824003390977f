namespace Vantoria.Pilot;

/// <summary>Number of a species' enemies that can leap, dart, dive or charge at the ship, and how many of them did.</summary>
public sealed record SpeciesAttacks(string Species, int Enemies, int Attackers);

/// <summary>Counts the common enemies that leap, dart, dive or charge. Most are shot down before they attack.</summary>
internal sealed class AttackStats
{
    /// <summary>Jumps and dives with exactly these delays were added by the build. They are not counted, because the species has no attack.</summary>
    /// <remarks>RestSeconds and DiveAgain in Growth.cs should have the same values.</remarks>
    private const float AddedJumpDelay = 14f, AddedDiveDelay = 5.5f;

    private readonly Dictionary<EnemyMovementClassic, string> species = [];
    private readonly Dictionary<EnemyMovementClassic, float> attackTimes = [];
    private readonly HashSet<EnemyMovementClassic> attackers = [];

    public SpeciesAttacks[] Species =>
        [.. species.GroupBy(x => x.Value, x => x.Key).Select(x => new SpeciesAttacks(x.Key, x.Count(), x.Count(attackers.Contains)))];

    public void Look()
    {
        foreach (var movement in Scenes.FindAll<EnemyMovementClassic>())
        {
            if (movement.moveData is not { } data || !CanAttack(data) || species.ContainsKey(movement)) continue;
            species[movement] = movement.Object.GetInParents<EnemyInfo>()!.Id;
            movement.onWindUp += () => attackTimes.TryAdd(movement, Time.Now + movement.windUp);
        }
        foreach (var (movement, time) in attackTimes)
        {
            // An enemy that is shot down while it winds up does not attack.
            if (movement.IsAlive() && Time.Now < time) continue;
            attackTimes.Remove(movement);
            if (movement.IsAlive()) attackers.Add(movement);
        }
    }

    private static bool CanAttack(EnemyMoveDataClassic data) => !data.loopPath
        && (data.jumpToChar && data.delayJump != AddedJumpDelay || data.isMoveAround && data.delayNextMoveAround != AddedDiveDelay
            || data.isSquidMove || data.moveToChar || data.hitToFly);
}
