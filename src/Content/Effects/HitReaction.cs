namespace Vantoria.Content.Effects;

/// <summary>How something answers to a hit: it lights up, shudders, and is heard.</summary>
public sealed class HitReaction : Component
{
    // A hundred hits a second are a rattle, not a roar.
    private const float SoundGap = 0.055f;
    private static readonly SoundData HitSound = new("Battle", "Hit"), ShieldSound = new("Battle", "Shield Hit");
    private static float lastSound = float.MinValue;

    private float shove;

    static HitReaction() => Statics.OnReset(() => lastSound = float.MinValue);

    public required ObjectDamageable damageable;
    public required HitFlash flash;

    /// <summary>Shoved back a little by every hit; an object of its own below the collider, so that nothing is missed for it.</summary>
    public required Transform body;

    /// <summary>Units that it gives way at most.</summary>
    public float give = 0.09f;

    protected override void OnWake() => damageable.Events.OnTakeDamage.Add(React);

    protected override void OnEnabled() => shove = 0f;

    protected override void OnUpdate()
    {
        if (shove == 0f) return;
        shove = shove < 0.002f ? 0f : shove * MathF.Exp(-14f * Time.Delta);
        body.LocalPosition = new Vector2(0f, shove);
    }

    private void React(DamageResult result)
    {
        var shielded = result.resultType == DamageResultType.Invulnerable || result.resultType == DamageResultType.Damaged && result.HpLost <= 0f;
        if (Time.Now - lastSound >= SoundGap || Time.Now < lastSound)
        {
            lastSound = Time.Now;
            (shielded ? ShieldSound : HitSound).PlayIfNotInFrame();
        }
        if (shielded || result.resultType == DamageResultType.DeadBefore) return;
        flash.Flash();
        shove = MathF.Min(give, shove + give * 0.5f);
    }
}
