namespace Engine.Tests.Interface;

/// <summary>Base class for UI tests, with methods that simulate touches.</summary>
public abstract class InterfaceTest : IDisposable
{
    protected readonly Host Host = new();
    protected readonly SceneObject Screen;

    protected InterfaceTest() => Screen = Host.Add(new SceneObject("screen") { new Canvas() });

    public void Dispose() => Host.Dispose();

    /// <summary>Adds an element to the screen and updates its layout.</summary>
    protected SceneObject Show(SceneObject x)
    {
        Screen.Add(x);
        Host.Frame();
        return x;
    }

    protected static SceneObject Box(string name, float width, float height) => new(name) { UiRect.Center(width, height), new Image() };

    /// <summary>Returns the element's rectangle on the screen: left, bottom, width and height in pixels at the reference size.</summary>
    protected static (float, float, float, float) ScreenRect(SceneObject x)
    {
        var bounds = x.Rect!.WorldBounds;
        var corner = bounds.Min * FrameRenderer.PixelsPerUnit + Ui.ScreenCenter;
        return (MathF.Round(corner.X, 1), MathF.Round(corner.Y, 1), MathF.Round(bounds.Width * 100f, 1), MathF.Round(bounds.Height * 100f, 1));
    }

    protected static Vector2 Middle(SceneObject x) => x.Rect!.ScreenPosition;

    protected void Press(Vector2 at, int finger = 0)
    {
        Input.FeedTouch(finger, TouchPhase.Began, at);
        Host.Frame();
    }

    protected void Move(Vector2 to, int finger = 0)
    {
        Input.FeedTouch(finger, TouchPhase.Moved, to);
        Host.Frame();
    }

    protected void Release(Vector2 at, int finger = 0)
    {
        Input.FeedTouch(finger, TouchPhase.Ended, at);
        Host.Frame();
    }

    protected void Tap(SceneObject x)
    {
        Press(Middle(x));
        Release(Middle(x));
    }
}
