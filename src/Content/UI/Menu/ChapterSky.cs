namespace Vantoria.Content.UI;

/// <summary>The sky behind the map. It changes when the player scrolls to another chapter.</summary>
internal sealed class ChapterSky(List<Vector2> levelPositions) : Component
{
    private const float FadeSeconds = 0.5f;

    private readonly SceneObject backdrops = Kit.Group("backdrops", UiRect.Fill());
    private Backdrop previous = new(), current = new();

    /// <summary>Number of the chapter in the centre of the screen.</summary>
    public int Chapter { get; private set; }

    private ScrollView Map => field ??= Object.Parent!.GetInChildren<ScrollView>()!;

    protected override void OnWake()
    {
        foreach (var backdrop in new[] { previous, current })
            backdrops.Add(new SceneObject("backdrop") { UiRect.Fill(), new UiGroup { Alpha = 0f }, backdrop });
        Object.With(backdrops, new SceneObject("stars") { UiRect.Fill(), new StarFlight(speedFactor: 0.1f, streakCount: 0) });
    }

    protected override void OnUpdate()
    {
        var middle = Map.Content!.Height - Map.Offset.Y - Map.Object.Rect!.Height * 0.5f;
        previous.ScrollTo(middle);
        current.ScrollTo(middle);
        var lastLevelBelow = levelPositions.FindLastIndex(place => place.Y <= middle + 100f);
        var chapter = Chapters.GetChapter(Math.Max(lastLevelBelow, 0) + 1);
        // During a fade, both skies are in use, so the next change has to wait.
        if (chapter == Chapter || (Chapter > 0 && current.IsFadingIn)) return;
        (previous, current) = (current, previous);
        current.Object.SetAsLastSibling();
        current.Show(Chapters.GetLook(chapter), Chapter == 0 ? 0f : FadeSeconds);
        Chapter = chapter;
    }

    /// <summary>Background of a chapter: tinted clouds, and slowly scrolling scenery, such as constellations.</summary>
    private sealed class Backdrop : Component
    {
        /// <summary>Scroll speed of the landmarks as a fraction of the map's.</summary>
        private const float ScrollFactor = 0.2f;

        // Wider than the screen, because the sprites have an empty margin on both sides.
        private const float LandmarksWidth = 820f, LandmarksHeight = LandmarksWidth * 16f / 9f;

        private static readonly Color Bright = new(1.3f, 1.3f, 1.3f);

        /// <summary>The clouds are tinted with the chapter's halo colour, brightened by this factor.</summary>
        private static readonly Color Brighter = new(1.6f, 1.6f, 1.6f);

        private readonly Image clouds = new() { IsSky = true, BlocksTouches = false };

        // The scenery, with one copy above and one below, because it scrolls by up to half its height.
        private readonly SceneObject[] landmarks = [.. Enumerable.Range(-1, 3).Select(i =>
            Kit.Picture((Sprite?)null, UiRect.Center(LandmarksWidth, LandmarksHeight, y: i * LandmarksHeight), Bright))];

        private readonly UiRect landmarksRect = UiRect.Center();

        public bool IsFadingIn => Object.Require<UiGroup>().Alpha < 1f;

        protected override void OnWake() =>
            Object.With(new SceneObject("clouds") { UiRect.Fill(), clouds }, Kit.Group("landmarks", landmarksRect).With(landmarks));

        public void Show(ChapterLook look, float fadeSeconds)
        {
            (clouds.Sprite, clouds.Color) = (look.Space, Color.Lerp(look.Light, look.Halo * Brighter, 0.35f));
            foreach (var copy in landmarks) copy.Require<Image>().Sprite = look.Landmarks;
            var veil = Object.Require<UiGroup>();
            veil.Alpha = 0f;
            veil.DoFade(1f, fadeSeconds).SetUnscaled();
        }

        /// <param name="middle">Y position on the map that is currently at the centre of the screen.</param>
        public void ScrollTo(float middle) =>
            landmarksRect.AnchoredPosition = new Vector2(0f, LandmarksHeight * 0.5f - middle * ScrollFactor % LandmarksHeight);
    }
}

/// <summary>Title above the map, with the number and name of the chapter in view.</summary>
internal sealed class ChapterTitle : Component
{
    private readonly SceneObject number = Kit.Text("", 27f, UiRect.Center(300f, 34f, y: 25f), Kit.Soft);
    private readonly SceneObject name = Kit.Title("", 36f, UiRect.Center(368f, 52f, y: -12f));
    private int shown;

    private ChapterSky Sky => field ??= Object.GetInParents<CampaignLevelSelectorManager>()!.Object.GetInChildren<ChapterSky>()!;

    protected override void OnWake() => Object.With(number, name);

    protected override void OnUpdate()
    {
        if (Sky.Chapter == shown || Sky.Chapter == 0) return;
        shown = Sky.Chapter;
        number.SetText(new UiText("chapter x", shown));
        name.SetText(Chapters.GetName(shown));
        Transform.KillTweens();
        Transform.LocalScale = new Vector2(0.85f);
        Transform.DoScale(1f, 0.25f).SetEase(Ease.OutBack).SetUnscaled();
    }
}

