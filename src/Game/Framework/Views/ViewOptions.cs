namespace Nimbrel.ViewAnimSystem;

/// <summary>Base class of the options for opening and closing a view.</summary>
public abstract class ViewOption(float duration, float delay, bool fireEvent)
{
    /// <summary>Duration of the animation in seconds. 0 for no animation.</summary>
    public float duration = duration;

    /// <summary>Seconds before the view starts to open or close.</summary>
    public float delay = delay;

    public bool fireEvent = fireEvent;

    /// <summary>Parameters for the view's animation and for the listeners of its events.</summary>
    public Dictionary<object, object?>? parameters;

    private protected T Copy<T>() where T : ViewOption => (T)MemberwiseClone();
}

public sealed class OpenOption(float duration = 0.5f, float delay = 0f, bool fireEvent = true) : ViewOption(duration, delay, fireEvent)
{
    public OpenOption Clone() => Copy<OpenOption>();
}

public sealed class CloseOption(float duration = 0.5f, float delay = 0f, bool fireEvent = true) : ViewOption(duration, delay, fireEvent)
{
    public CloseOption Clone() => Copy<CloseOption>();
}
