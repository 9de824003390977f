namespace Vantoria.UI;

/// <summary>Rebuilds a layout in every frame, for layouts whose elements change all the time.</summary>
public sealed class ForceRebuildLayoutImmediateUpdater : Component
{
    protected override void OnUpdate() => Object.Rect!.LayoutNow();
}
