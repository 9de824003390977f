using System.Collections;

namespace Vantoria.Battle;

/// <summary>Controls <see cref="Time.Scale"/>. No other code may change it: explosions slow the game with <see cref="Time.HitStop"/>.</summary>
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

    /// <summary>Changes the speed immediately. Does not stop a smooth change that is still running.</summary>
    public void ChangeTime(float timeScale)
    {
        // A physics step must never become 0, however slow time is.
        var step = MathF.Max(fixedDeltaTimeOriginal * timeScale, 0.0001f);
        if (timePausing) (timeScaleBeforePause, fixedDeltaTimeBeforePause) = (timeScale, step);
        else (Time.Scale, Time.PhysicsStep) = (timeScale, step);
    }

    /// <param name="duration">Duration of the change in real seconds.</param>
    public void ChangeTimeSmooth(float timeScale, float duration)
    {
        smoothChange?.Stop();
        smoothChange = StartRoutine(Change(timePausing ? timeScaleBeforePause : Time.Scale, timeScale, duration));
    }

    /// <summary>Restores normal speed immediately and stops a smooth change that is still running.</summary>
    public void CancelChangeTime()
    {
        smoothChange?.Stop();
        ChangeTime(timeScaleOriginal);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (resetOnDestroy) (Time.Scale, Time.PhysicsStep) = (timeScaleOriginal, fixedDeltaTimeOriginal);
    }

    private IEnumerator Change(float from, float to, float duration)
    {
        for (var elapsed = 0f; elapsed < duration;)
        {
            var isPaused = timePausing;
            if (!isPaused) ChangeTime(from + (to - from) * elapsed / duration);
            yield return WaitEndOfFrame.Instance;
            if (!isPaused) elapsed += Time.UnscaledDelta;
        }
        ChangeTime(to);
    }
}
