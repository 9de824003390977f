using System.Collections;

namespace Nimbrel.ViewAnimSystem;

/// <summary>
/// A view that is moved by clips. It leads them from moment to moment itself, so that they follow the request's duration and
/// clock, and turn round where they are.
/// </summary>
public sealed class ViewAnimator : ViewAnim
{
    private Routine? runner;
    private Action? finish;

    // Where the animation stands, from 0 to 1.
    private float lastNormalized;

    /// <summary>The one on the same object when none is set.</summary>
    public ClipPlayer m_animator { get => field ??= Object.Require<ClipPlayer>(); init; }

    public string m_stateNameOpen { get; init; } = "Open";

    /// <summary>Closing plays the opening backwards.</summary>
    public bool m_mirrorOpenToClose { get; init; } = true;

    /// <summary>Counts when closing is no mirror.</summary>
    public string m_stateNameClose { get; init; } = "Close";

    protected override void OnWake()
    {
        base.OnWake();
        m_animator.Speed = 0f;
    }

    /// <summary>A hidden object plays nothing: what was under way has arrived.</summary>
    protected override void OnDisabled()
    {
        if (finish is { } arrive)
        {
            if (IsOpening) ExecuteOpenInstant(null);
            else ExecuteCloseInstant(null);
            arrive();
        }
        base.OnDisabled();
    }

    protected override void ExecuteOpen(float duration, Dictionary<object, object?>? parameters, Action onFinished) =>
        Play(m_stateNameOpen, m_mirrorOpenToClose ? lastNormalized : 1f - lastNormalized, 1f, duration, onFinished);

    protected override void ExecuteClose(float duration, Dictionary<object, object?>? parameters, Action onFinished)
    {
        if (m_mirrorOpenToClose) Play(m_stateNameOpen, lastNormalized, 0f, duration, onFinished);
        else Play(m_stateNameClose, 1f - lastNormalized, 1f, duration, onFinished);
    }

    protected override void ExecuteOpenInstant(Dictionary<object, object?>? parameters) => Jump(m_stateNameOpen, 1f);

    protected override void ExecuteCloseInstant(Dictionary<object, object?>? parameters)
    {
        if (m_mirrorOpenToClose) Jump(m_stateNameOpen, 0f);
        else Jump(m_stateNameClose, 1f);
    }

    private void Play(string state, float from, float to, float duration, Action onFinished)
    {
        Stop();
        m_animator.Object.Active = true;
        m_animator.Enabled = true;
        finish = onFinished;
        runner = StartRoutine(Run(state, from, to, duration));
    }

    private void Jump(string state, float to)
    {
        Stop();
        Sample(state, to);
    }

    private void Stop()
    {
        runner?.Stop();
        (runner, finish) = (null, null);
    }

    private IEnumerator Run(string state, float at, float to, float duration)
    {
        var way = MathF.Sign(to - at);
        while (way * (to - at) > 0f)
        {
            Sample(state, at);
            yield return null;
            at += way * (ignoreTimeScale ? Time.UnscaledDelta : Time.Delta) / duration;
        }
        if (way != 0) Sample(state, to);
        // An animation that was there already must not finish before the view knows that it runs.
        else yield return null;
        var arrive = finish!;
        Stop();
        arrive();
    }

    private void Sample(string state, float at)
    {
        lastNormalized = at;
        m_animator.Play(state, at);
        m_animator.ApplyPose();
    }
}
