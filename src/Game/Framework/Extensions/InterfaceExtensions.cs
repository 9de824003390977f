namespace Vantoria.Framework;

/// <summary>Helpers that scroll a list to an element. A touch interrupts the scrolling.</summary>
public static class ScrollRectExtension
{
    extension(ScrollView scrollRect)
    {
        public Tween ScrollHorizontalTo(UiRect target, float duration) => scrollRect.ScrollTo(target, duration);

        public Tween ScrollVerticalTo(UiRect target, float duration) => scrollRect.ScrollTo(target, duration);
    }
}

/// <summary>Converts points between canvases. A point keeps its offset from the centre of the canvas.</summary>
public static class CanvasExtension
{
    public static Vector2 TransformWorldPoint(UiRect fromCanvas, UiRect toCanvas, Vector2 fromWorldPoint)
    {
        var fromMiddle = fromCanvas.Transform.InverseTransformPoint(fromWorldPoint) - fromCanvas.Middle;
        return toCanvas.Transform.TransformPoint(toCanvas.Middle + fromMiddle);
    }

    /// <summary>Returns an element's position, converted from its own canvas to <paramref name="toCanvas"/>.</summary>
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
    /// <summary>True if the mouse or the first touch is over a UI element that receives touches.</summary>
    public static bool IsOverUI() => Ui.IsTouchOver;
}
