namespace Vantoria.Content.Bosses;

/// <summary>Two bosses that fight as one. The pair is destroyed when both are dead.</summary>
public sealed class BossPair : Component
{
    public required EnemyMovementListPoint Movement { get; init; }

    internal List<BossBody> Bodies { get; } = [];

    protected override void OnWake()
    {
        // Notify the surviving boss immediately. Otherwise, it could start another two-boss attack in this frame.
        foreach (var body in Bodies)
            body.Death.onDead.Add(_ => Bodies.Find(x => !x.Death.IsDead)?.FightAlone());
    }

    protected override void OnUpdate()
    {
        if (!Bodies.Exists(x => x.Death.IsAlive())) Object.Destroy();
    }
}
