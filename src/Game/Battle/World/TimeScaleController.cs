using System.Collections;

namespace Vantoria.Battle;

/// <summary>Controls the speed of game time. No other code may change it.</summary>
public sealed class TimeScaleController : Singleton<TimeScaleController>
{
    private float timeScaleBeforePause = 1f;
    private float fixedDeltaTimeBeforePause = 0.02f;
    private Routine? smoothChange;

    public float timeScaleOriginal = 1f;
    public float fixedDeltaTimeOriginal = 0.02f;

    /// <summary>True to restore normal speed when this component is destroyed.</summary>
    public bool resetOnDestroy = true;

    /// <summary>Controller of the current scene, created on first use.</summary>
    public static TimeScaleController Instance =>
        InstanceOrNull ?? Scenes.Current.Add(new SceneObject("Time Scale Controller")).Add<TimeScaleController>();

    /// <summary>Controller of the current scene. Null if nothing has changed the speed yet.</summary>
    public static TimeScaleController? Existing => InstanceOrNull;

    public bool timePausing { get; set; }

    protected override bool IsPersistent => false;

    public void PauseTime()
    {
        if (timePausing)
        {
            Log.Info("<color=red>Đang pause time rồi</color>");
            return;
        }
        timePausing = true;
        (timeScaleBeforePause, fixedDeltaTimeBeforePause) = (Time.Scale, Time.PhysicsStep);
        Time.Scale = 0f;
    }

    public void CancelPauseTime()
    {
        if (!timePausing)
        {
            Log.Info("<color=red>Không đang pause time</color>");
            return;
        }
        timePausing = false;
        (Time.Scale, Time.PhysicsStep) = (timeScaleBeforePause, fixedDeltaTimeBeforePause);
    }

    /// <summary>Changes the speed immediately and stops a smooth change that is still running.</summary>
    public void ChangeTime(float timeScale)
    {
        smoothChange?.Stop();
        SetTime(timeScale);
    }

    /// <param name="duration">Duration of the change in real seconds.</param>
    public void ChangeTimeSmooth(float timeScale, float duration)
    {
        smoothChange?.Stop();
        smoothChange = StartRoutine(Change(timePausing ? timeScaleBeforePause : Time.Scale, timeScale, duration));
    }

    /// <summary>Restores normal speed immediately.</summary>
    public void CancelChangeTime() => ChangeTime(timeScaleOriginal);

    /// <summary>Slows time down for a moment, unless it is already slowed or paused.</summary>
    /// <param name="seconds">Duration of the slow motion in unscaled seconds.</param>
    /// <param name="after">Seconds of game time until the slow motion starts.</param>
    public void SlowDownBriefly(float timeScale, float seconds, float after = 0f)
    {
        if (after > 0f) StartRoutine(SlowDownAfterDelay());
        else if (Time.Scale == timeScaleOriginal)
        {
            ChangeTime(timeScale);
            ChangeTimeSmooth(timeScaleOriginal, seconds);
        }

        IEnumerator SlowDownAfterDelay()
        {
            yield return new WaitSeconds(after);
            SlowDownBriefly(timeScale, seconds);
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (resetOnDestroy) (Time.Scale, Time.PhysicsStep) = (timeScaleOriginal, fixedDeltaTimeOriginal);
    }

    private void SetTime(float timeScale)
    {
        // A physics step must never become 0, however slow time is.
        var step = MathF.Max(fixedDeltaTimeOriginal * timeScale, 0.0001f);
        if (timePausing) (timeScaleBeforePause, fixedDeltaTimeBeforePause) = (timeScale, step);
        else (Time.Scale, Time.PhysicsStep) = (timeScale, step);
    }

    private IEnumerator Change(float from, float to, float duration)
    {
        for (var elapsed = 0f; elapsed < duration;)
        {
            if (!timePausing) SetTime(from + (to - from) * elapsed / duration);
            yield return WaitEndOfFrame.Instance;
            if (!timePausing) elapsed += Time.UnscaledDelta;
        }
        SetTime(to);
    }
}
