using System.Collections;

namespace Vantoria.Battle;

/// <summary>
/// The only one who sets how fast game time runs. A change that is asked for during a pause shows when the pause ends,
/// and the next scene begins at the usual pace.
/// </summary>
public sealed class TimeScaleController : Singleton<TimeScaleController>
{
    private float timeScaleBeforePause = 1f;
    private float fixedDeltaTimeBeforePause = 0.02f;
    private Routine? smoothChange;

    public float timeScaleOriginal = 1f;
    public float fixedDeltaTimeOriginal = 0.02f;

    /// <summary>Back to the usual pace when the scene ends.</summary>
    public bool resetOnDestroy = true;

    /// <summary>The one of this scene, made at its first use.</summary>
    public static TimeScaleController Instance =>
        InstanceOrNull ?? Scenes.Current.Add(new SceneObject("Time Scale Controller")).Add<TimeScaleController>();

    /// <summary>None when nobody in this scene has changed the time yet.</summary>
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

    /// <summary>At once, whatever change was under way.</summary>
    public void ChangeTime(float timeScale)
    {
        smoothChange?.Stop();
        SetTime(timeScale);
    }

    /// <param name="duration">Real seconds.</param>
    public void ChangeTimeSmooth(float timeScale, float duration)
    {
        smoothChange?.Stop();
        smoothChange = StartRoutine(Change(timePausing ? timeScaleBeforePause : Time.Scale, timeScale, duration));
    }

    /// <summary>Back to the usual pace at once.</summary>
    public void CancelChangeTime() => ChangeTime(timeScaleOriginal);

    /// <summary>
    /// Time holds its breath: it all but stands, and is back at the usual pace in so many real seconds. Where it is slow or stands already, nothing
    /// happens.
    /// </summary>
    /// <param name="after">Seconds of game time until then.</param>
    public void Hold(float timeScale, float seconds, float after = 0f)
    {
        if (after > 0f) StartRoutine(HoldLater());
        else if (Time.Scale == timeScaleOriginal)
        {
            ChangeTime(timeScale);
            ChangeTimeSmooth(timeScaleOriginal, seconds);
        }

        IEnumerator HoldLater()
        {
            yield return new WaitSeconds(after);
            Hold(timeScale, seconds);
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (resetOnDestroy) (Time.Scale, Time.PhysicsStep) = (timeScaleOriginal, fixedDeltaTimeOriginal);
    }

    private void SetTime(float timeScale)
    {
        // A step has to have some length, however slow the time.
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

/// <summary>Real time of a battle that is not paused: slow motion stretches nothing that is counted in it.</summary>
public sealed class WaitPlayedSeconds(float seconds) : FrameWait
{
    private float left = seconds;

    public override bool KeepWaiting => left > 0f;

    public override void Step()
    {
        if (Time.Scale > 0f) left -= Time.GrantedDelta;
    }
}
