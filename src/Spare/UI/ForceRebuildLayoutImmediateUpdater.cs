namespace Vantoria.UI;

/// <summary>For a layout whose parts change all the time.</summary>
public sealed class ForceRebuildLayoutImmediateUpdater : Component
{
    protected override void OnUpdate() => Object.Rect!.LayoutNow();
}
