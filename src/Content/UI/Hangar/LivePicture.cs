namespace Vantoria.Content.UI;

/// <summary>Displays an object of the world on a screen, filmed by a camera of its own.</summary>
/// <param name="subject">Returns the object to display. Null hides the picture.</param>
/// <param name="worldHeight">Height of the visible part of the world, in units.</param>
internal sealed class LivePicture(Func<SceneObject?> subject, float worldHeight) : Component
{
    /// <summary>Size of the picture as a fraction of the screen. It has the screen's aspect ratio, as every camera does.</summary>
    private const float PartOfScreen = 0.75f;

    private readonly Image picture = new() { BlocksTouches = false };
    private readonly Camera camera = new() { Depth = -1, Background = Color.White.WithAlpha(0f) };
    private SceneObject? eye;

    public static readonly Vector2 Size = FrameRenderer.ReferenceSize * PartOfScreen;

    protected override void OnWake()
    {
        camera.Target = new RenderTarget(PartOfScreen);
        camera.Height = worldHeight;
        picture.Sprite = Sprite.Of(camera.Target);
        Object.Add(new SceneObject("alive") { UiRect.Center(Size.X, Size.Y), picture });
    }

    protected override void OnEnabled()
    {
        picture.Enabled = false;
        if (subject() is not { } shown) return;
        eye ??= new SceneObject("eye") { camera };
        if (eye.Parent != shown) shown.Add(eye);
        eye.Active = picture.Enabled = true;
    }

    protected override void OnDisabled() => eye?.Active = false;

    protected override void OnDestroyed() => eye?.Destroy();
}
