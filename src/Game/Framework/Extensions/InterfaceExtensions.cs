namespace Vantoria.Framework;

/// <summary>Lists scroll to what is selected. The ends hold, and a finger on the list takes over.</summary>
public static class ScrollRectExtension
{
    extension(ScrollView scrollRect)
    {
        public Tween ScrollHorizontalTo(UiRect target, float duration) => scrollRect.ScrollTo(target, duration);

        public Tween ScrollVerticalTo(UiRect target, float duration) => scrollRect.ScrollTo(target, duration);
    }
}

/// <summary>Finds on one canvas the place that lies as another canvas's point does, seen from the middle.</summary>
public static class CanvasExtension
{
    public static Vector2 TransformWorldPoint(UiRect fromCanvas, UiRect toCanvas, Vector2 fromWorldPoint)
    {
        var fromMiddle = fromCanvas.Transform.InverseTransformPoint(fromWorldPoint) - fromCanvas.Middle;
        return toCanvas.Transform.TransformPoint(toCanvas.Middle + fromMiddle);
    }

    /// <summary>From the canvas on which the element stands.</summary>
    public static Vector2 TransformWorldPoint(UiRect toCanvas, UiRect fromRect)
    {
        if (fromRect.Object.GetInParents<Canvas>()?.Get<UiRect>() is { } fromCanvas)
            return TransformWorldPoint(fromCanvas, toCanvas, fromRect.Transform.Position);
        Log.Error("Cannot found canvas of this rect", fromRect);
        return Vector2.Zero;
    }
}

public static class PointerOverUIChecker
{
    /// <summary>The first finger, or the mouse, is over something that takes touches.</summary>
    public static bool IsOverUI() => Ui.IsTouchOver;
}
