namespace Vantoria.Pilot;

/// <summary>Statistics of a battle's final boss, such as its survival time and its attacks.</summary>
internal sealed class BossStats
{
    /// <summary>Seconds without a hit after which the next hit is attributed to another boss.</summary>
    private const float SecondsBetweenBosses = 10f;

    /// <summary>Types of all attacks of the boss.</summary>
    private readonly HashSet<Type> attacks = [];

    /// <summary>Types of the attacks that the boss has started so far.</summary>
    private readonly HashSet<Type> started = [];

    private float firstHitTime = float.NaN, lastHitTime, damage;

    /// <summary>Seconds from the first hit on the boss to the last. 0 if no boss was hit.</summary>
    public float Seconds => float.IsNaN(firstHitTime) ? 0f : lastHitTime - firstHitTime;

    public float DamagePerSecond => Seconds > 0f ? damage / Seconds : 0f;

    /// <summary>Fraction of the boss's attacks that have been started.</summary>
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
        if (result.HpLost <= 0f || result.objectTakeDamage?.Tag != TagLibrary.Boss) return;
        if (float.IsNaN(firstHitTime) || Time.Now - lastHitTime > SecondsBetweenBosses)
        {
            (firstHitTime, damage) = (Time.Now, 0f);
            attacks.Clear();
            started.Clear();
        }
        (lastHitTime, damage) = (Time.Now, damage + result.HpLost);
    }
}
