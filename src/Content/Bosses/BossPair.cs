namespace Vantoria.Content.Bosses;

/// <summary>
/// Holds two bosses who fight as one: they share their way, their music and their place in the wave. Whoever is left when one falls learns of it,
/// and the pair is gone with the second.
/// </summary>
public sealed class BossPair : Component
{
    public required EnemyMovementListPoint Movement { get; init; }

    internal List<BossBody> Bodies { get; } = [];

    // At once: in the same frame the other may be told to lead their attacks.
    protected override void OnWake()
    {
        foreach (var one in Bodies)
            one.Death.onDead.Add(_ => Bodies.Find(x => !x.Death.IsDead)?.FightOnAlone());
    }

    protected override void OnUpdate()
    {
        if (!Bodies.Exists(x => x.Death.IsAlive())) Object.Destroy();
    }
}
