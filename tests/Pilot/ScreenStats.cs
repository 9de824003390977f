namespace Vantoria.Pilot;

/// <summary>Statistics of what is on screen, from the first wave on.</summary>
internal sealed class ScreenStats
{
    /// <summary>Two enemies overlap if their centres are closer than this distance in units.</summary>
    private const float CoveringDistance = 0.5f;

    /// <summary>Seconds for which an enemy must overlap with others before it is counted.</summary>
    private const float CoveringSeconds = 1f;

    private readonly List<Collider> found = [];
    private readonly HashSet<EnemyInfo> seen = [];
    private readonly Dictionary<EnemyInfo, float> firstSeen = [];
    private readonly List<float> lives = [];
    private readonly Dictionary<EnemyInfo, float> coveredSince = [];
    private readonly HashSet<EnemyInfo> covered = [];
    private int looks, emptyLooks;
    private float enemies, shots, emptySince = float.NaN;

    /// <summary>Average number of enemies on screen.</summary>
    public float Enemies => enemies / Math.Max(looks, 1);

    public float Shots => shots / Math.Max(looks, 1);

    /// <summary>Number of enemies that overlapped with another one for more than a second.</summary>
    public int Covered => covered.Count;

    /// <summary>Time without an enemy on screen, as a fraction of the battle.</summary>
    public float Empty => emptyLooks / (float)Math.Max(looks, 1);

    /// <summary>Longest time in seconds without an enemy on screen.</summary>
    public float LongestEmpty { get; private set; }

    /// <summary>Median time in seconds from an enemy's first appearance until it was shot down.</summary>
    public float EnemyLifetime => lives.Count == 0 ? 0f : lives.Order().ElementAt(lives.Count / 2);

    public void OnEnemyDead(EnemyDeadInfo info)
    {
        if (info.IsKill && info.enemy.Get<EnemyInfo>() is { } enemy && firstSeen.Remove(enemy, out var since)) lives.Add(Time.Now - since);
    }

    public void Look()
    {
        var screen = ScreenInWorld.Instance;
        seen.Clear();
        screen.OverlapInScreenAll(LayerLibrary.EnemyMask, found);
        foreach (var body in found)
            if (body.Object.GetInParents<EnemyInfo>() is { } enemy && seen.Add(enemy)) firstSeen.TryAdd(enemy, Time.Now);
        // The screen may be empty while a boss is flying in.
        if (seen.Count == 0 && Scenes.FindAll<EnemyInfo>().Any(x => x.Object.Tag == TagLibrary.Boss))
        {
            emptySince = float.NaN;
            return;
        }
        screen.OverlapInScreenAll(LayerLibrary.EnemyBulletMask, found);
        (looks, enemies, shots) = (looks + 1, enemies + seen.Count, shots + found.Count);
        LookForCovered();
        if (seen.Count > 0)
        {
            emptySince = float.NaN;
            return;
        }
        emptyLooks++;
        if (float.IsNaN(emptySince)) emptySince = Time.Now;
        LongestEmpty = MathF.Max(LongestEmpty, Time.Now - emptySince);
    }

    private void LookForCovered()
    {
        foreach (var enemy in seen)
        {
            var place = enemy.Transform.Position;
            if (!seen.Any(x => x != enemy && Vector2.Distance(x.Transform.Position, place) < CoveringDistance)) coveredSince.Remove(enemy);
            else if (!coveredSince.TryAdd(enemy, Time.Now) && Time.Now - coveredSince[enemy] > CoveringSeconds) covered.Add(enemy);
        }
    }
}
