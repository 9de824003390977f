using System.Collections;

namespace Vantoria.Battle;

/// <summary>Makes the ship flicker after a hit, for as long as it is invulnerable.</summary>
public sealed class BlinkOnDead : Component
{
    private readonly List<Renderer> hiddenRenderers = [];
    private Routine? crBlink, crFlicker;

    public required ObjectDamageable shipDamageable;

    /// <summary>Parent of all renderers that flicker.</summary>
    public required SceneObject visuals;

    public float blinkDuration = 3f;

    /// <summary>Seconds for which the renderers are hidden, and then shown, in each blink.</summary>
    public float blinkRest = 0.1f;

    public void Blink()
    {
        crBlink?.Stop();
        crFlicker?.Stop();
        crFlicker = StartRoutine(Flicker());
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
        // Stop the flicker after a fixed time. Counting blinks would take longer, because each wait is rounded up to whole frames.
        yield return new WaitPlayedSeconds(blinkDuration);
        crFlicker?.Stop();
        Show();
    }

    private IEnumerator Flicker()
    {
        while (true)
        {
            if (hiddenRenderers.Count > 0) Show();
            else Hide();
            yield return new WaitPlayedSeconds(blinkRest);
        }
    }

    private void Hide()
    {
        visuals.GetAllInChildren(hiddenRenderers);
        hiddenRenderers.RemoveAll(static x => !x.Enabled);
        foreach (var renderer in hiddenRenderers) renderer.Enabled = false;
    }

    private void Show()
    {
        foreach (var renderer in hiddenRenderers) renderer.Enabled = true;
        hiddenRenderers.Clear();
    }
}
