namespace Vantoria.Content.Effects;

/// <summary>How something answers to a hit: it lights up, shudders, and is heard.</summary>
public sealed class HitReaction : Component
{
    private float shove;

    public required ObjectDamageable damageable;
    public required HitFlash flash;

    /// <summary>Shoved back a little by every hit; an object of its own below the collider, so that nothing is missed for it.</summary>
    public required Transform body;

    /// <summary>Units that it gives way at most.</summary>
    public float give = 0.09f;

    protected override void OnWake() => damageable.Events.OnTakeDamage.Add(React);

    protected override void OnEnabled()
    {
        // The hit that ended it may have left it out of place.
        shove = 0f;
        body.LocalPosition = Vector2.Zero;
    }

    protected override void OnUpdate()
    {
        if (shove == 0f) return;
        shove = shove < 0.002f ? 0f : shove * MathF.Exp(-14f * Time.Delta);
        body.LocalPosition = new Vector2(0f, shove);
    }

    private void React(DamageResult result)
    {
        var shielded = result.resultType == DamageResultType.Invulnerable || result.resultType == DamageResultType.Damaged && result.HpLost <= 0f;
        (shielded ? BattleSounds.ShieldHit : BattleSounds.Hit).PlayIfNotInFrame(Transform.Position);
        if (shielded || result.resultType == DamageResultType.DeadBefore) return;
        flash.Flash();
        shove = MathF.Min(give, shove + give * 0.5f);
    }
}
