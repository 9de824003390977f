namespace Vantoria.Content.UI;

/// <summary>Displays a world object in the UI.</summary>
/// <param name="subject">Returns the object to display. Null hides the picture.</param>
/// <param name="worldHeight">Visible height of the world, in units.</param>
internal sealed class LivePicture(Func<SceneObject?> subject, float worldHeight) : Component
{
    /// <summary>Size of the picture as a fraction of the screen's size. Both have the same aspect ratio.</summary>
    private const float ScreenFraction = 0.75f;

    private readonly Image picture = new() { BlocksTouches = false };
    private readonly Camera camera = new() { Depth = -1, Background = Color.White.WithAlpha(0f) };
    private SceneObject? cameraObject;

    public static readonly Vector2 Size = FrameRenderer.ReferenceSize * ScreenFraction;

    protected override void OnWake()
    {
        camera.Target = new RenderTarget(ScreenFraction);
        camera.Height = worldHeight;
        picture.Sprite = Sprite.Of(camera.Target);
        Object.Add(new SceneObject("alive") { UiRect.Center(Size.X, Size.Y), picture });
    }

    protected override void OnEnabled()
    {
        picture.Enabled = false;
        if (subject() is not { } target) return;
        cameraObject ??= new SceneObject("eye") { camera };
        if (cameraObject.Parent != target) target.Add(cameraObject);
        cameraObject.Active = picture.Enabled = true;
    }

    protected override void OnDisabled() => cameraObject?.Active = false;

    protected override void OnDestroyed() => cameraObject?.Destroy();
}
