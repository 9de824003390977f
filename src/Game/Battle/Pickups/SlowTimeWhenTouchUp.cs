namespace Vantoria.Battle;

/// <summary>Time slows down whenever the finger lifts, until its budget of real seconds is spent.</summary>
public sealed class SlowTimeWhenTouchUp : Booster
{
    private readonly Disposables disposables = new();
    private float remainingTime;
    private float lastTimeStartSlow = -999f;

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
        if (TimeScaleController.Existing is { timePausing: true })
        {
            // A pause costs nothing, and no tap in its menu slows the battle.
            lastTimeStartSlow += Time.UnscaledDelta;
            return;
        }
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
        if (!IsSlowing)
        {
            if (!FirstTouch.IsUp) return;
            lastTimeStartSlow = Time.UnscaledNow;
            IsSlowing = true;
            TimeScaleController.Instance.ChangeTime(scaleToTime);
        }
        if (FirstTouch.IsDown || Time.UnscaledNow - lastTimeStartSlow > maxSlowDuration) EndSlow();
        remainingTime -= Time.UnscaledDelta;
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
