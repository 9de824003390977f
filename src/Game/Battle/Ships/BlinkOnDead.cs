using System.Collections;

namespace Vantoria.Battle;

/// <summary>Flickers after a hit, for as long as the ship is safe.</summary>
public sealed class BlinkOnDead : Component
{
    private readonly List<Renderer> hidden = [];
    private Routine? crBlink, crFlicker;

    public required ObjectDamageable shipDamageable;

    /// <summary>Everything that is drawn below it flickers.</summary>
    public required SceneObject picture;

    public float blinkDuration = 3f;

    /// <summary>Seconds between two changes.</summary>
    public float blinkRest = 0.1f;

    public void Blink()
    {
        crBlink?.Stop();
        crFlicker?.Stop();
        crFlicker = StartRoutine(Flicker());
        crBlink = StartRoutine(Run());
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

    private IEnumerator Run()
    {
        // Changes that are counted last a little longer each, and the ship is safe for just so long.
        yield return new WaitPlayedSeconds(blinkDuration);
        crFlicker?.Stop();
        Show();
    }

    private IEnumerator Flicker()
    {
        while (true)
        {
            if (hidden.Count > 0) Show();
            else Hide();
            yield return new WaitPlayedSeconds(blinkRest);
        }
    }

    private void Hide()
    {
        picture.GetAllInChildren(hidden);
        hidden.RemoveAll(static x => !x.Enabled);
        foreach (var renderer in hidden) renderer.Enabled = false;
    }

    private void Show()
    {
        foreach (var renderer in hidden) renderer.Enabled = true;
        hidden.Clear();
    }
}
