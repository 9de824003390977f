using System.Collections;

namespace Nimbrel.ViewAnimSystem;

/// <summary>Opens and closes a view by playing animation clips forwards or backwards.</summary>
public sealed class ViewAnimator : ViewAnim
{
    private Routine? runner;
    private Action? finish;

    // Progress of the animation, from 0 to 1.
    private float lastNormalized;

    /// <summary>Component that plays the clips. By default the one on the same object.</summary>
    public ClipPlayer m_animator { get => field ??= Object.Require<ClipPlayer>(); init; }

    public string m_stateNameOpen { get; init; } = "Open";

    /// <summary>True to close the view by playing the opening clip backwards.</summary>
    public bool m_mirrorOpenToClose { get; init; } = true;

    /// <summary>Name of the closing clip. Only used if <see cref="m_mirrorOpenToClose"/> is false.</summary>
    public string m_stateNameClose { get; init; } = "Close";

    protected override void OnWake()
    {
        base.OnWake();
        m_animator.Speed = 0f;
    }

    /// <summary>Finishes a running animation immediately, because an inactive object cannot animate.</summary>
    protected override void OnDisabled()
    {
        if (finish is { } onFinished)
        {
            if (IsOpening) ExecuteOpenInstant(null);
            else ExecuteCloseInstant(null);
            onFinished();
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

    private IEnumerator Run(string state, float progress, float to, float duration)
    {
        var direction = MathF.Sign(to - progress);
        while (direction * (to - progress) > 0f)
        {
            Sample(state, progress);
            yield return null;
            progress += direction * (ignoreTimeScale ? Time.UnscaledDelta : Time.Delta) / duration;
        }
        if (direction != 0) Sample(state, to);
        // Wait a frame even without an animation, so that the start is reported before the end.
        else yield return null;
        var onFinished = finish!;
        Stop();
        onFinished();
    }

    private void Sample(string state, float progress)
    {
        lastNormalized = progress;
        m_animator.Play(state, progress);
        m_animator.ApplyPose();
    }
}
