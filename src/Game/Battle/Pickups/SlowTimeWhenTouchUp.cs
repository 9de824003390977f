namespace Vantoria.Battle;

/// <summary>Slows the game down when the player lifts their finger, for a limited time per battle.</summary>
public sealed class SlowTimeWhenTouchUp : Booster
{
    private readonly Disposables disposables = new();
    private float remainingTime;

    /// <summary>Unscaled seconds since the current slowdown began.</summary>
    private float currentSlowSeconds;

    /// <summary>True once the player has touched the screen while the booster was active. Only then does lifting the finger slow down time.</summary>
    private bool touchedDownFirst;

    /// <summary>Total number of unscaled seconds for which the player can slow down time in one battle.</summary>
    public float maxRemainingTime = 60f;

    public float scaleToTime = 0.2f;

    /// <summary>Maximum duration of a single slowdown in unscaled seconds.</summary>
    public float maxSlowDuration = 3f;

    public bool IsSlowing { get; private set; }

    public float RemainingTime => remainingTime;

    protected override void OnWake() => GlobalStream.Battle.onWin.Subscribe(EndOnWin).AddTo(disposables);

    protected override void OnDestroyed() => disposables.Dispose();

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (IsSlowing) EndSlow();
    }

    protected override void ExecuteBoost()
    {
        remainingTime = maxRemainingTime;
        touchedDownFirst = FirstTouch.IsHeld;
    }

    protected override void EndExecuteBoost()
    {
        if (IsSlowing) EndSlow();
    }

    protected override void OnUpdate()
    {
        if (!IsRunning) return;
        // While the game is paused, the booster's time does not run and taps are ignored.
        if (TimeScaleController.Existing is { timePausing: true }) return;
        if (!touchedDownFirst)
        {
            touchedDownFirst = FirstTouch.IsHeld;
            return;
        }
        if (remainingTime <= 0f)
        {
            remainingTime = 0f;
            EndBoost();
            return;
        }
        if (IsSlowing) currentSlowSeconds += Time.CappedUnscaledDelta;
        else
        {
            if (!FirstTouch.IsUp) return;
            (IsSlowing, currentSlowSeconds) = (true, 0f);
            TimeScaleController.Instance.ChangeTime(scaleToTime);
        }
        if (FirstTouch.IsDown || currentSlowSeconds > maxSlowDuration) EndSlow();
        remainingTime -= Time.CappedUnscaledDelta;
    }

    private void EndOnWin()
    {
        if (IsRunning) EndBoost();
    }

    private void EndSlow()
    {
        IsSlowing = false;
        // The controller may already be destroyed while the scene closes, but the time scale is then reset anyway.
        TimeScaleController.Existing?.CancelChangeTime();
    }
}
