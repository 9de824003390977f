using System.Collections;

namespace Nimbrel.SoundSystem;

/// <summary>Fades the volume of a playing sound in real time.</summary>
public sealed class FadeVolumeProcess
{
    private Routine? crProcess;

    public SoundSource? audioSource;
    public Action? onFinished;

    public float processTimeRemaining { get; set; }

    public bool IsProcessRunning => crProcess is { IsDone: false };

    public void StartProcess(float fromVolume, float toVolume, float duration)
    {
        StopProcess();
        if (duration == 0f)
        {
            Finish(toVolume);
            return;
        }
        processTimeRemaining = duration;
        SetVolume(fromVolume);
        crProcess = SoundManager.Instance!.StartRoutine(Fade(fromVolume, toVolume, duration));
    }

    /// <summary>Stops the fade. Keeps the current volume and does not call <see cref="onFinished"/>.</summary>
    public void StopProcess()
    {
        crProcess?.Stop();
        crProcess = null;
    }

    private IEnumerator Fade(float from, float to, float duration)
    {
        for (var t = 0f; t < duration; t += Time.UnscaledDelta)
        {
            processTimeRemaining = duration - t;
            SetVolume(from + Math.Clamp(t / duration, 0f, 1f) * (to - from));
            yield return WaitEndOfFrame.Instance;
        }
        crProcess = null;
        Finish(to);
    }

    private void Finish(float volume)
    {
        SetVolume(volume);
        processTimeRemaining = 0f;
        onFinished?.Invoke();
    }

    private void SetVolume(float volume)
    {
        if (audioSource is not null) audioSource.Volume = volume;
    }
}
