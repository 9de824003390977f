using System.Collections;

namespace Vantoria.Battle;

/// <summary>Makes the ship flicker after a hit, for as long as it is invulnerable.</summary>
public sealed class BlinkOnDead : Component
{
    private readonly List<Renderer> hidden = [];
    private Routine? crBlink;

    public required ObjectDamageable shipDamageable;

    /// <summary>Parent of everything that flickers.</summary>
    public required SceneObject visuals;

    public float blinkDuration = 3f;

    /// <summary>Seconds for which the ship is hidden, and then visible again.</summary>
    public float blinkRest = 0.1f;

    public void Blink()
    {
        crBlink?.Stop();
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
        if (!IsActiveAndEnabled) return;
        if (visuals.GetInChildren<Renderer>() is null)
        {
            Log.Error("Blink on Dead thiếu renderer", this);
            return;
        }
        if (result.resultType is not (DamageResultType.Damaged or DamageResultType.Dead)) return;
        var sender = result.damageMessage?.sender;
        if (result.HpLost == 0f) Log.Error("Có cái gì đó mà damage == 0 kìa: " + sender?.Name, sender);
        Blink();
    }

    private IEnumerator RunBlink()
    {
        for (var end = Time.Now + blinkDuration; Time.Now < end;)
        {
            if (hidden.Count > 0) Show();
            else Hide();
            yield return new WaitSeconds(MathF.Min(blinkRest, end - Time.Now));
        }
        Show();
    }

    private void Hide()
    {
        visuals.GetAllInChildren(hidden);
        hidden.RemoveAll(static x => !x.Enabled);
        foreach (var renderer in hidden) renderer.Enabled = false;
    }

    private void Show()
    {
        foreach (var renderer in hidden) renderer.Enabled = true;
        hidden.Clear();
    }
}
