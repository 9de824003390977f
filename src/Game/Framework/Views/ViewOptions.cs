namespace Nimbrel.ViewAnimSystem;

/// <summary>How a view is asked to open or to close.</summary>
public abstract class ViewOption(float duration, float delay, bool fireEvent)
{
    /// <summary>Seconds; 0 is at once.</summary>
    public float duration = duration;

    /// <summary>Seconds before the request is judged.</summary>
    public float delay = delay;

    public bool fireEvent = fireEvent;

    /// <summary>Handed to the view's animation and to everyone who hears its events.</summary>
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

/// <summary>What a view does by itself, when nobody opened or closed it before that moment.</summary>
public sealed record FirstAction
{
    public enum WhenType { OnWake, OnFirstEnable, BeforeFirstFrame }

    public enum ActionType { Open, OpenInstant, Close, CloseInstant }

    public WhenType when { get; init; } = WhenType.BeforeFirstFrame;
    public ActionType actionType { get; init; } = ActionType.Open;
    public bool fireEvent { get; init; } = true;
    public float delay { get; init; }
}
