namespace Vantoria.Pilot;

/// <summary>A fight against a boss or mini boss.</summary>
internal sealed class BossFight(string id, bool isMini)
{
    private readonly float firstHitTime = Time.Now;
    private float damage;

    public string Id => id;

    public bool IsMini => isMini;

    public float LastHitTime { get; private set; } = Time.Now;

    /// <summary>Seconds from the first hit on the boss to the last.</summary>
    public float Seconds => LastHitTime - firstHitTime;

    public float DamagePerSecond => Seconds > 0f ? damage / Seconds : 0f;

    public void AddHit(float hpLost) => (LastHitTime, damage) = (Time.Now, damage + hpLost);
}

/// <summary>Statistics of a battle's bosses, such as their survival time and their attacks.</summary>
internal sealed class BossStats
{
    /// <summary>Seconds without a hit after which the next hit is attributed to another boss with the same id.</summary>
    private const float SecondsBetweenBosses = 10f;

    private readonly List<BossFight> fights = [];

    /// <summary>Types of all attacks of the latest boss.</summary>
    private readonly HashSet<Type> attacks = [];

    /// <summary>Types of the attacks that the latest boss has started so far.</summary>
    private readonly HashSet<Type> started = [];

    /// <summary>The fight against the battle's final boss. Null if no boss was hit.</summary>
    public BossFight? Final => fights.FindLast(x => !x.IsMini);

    /// <summary>The last fight against another boss, or else against a mini boss. Null if there was none.</summary>
    public BossFight? Earlier => fights.FindLast(x => !x.IsMini && x != Final) ?? fights.FindLast(x => x.IsMini);

    /// <summary>Fraction of the final boss's attacks that have been started.</summary>
    public float StartedAttacks => attacks.Count == 0 ? 0f : started.Count / (float)attacks.Count;

    public void Look()
    {
        foreach (var attack in Scenes.FindAll<BossCombat>())
        {
            attacks.Add(attack.GetType());
            if (attack.IsRunning) started.Add(attack.GetType());
        }
    }

    public void OnDamage(in DamageResult result)
    {
        if (result.HpLost <= 0f || result.objectTakeDamage?.Tag is not (TagLibrary.Boss or TagLibrary.MiniBoss)) return;
        var id = result.objectTakeDamage.GetInParents<EnemyInfo>()!.Id;
        var fight = fights.Find(x => x.Id == id && Time.Now - x.LastHitTime <= SecondsBetweenBosses);
        if (fight is null)
        {
            fights.Add(fight = new BossFight(id, result.objectTakeDamage.Tag == TagLibrary.MiniBoss));
            attacks.Clear();
            started.Clear();
        }
        fight.AddHit(result.HpLost);
    }
}
