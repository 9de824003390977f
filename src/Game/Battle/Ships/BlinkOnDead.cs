using System.Collections;

namespace Vantoria.Battle;

/// <summary>Makes the ship pulse after a hit, for as long as it is invulnerable.</summary>
public sealed class BlinkOnDead : Component
{
    /// <summary>Lowest opacity of a pulse. High enough for the player to see where the ship is.</summary>
    private const float MinOpacity = 0.55f;

    /// <summary>The sprites that pulse, with their normal opacity.</summary>
    private readonly List<(SpriteRenderer Sprite, float Alpha)> sprites = [];

    private Routine? crBlink;

    public required ObjectDamageable shipDamageable;

    /// <summary>Parent of all sprites that pulse.</summary>
    public required SceneObject visuals;

    public float blinkDuration = 3f;

    /// <summary>Seconds in which the ship fades to its lowest opacity, and then back.</summary>
    public float blinkRest = 0.1f;

    public void Blink()
    {
        crBlink?.Stop();
        Show();
        foreach (var sprite in visuals.GetAllInChildren<SpriteRenderer>()) sprites.Add((sprite, sprite.Alpha));
        crBlink = StartRoutine(RunBlink());
    }

    protected override void OnEnabled() => shipDamageable.Events.OnTakeDamage.AddListener(OnHit);

    protected override void OnDisabled()
    {
        shipDamageable.Events.OnTakeDamage.RemoveListener(OnHit);
        Show();
    }

    private void OnHit(DamageResult result)
    {
        if (result.resultType is not (DamageResultType.Damaged or DamageResultType.Dead) || !IsActiveAndEnabled) return;
        if (result.HpLost == 0f) Log.Error("Có cái gì đó mà damage == 0 kìa: " + result.damageMessage?.sender?.Name, this);
        Blink();
    }

    private IEnumerator RunBlink()
    {
        // Real time, like the invulnerability, because a hit starts slow motion.
        for (var seconds = 0f; seconds < blinkDuration; seconds += Time.Scale > 0f ? Time.CappedUnscaledDelta : 0f)
        {
            SetOpacity(float.Lerp(MinOpacity, 1f, 0.5f + 0.5f * MathF.Cos(MathF.PI * seconds / blinkRest)));
            yield return null;
        }
        Show();
    }

    private void SetOpacity(float opacity)
    {
        foreach (var (sprite, alpha) in sprites) sprite.Alpha = alpha * opacity;
    }

    private void Show()
    {
        SetOpacity(1f);
        sprites.Clear();
    }
}
