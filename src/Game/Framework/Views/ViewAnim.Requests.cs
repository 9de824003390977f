namespace Nimbrel.ViewAnimSystem;

// Shortcuts for OpenWithOption and CloseWithOption. "Silent" calls raise no events.
public abstract partial class ViewAnim
{
    public OpenOption GetDefaultOpenOption() => new(OpenDuration);

    public void Open() => OpenWithOption(GetDefaultOpenOption());
    public void Open(float duration, float delay, bool fireEvent) => OpenWithOption(new OpenOption(duration, delay, fireEvent));
    public void OpenWithParameter(object key, object? value) => OpenWithParameters(new() { [key] = value });
    public void OpenWithParameters(Dictionary<object, object?>? parameters) =>
        OpenWithOption(new OpenOption(OpenDuration) { parameters = parameters });
    public void OpenSilent() => Open(OpenDuration, 0f, false);
    public void OpenInstant() => Open(0f, 0f, true);
    public void OpenInstantSilent() => Open(0f, 0f, false);
    public void OpenDelay(float delay) => Open(OpenDuration, delay, true);
    public void OpenDelaySilent(float delay) => Open(OpenDuration, delay, false);
    public void OpenInstantDelay(float delay) => Open(0f, delay, true);
    public void OpenInstantDelaySilent(float delay) => Open(0f, delay, false);
    public void OpenInDuration(float duration) => Open(duration, 0f, true);
    public void OpenInDurationSilent(float duration) => Open(duration, 0f, false);

    public CloseOption GetDefaultCloseOption() => new(CloseDuration);

    public void Close() => CloseWithOption(GetDefaultCloseOption());
    public void Close(float duration, float delay, bool fireEvent) => CloseWithOption(new CloseOption(duration, delay, fireEvent));
    public void CloseWithParameter(object key, object? value) => CloseWithParameters(new() { [key] = value });
    public void CloseWithParameters(Dictionary<object, object?>? parameters) =>
        CloseWithOption(new CloseOption(CloseDuration) { parameters = parameters });
    public void CloseSilent() => Close(CloseDuration, 0f, false);
    public void CloseInstant() => Close(0f, 0f, true);
    public void CloseInstantSilent() => Close(0f, 0f, false);
    public void CloseDelay(float delay) => Close(CloseDuration, delay, true);
    public void CloseDelaySilent(float delay) => Close(CloseDuration, delay, false);
    public void CloseInstantDelay(float delay) => Close(0f, delay, true);
    public void CloseInstantDelaySilent(float delay) => Close(0f, delay, false);
    public void CloseInDuration(float duration) => Close(duration, 0f, true);
    public void CloseInDurationSilent(float duration) => Close(duration, 0f, false);

    /// <summary>Hides a preloaded view without raising events.</summary>
    internal void HidePreloaded()
    {
        CloseInstantSilent();
        // The close event normally removes a view from the queue. No event is raised here, so remove the view explicitly.
        ViewQueue.Forget(this);
    }

    /// <summary>Closes the view if it is open, and opens it otherwise.</summary>
    public void Reverse()
    {
        if (IsOpen) Close();
        else Open();
    }
}
