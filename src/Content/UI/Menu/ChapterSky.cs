namespace Vantoria.Content.UI;

/// <summary>The sky behind the map, which changes from chapter to chapter as the player looks along his way.</summary>
internal sealed class ChapterSky(List<Vector2> places) : Component
{
    private const float FadeSeconds = 0.5f;

    private readonly Image before = new() { TakesTouches = false };
    private readonly Image now = new() { IsSky = true };

    /// <summary>The chapter in the middle of the map.</summary>
    public int Chapter { get; private set; }

    private ScrollView Map => field ??= Object.Parent!.GetInChildren<ScrollView>()!;

    protected override void OnWake() => Object.With(
        new SceneObject("before") { UiRect.Fill(), before }, new SceneObject("now") { UiRect.Fill(), now },
        new SceneObject("stars") { UiRect.Fill(), new StarFlight(pace: 0.1f, streakCount: 0) });

    protected override void OnUpdate()
    {
        var middle = Map.Content!.Height - Map.Offset.Y - Map.Object.Rect!.Height * 0.5f;
        var below = places.FindLastIndex(place => place.Y <= middle + 100f);
        var chapter = Chapters.Of(Math.Max(below, 0) + 1);
        if (chapter == Chapter) return;
        before.Sprite = now.Sprite;
        now.Sprite = Chapters.LookOf(chapter).Space;
        now.Alpha = Chapter == 0 ? 1f : 0f;
        if (Chapter != 0) now.DoFade(1f, FadeSeconds).SetUnscaled();
        Chapter = chapter;
    }
}

/// <summary>Number and name of the chapter that is in view.</summary>
internal sealed class ChapterTitle : Component
{
    private readonly SceneObject number = Kit.Text("", 24f, UiRect.Center(300f, 30f, y: 25f), Kit.Soft);
    private readonly SceneObject name = Kit.Text("", 38f, UiRect.Center(368f, 52f, y: -12f));
    private int shown;

    private ChapterSky Sky => field ??= Object.GetInParents<CampaignLevelSelectorManager>()!.Object.GetInChildren<ChapterSky>()!;

    protected override void OnWake() => Object.With(number, name);

    protected override void OnUpdate()
    {
        if (Sky.Chapter == shown || Sky.Chapter == 0) return;
        shown = Sky.Chapter;
        number.Says(new Words("chapter x", shown));
        name.Says(Chapters.NameOf(shown));
        Transform.KillTweens();
        Transform.LocalScale = new Vector2(0.85f);
        Transform.DoScale(1f, 0.25f).SetEase(Ease.OutBack).SetUnscaled();
    }
}

/// <summary>A chapter's name on the way goes when the name above the map takes its place.</summary>
internal sealed class ChapterSign(int chapter) : Component
{
    private const float FadeSeconds = 0.2f;

    /// <summary>From here on it would crowd the other name.</summary>
    private const float HighestY = 3.9f;

    private ChapterSky Sky => field ??= Object.GetInParents<CampaignLevelSelectorManager>()!.Object.GetInChildren<ChapterSky>()!;
    private GroupAlpha Veil => field ??= Object.Need<GroupAlpha>();

    protected override void OnUpdate()
    {
        var step = Time.UnscaledDelta / FadeSeconds;
        var isHidden = Sky.Chapter == chapter || Transform.Position.Y > HighestY;
        Veil.Alpha = Math.Clamp(Veil.Alpha + (isHidden ? -step : step), 0f, 1f);
    }
}

/// <summary>Planets and rocks along the way. They are farther away than the path, and so pass more slowly.</summary>
internal sealed class Scenery(List<Vector2> places) : Component
{
    /// <summary>The part of the map's way that they stay behind.</summary>
    private const float Lag = 0.35f;

    private ScrollView Map => field ??= Object.GetInParents<ScrollView>()!;

    protected override void OnWake()
    {
        for (var first = 0; first < places.Count; first += Chapters.Levels)
        {
            var chapter = first / Chapters.Levels;
            var side = chapter % 2 == 0 ? 1f : -1f;
            Add(Chapters.LookOf(chapter + 1).World, places[first].Y + 640f, side * 300f, 640f, 0.75f);
            Add(Art.Sprite("background/moon_1"), places[first].Y + 1450f, side * -290f, 170f, 0.5f);
            for (var i = 0; i < 5; i++)
            {
                var where = (chapter * 5 + i) * 0.618f % 1f;
                var rock = Art.Sprite($"enemy/rock_{i % 4 + 1}");
                Add(rock, places[first].Y + i * 420f + where * 200f, (where - 0.5f) * 680f, 34f + 60f * where, 0.55f);
            }
        }
    }

    protected override void OnUpdate()
    {
        var middle = Map.Content!.Height - Map.Offset.Y - Map.Object.Rect!.Height * 0.5f;
        Object.Rect!.AnchoredPosition = new Vector2(0f, Lag * middle);
    }

    private void Add(Sprite art, float y, float x, float size, float alpha)
    {
        var at = new UiRect { Anchor = new Vector2(0.5f, 0f), AnchoredPosition = new Vector2(x, y * (1f - Lag)), Size = new Vector2(size) };
        Object.Add(Kit.Picture(art, at, Color.White.WithAlpha(alpha)));
    }
}
