namespace Vantoria.Content.Effects;

/// <summary>Reacts to hits with a flash, a small push and a sound.</summary>
public sealed class HitReaction : Component
{
    private float offset;

    public required ObjectDamageable damageable;
    public required HitFlash flash;

    /// <summary>Transform that each hit pushes back. It must not contain the collider.</summary>
    public required Transform body;

    /// <summary>Maximum distance in units by which hits push the body back.</summary>
    public float maxOffset = 0.09f;

    protected override void OnWake() => damageable.Events.OnTakeDamage.Add(React);

    protected override void OnEnabled()
    {
        // A pooled object may still be offset by a hit from its previous use.
        offset = 0f;
        body.LocalPosition = Vector2.Zero;
    }

    protected override void OnUpdate()
    {
        if (offset == 0f) return;
        offset = offset < 0.002f ? 0f : offset * MathF.Exp(-14f * Time.Delta);
        body.LocalPosition = new Vector2(0f, offset);
    }

    private void React(DamageResult result)
    {
        var shielded = result.resultType == DamageResultType.Invulnerable || result.resultType == DamageResultType.Damaged && result.HpLost <= 0f;
        (shielded ? BattleSounds.ShieldHit : BattleSounds.Hit).PlayIfNotInFrame(Transform.Position);
        if (shielded || result.resultType == DamageResultType.DeadBefore) return;
        flash.Flash();
        offset = MathF.Min(maxOffset, offset + maxOffset * 0.5f);
    }
}
