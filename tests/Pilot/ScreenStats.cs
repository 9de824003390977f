namespace Vantoria.Pilot;

/// <summary>Average number of enemies and hostile bullets on screen during one second of a wave.</summary>
/// <param name="Second">Number of full seconds since the start of the wave.</param>
public readonly record struct Crowd(int Wave, int Second, float Enemies, float Bullets);

/// <summary>The enemy after whose death or escape a battle was won.</summary>
/// <param name="IsOpponent">True if it was a leader, a mini boss or a boss that was shot down.</param>
/// <param name="Seconds">Seconds from its first appearance.</param>
public sealed record LastEnemy(string Species, bool IsOpponent, float Seconds);

/// <summary>Statistics of what is on screen, from the first wave on.</summary>
internal sealed class ScreenStats
{
    /// <summary>Two enemies overlap if their centres are closer than this distance in units.</summary>
    private const float CoveringDistance = 0.5f;

    /// <summary>Seconds for which an enemy must overlap with others before it counts as covered.</summary>
    private const float CoveringSeconds = 1f;

    /// <summary>Maximum number of enemies at which the screen counts as nearly empty ("thin").</summary>
    private const int MaxThinEnemies = 2;

    /// <summary>Seconds for which a new wave is announced. Few enemies are expected then, so this time never counts as nearly empty.</summary>
    private const float AnnouncementSeconds = 2f;

    private readonly List<Collider> found = [];
    private readonly HashSet<EnemyInfo> seen = [];
    private readonly Dictionary<EnemyInfo, float> firstSeen = [];
    private readonly List<(int Wave, float Seconds)> lives = [];
    private readonly Dictionary<EnemyInfo, float> coveredSince = [];
    private readonly HashSet<EnemyInfo> covered = [];
    private readonly Stretches empty = new(), thin = new(), held = new();
    private readonly Dictionary<(int Wave, int Second), List<(int Enemies, int Bullets)>> crowds = [];
    private int looks, wave;
    private float enemies, shots, waveStart;

    /// <summary>Average number of enemies on screen.</summary>
    public float Enemies => enemies / Math.Max(looks, 1);

    public float Shots => shots / Math.Max(looks, 1);

    /// <summary>Number of enemies that overlapped with another one for more than a second.</summary>
    public int Covered => covered.Count;

    /// <summary>Time without an enemy on screen, as a fraction of the battle.</summary>
    public float Empty => empty.Looks / (float)Math.Max(looks, 1);

    /// <summary>Longest time in seconds without an enemy on screen.</summary>
    public float LongestEmpty => empty.Longest;

    /// <summary>Fraction of the battle with at most two enemies on screen, without announcements and fights against bosses or mini bosses.</summary>
    public float NearlyEmpty => thin.Looks / (float)Math.Max(looks, 1);

    /// <summary>Longest uninterrupted time in seconds with at most two enemies on screen.</summary>
    public float LongestNearlyEmpty => thin.Longest;

    public IEnumerable<Crowd> Crowds => crowds.Select(x =>
        new Crowd(x.Key.Wave, x.Key.Second, (float)x.Value.Average(y => y.Enemies), (float)x.Value.Average(y => y.Bullets)));

    /// <summary>Longest time in seconds for which the last enemy of a wave was neither hit nor hit the ship. Bosses are not counted.</summary>
    public float LongestHeld => held.Longest;

    /// <summary>Median time in seconds from an enemy's first appearance until it was shot down.</summary>
    public float EnemyLifetime => Median(lives.Select(x => x.Seconds));

    public LastEnemy? LastEnemy { get; private set; }

    /// <summary>Returns <see cref="EnemyLifetime"/> for a single wave.</summary>
    public float GetEnemyLifetimeIn(int index) => Median(lives.Where(x => x.Wave == index).Select(x => x.Seconds));

    public void OnEnemyDead(EnemyDeadInfo info)
    {
        if (info.enemy.Get<EnemyInfo>() is not { } enemy || !firstSeen.Remove(enemy, out var since)) return;
        var seconds = Time.Now - since;
        if (info.IsKill) lives.Add((wave, seconds));
        var isOpponent = enemy.StatData?.IsLeader == true || enemy.Object.Tag is TagLibrary.Boss or TagLibrary.MiniBoss;
        LastEnemy = new LastEnemy(enemy.Name, info.IsKill && isOpponent, seconds);
    }

    public void OnDamage() => held.Interrupt();

    public void OnWaveStart(int startedWave) => (wave, waveStart) = (startedWave, Time.Now);

    public void Look()
    {
        var screen = ScreenInWorld.Instance;
        seen.Clear();
        screen.OverlapInScreenAll(LayerLibrary.EnemyMask, found);
        foreach (var body in found)
            if (body.Object.GetInParents<EnemyInfo>() is { } enemy && seen.Add(enemy)) firstSeen.TryAdd(enemy, Time.Now);
        // An empty screen is fine while a boss is flying in.
        if (seen.Count == 0 && Scenes.FindAll<EnemyInfo>().Any(x => x.Object.Tag == TagLibrary.Boss))
        {
            empty.Interrupt();
            thin.Interrupt();
            return;
        }
        screen.OverlapInScreenAll(LayerLibrary.EnemyBulletMask, found);
        var second = (wave, (int)(Time.Now - waveStart));
        if (!crowds.TryGetValue(second, out var crowd)) crowds[second] = crowd = [];
        crowd.Add((seen.Count, found.Count));
        (looks, enemies, shots) = (looks + 1, enemies + seen.Count, shots + found.Count);
        LookForCovered();
        empty.Add(seen.Count == 0);
        var hasBoss = seen.Any(x => x.Object.Tag is TagLibrary.Boss or TagLibrary.MiniBoss);
        thin.Add(seen.Count <= MaxThinEnemies && !hasBoss && Time.Now >= waveStart + AnnouncementSeconds);
        held.Add(seen.Count == 1 && !hasBoss && WaveSpawner.ListWaveStartedSpawn.TrueForAll(x => x.HasReleasedAll));
    }

    /// <summary>Returns the median, or 0 without values.</summary>
    public static float Median(IEnumerable<float> values) => values.Order().ToList() is { Count: > 0 } all ? all[all.Count / 2] : 0f;

    private void LookForCovered()
    {
        foreach (var enemy in seen)
        {
            var place = enemy.Transform.Position;
            if (!seen.Any(x => x != enemy && Vector2.Distance(x.Transform.Position, place) < CoveringDistance)) coveredSince.Remove(enemy);
            else if (!coveredSince.TryAdd(enemy, Time.Now) && Time.Now - coveredSince[enemy] > CoveringSeconds) covered.Add(enemy);
        }
    }

    /// <summary>Counts the checks at which a condition held, and measures the longest time for which it held continuously.</summary>
    private sealed class Stretches
    {
        private float since = float.NaN;

        public int Looks { get; private set; }

        /// <summary>Longest time in seconds for which the condition held without a break.</summary>
        public float Longest { get; private set; }

        public void Add(bool holds)
        {
            if (!holds)
            {
                Interrupt();
                return;
            }
            Looks++;
            if (float.IsNaN(since)) since = Time.Now;
            Longest = MathF.Max(Longest, Time.Now - since);
        }

        public void Interrupt() => since = float.NaN;
    }
}
