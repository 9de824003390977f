namespace Vantoria.Content.UI;

/// <summary>Shows on a screen what is parked alive far away in the world.</summary>
/// <param name="subject">None while there is nothing to show; then the picture is empty.</param>
/// <param name="worldHeight">How much of the world the picture shows, from its lower to its upper edge.</param>
internal sealed class LivePicture(Func<SceneObject?> subject, float worldHeight) : Component
{
    /// <summary>Of the whole screen, whose proportions every camera has.</summary>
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
