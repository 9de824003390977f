namespace Vantoria.Content;

/// <summary>Fills the screen with stars that fly past, unaffected by slow motion and pauses.</summary>
/// <param name="speedFactor">Multiplier for the stars' speed.</param>
/// <param name="streakCount">Number of light streaks among the stars.</param>
internal sealed class StarFlight(float speedFactor = 1f, int streakCount = 7) : Component
{
    private const float FarSpeed = 90f;
    private const float NearSpeed = 260f;
    private const float StreakSpeed = 1700f;

    private readonly SceneObject far = Stars("background/stars_far");
    private readonly SceneObject near = Stars("background/stars_near");
    private readonly List<SceneObject> streaks = [.. Enumerable.Range(0, streakCount).Select(_ => Streak())];

    protected override void OnWake() => Object.With([far, near, .. streaks]);

    protected override void OnUpdate()
    {
        var now = Time.UnscaledNow * speedFactor;
        ScrollTo(far, now * FarSpeed);
        ScrollTo(near, now * NearSpeed);
        for (var i = 0; i < streaks.Count; i++)
        {
            // Each streak has its own speed, and a new horizontal position on each pass.
            var distance = now * StreakSpeed * (0.7f + i * 0.09f) + i * 531f;
            var pass = MathF.Floor(distance / 2200f);
            streaks[i].Rect!.AnchoredPosition = new Vector2((pass * 197f + i * 131f) % 680f - 340f, 1100f - distance % 2200f);
        }
    }

    private static void ScrollTo(SceneObject stars, float distance) =>
        stars.Rect!.AnchoredPosition = new Vector2(0f, -(distance % stars.Require<Image>().Sprite!.PixelSize.Y));

    private static SceneObject Stars(string art)
    {
        var sprite = Art.Sprite(art);
        return new SceneObject(art)
        {
            UiRect.At(Align.Bottom, 0f, 0f, 720f, FrameRenderer.ReferenceSize.Y + sprite.PixelSize.Y),
            new Image { Sprite = sprite, Tiled = true, BlocksTouches = false },
        };
    }

    private static SceneObject Streak() => new("streak")
    {
        UiRect.Center(10f, 190f, y: 2000f),
        new Image
        {
            Sprite = Art.Sprite("fx/speed_line"), Material = Material.Additive, Color = new Color(0.6f, 0.8f, 1f, 0.5f), BlocksTouches = false,
        },
    };
}
