using Boss;

namespace Vantoria.Pilot;

/// <summary>
/// Sees how long the last boss stands from the first hit on, and so what the ship deals him in a second. His hit points follow from that. It also
/// sees which of his attacks he came to.
/// </summary>
internal sealed class BossWatch
{
    /// <summary>Nobody is left in peace for so long: whoever is hit then is another one.</summary>
    private const float Peace = 10f;

    /// <summary>By class, since the two bodies of a pair share their attacks.</summary>
    private readonly HashSet<Type> attacks = [], shown = [];

    private float begin = float.NaN, end, damage;

    /// <summary>0 when there was none.</summary>
    public float Seconds => float.IsNaN(begin) ? 0f : end - begin;

    public float DamageASecond => Seconds > 0f ? damage / Seconds : 0f;

    /// <summary>The part of his attacks that he has begun.</summary>
    public float Shown => attacks.Count == 0 ? 0f : shown.Count / (float)attacks.Count;

    public void Look()
    {
        foreach (var attack in Scenes.FindAll<BossCombat>())
        {
            attacks.Add(attack.GetType());
            if (attack.IsRunning) shown.Add(attack.GetType());
        }
    }

    public void Hear(in DamageResult result)
    {
        if (result.HpLost <= 0f || result.objectTakeDamage?.Tag != TagLibrary.Boss) return;
        if (float.IsNaN(begin) || Time.Now - end > Peace) (begin, damage) = (Time.Now, 0f);
        (end, damage) = (Time.Now, damage + result.HpLost);
    }
}
