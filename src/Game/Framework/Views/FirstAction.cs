namespace Nimbrel.ViewAnimSystem.Core;

/// <summary>How a view opens or closes automatically after it is created.</summary>
public sealed record FirstAction
{
    public enum WhenType { OnWake, OnFirstEnable, BeforeFirstFrame }

    public enum ActionType { Open, OpenInstant, Close, CloseInstant }

    public WhenType when { get; init; } = WhenType.BeforeFirstFrame;
    public ActionType actionType { get; init; } = ActionType.Open;
    public bool fireEvent { get; init; } = true;
    public float delay { get; init; }
}
