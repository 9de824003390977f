namespace Vantoria.Battle;

/// <summary>Time slows down whenever the finger lifts, until its budget of real seconds is spent.</summary>
public sealed class SlowTimeWhenTouchUp : Booster
{
    private readonly Disposables disposables = new();
    private float remainingTime;

    /// <summary>Real seconds that the present slow has lasted.</summary>
    private float slowed;

    /// <summary>The first lift counts only after a touch.</summary>
    private bool touchedDownFirst;

    /// <summary>Real seconds for a whole battle.</summary>
    public float maxRemainingTime = 60f;

    public float scaleToTime = 0.2f;

    /// <summary>Real seconds that one slow lasts at most.</summary>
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
        // A pause costs nothing, and no tap in its menu slows the battle.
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
        if (IsSlowing) slowed += Time.GrantedDelta;
        else
        {
            if (!FirstTouch.IsUp) return;
            (IsSlowing, slowed) = (true, 0f);
            TimeScaleController.Instance.ChangeTime(scaleToTime);
        }
        if (FirstTouch.IsDown || slowed > maxSlowDuration) EndSlow();
        remainingTime -= Time.GrantedDelta;
    }

    private void EndOnWin()
    {
        if (IsRunning) EndBoost();
    }

    private void EndSlow()
    {
        IsSlowing = false;
        // At the end of a scene the usual pace is back by itself.
        TimeScaleController.Existing?.CancelChangeTime();
    }
}