/// <summary>Fades out a chapter's sign on the map when the title at the top of the screen shows the same name.</summary>
internal sealed class ChapterSign(int chapter) : Component
{
    private const float FadeSeconds = 0.2f;

    /// <summary>Maximum Y position of the sign with a chapter's name. Higher up, the sign would be too close to the title.</summary>
    private const float MaxY = 3.9f;

    private ChapterSky Sky => field ??= Object.GetInParents<CampaignLevelSelectorManager>()!.Object.GetInChildren<ChapterSky>()!;
    private UiGroup Veil => field ??= Object.Require<UiGroup>();

    protected override void OnUpdate()
    {
        var step = Time.UnscaledDelta / FadeSeconds;
        var isHidden = Sky.Chapter == chapter || Transform.Position.Y > MaxY;
        Veil.Alpha = Math.Clamp(Veil.Alpha + (isHidden ? -step : step), 0f, 1f);
    }
}

/// <summary>Two planets beside the path in each chapter. They scroll more slowly than the path.</summary>
internal sealed class Scenery(List<Vector2> levelPositions) : Component
{
    /// <summary>Fraction by which the planets scroll more slowly than the map.</summary>
    private const float Lag = 0.35f;

    /// <summary>Darkens the planets, so that the path and the bosses stand out.</summary>
    private static readonly Color Tint = new(0.8f, 0.84f, 0.94f);

    /// <summary>
    /// Visible height in pixels between which a planet fades in at the screen's upper edge. Its dark lower side alone would look like a stain
    /// behind the title.
    /// </summary>
    private const float InvisibleAt = 240f, OpaqueAt = 640f;

    /// <summary>Rate at which the moons take on the colour of another chapter.</summary>
    private const float RecolorRate = 5f;

    private readonly List<(UiRect Rect, Image Image)> planets = [];
    private readonly List<Image> moons = [];
    private Color moonlight = Tint;

    private ScrollView Map => field ??= Object.GetInParents<ScrollView>()!;
    private ChapterSky Sky => field ??= Object.GetInParents<CampaignLevelSelectorManager>()!.Object.GetInChildren<ChapterSky>()!;

    protected override void OnWake()
    {
        for (var first = 0; first < levelPositions.Count; first += Chapters.Levels)
        {
            var chapter = first / Chapters.Levels;
            var side = chapter % 2 == 0 ? 1f : -1f;
            var look = Chapters.GetLook(chapter + 1);
            Add(Art.Sprite("fx/glow"), levelPositions[first].Y + 660f, side * 190f, 1300f, look.Halo.WithAlpha(0.35f));
            AddPlanet(look.World, levelPositions[first].Y + 640f, side * 250f, 800f, Tint);
            if (look.BuildSphere() is var (sphere, material))
                AddPlanet(sphere, levelPositions[first].Y + 640f, side * 250f, 800f * sphere.Size.X / look.World.Size.X, Tint, material);
            Add(Art.Sprite("fx/glow"), levelPositions[first].Y + 1500f, side * -190f, 1100f, look.Halo.WithAlpha(0.3f));
            var second = Add(
                Art.Sprite(look.Companion?.Art ?? "background/moon_2"), levelPositions[first].Y + 1450f, side * -270f, 210f, Tint.WithAlpha(0.7f));
            if (look.Companion is null) moons.Add(second.Require<Image>());
        }
    }

    protected override void OnUpdate()
    {
        var middle = Map.Content!.Height - Map.Offset.Y - Map.Object.Rect!.Height * 0.5f;
        Object.Rect!.AnchoredPosition = new Vector2(0f, Lag * middle);
        var top = middle * (1f - Lag) + Map.Object.Rect!.Height * 0.5f;
        foreach (var (rect, image) in planets)
        {
            var visibleHeight = top - rect.AnchoredPosition.Y + rect.Size.Y * 0.5f;
            image.Alpha = Math.Clamp((visibleHeight - InvisibleAt) / (OpaqueAt - InvisibleAt), 0f, 1f);
        }
        // Each moon can be seen from two chapters, so its colour depends on the current sky.
        if (Sky.Chapter == 0) return;
        var goal = Color.Lerp(Tint, Chapters.GetLook(Sky.Chapter).Halo, 0.6f);
        moonlight = Color.Lerp(moonlight, goal, 1f - MathF.Exp(-RecolorRate * Time.UnscaledDelta));
        foreach (var moon in moons) moon.Color = moonlight.WithAlpha(moon.Alpha);
    }

    private void AddPlanet(Sprite art, float y, float x, float size, Color color, Material? material = null)
    {
        var picture = Add(art, y, x, size, color, material);
        planets.Add((picture.Rect!, picture.Require<Image>()));
    }

    private SceneObject Add(Sprite art, float y, float x, float size, Color color, Material? material = null)
    {
        var at = new UiRect { Anchor = new Vector2(0.5f, 0f), AnchoredPosition = new Vector2(x, y * (1f - Lag)), Size = new Vector2(size) };
        var picture = Kit.Picture(art, at, color);
        picture.Require<Image>().Material = material;
        Object.Add(picture);
        return picture;
    }
}
