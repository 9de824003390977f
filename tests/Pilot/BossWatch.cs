namespace Vantoria.Pilot;

/// <summary>
/// Sees how long the last boss stands from the first hit on, and so what the ship deals him in a second. His hit points follow from that. It also
/// sees which of his attacks he came to.
/// </summary>
internal sealed class BossWatch
{
    /// <summary>Nobody is left in peace for so long: whoever is hit then is another one.</summary>
    private const float Peace = 10f;

    private readonly HashSet<EnemyCombat> shown = [];
    private int attacks;
    private float begin = float.NaN, end, damage;

    /// <summary>0 when there was none.</summary>
    public float Seconds => float.IsNaN(begin) ? 0f : end - begin;

    public float DamageASecond => Seconds > 0f ? damage / Seconds : 0f;

    /// <summary>The part of his attacks that he has begun.</summary>
    public float Shown => attacks == 0 ? 0f : shown.Count / (float)attacks;

    public void Look()
    {
        if (Scenes.FindAll<EnemyCombatDispatcher>().FirstOrDefault(x => x.IsRunning) is not { } boss) return;
        attacks = boss.listCombat.Count;
        shown.RemoveWhere(x => !boss.listCombat.Exists(turn => turn.combat == x));
        foreach (var turn in boss.listCombat)
            if (turn.combat is { IsRunning: true } attack) shown.Add(attack);
    }

    public void Hear(in DamageResult result)
    {
        if (result.HpLost <= 0f || result.objectTakeDamage?.Tag != TagLibrary.Boss) return;
        if (float.IsNaN(begin) || Time.Now - end > Peace) (begin, damage) = (Time.Now, 0f);
        (end, damage) = (Time.Now, damage + result.HpLost);
    }
}
