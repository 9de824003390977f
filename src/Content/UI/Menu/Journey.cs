using System.Collections;
using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>Shows the player's progress on the map, and moves the ship on after a victory.</summary>
internal sealed class Journey(GlowingPath path, IReadOnlyList<BossBranch> branches, Traveller traveller) : Component
{
    private const float TravelSeconds = 1.1f;
    private const float NextSize = 1.36f;

    private static readonly SoundData ArrivalSound = new("UI", "Level Up");

    /// <summary>The level that the player had to play next when the map was last opened. The ship travels on from there.</summary>
    private static int lastSeen;

    private Tween? travel;

    static Journey() => Statics.OnReset(() => lastSeen = 0);

    private List<ButtonLevelUI> Levels => field ??= Object.Require<CampaignLevelSelectorManager>().listButtonLevelUI;

    // The map subscribes to OnOpen before this component, so the map's levels are up to date when Show() is called.
    protected override void OnWake() => Object.Require<ViewAnim>().ViewEvent.OnOpen.Add(_ => Show());

    protected override void OnDisabled() => travel?.Kill();

    private void Show()
    {
        var next = Chapters.NextLevel;
        var from = lastSeen > 0 && lastSeen < next ? lastSeen : next;
        lastSeen = next;
        HighlightLevel(from);
        MoveTravellerTo(from);
        ScrollToLevel(from);
        if (from == next) return;
        travel?.Kill();
        StartRoutine(TravelAfterPopups(from, next));
    }

    /// <summary>Waits until the popups that open when the player returns to the menu are closed, because they hide the map.</summary>
    private IEnumerator TravelAfterPopups(int from, int next)
    {
        while (MainMenuManager.Instance is { HasShownPopups: false }) yield return null;
        Travel(from, next);
    }

    private void Travel(int from, int next)
    {
        Object.GetInChildren<ScrollView>()!.ScrollTo(Levels[next - 1].Object.Rect!, TravelSeconds + 0.3f);
        var currentLevel = (float)from;
        travel = Tweens.To(this, _ => currentLevel, (_, level) => MoveTravellerTo(currentLevel = level), next, TravelSeconds)
            .SetDelay(0.35f).SetEase(Ease.InOutQuad).SetUnscaled().OnComplete(() =>
            {
                HighlightLevel(next);
                Levels[next - 1].Transform.DoPunchScale(new Vector2(0.3f), 0.5f, 6).SetUnscaled();
                ArrivalSound.Play();
            });
    }

    private void MoveTravellerTo(float level)
    {
        path.GlowEnd = level;
        traveller.Object.Rect!.AnchoredPosition = path.GetPosition(level);
    }

    private void ScrollToLevel(int level)
    {
        var map = Object.GetInChildren<ScrollView>()!;
        map.Object.Rect!.LayoutNow();
        var content = map.Content!;
        if (map.Range.Y <= 0f) return;
        var fromTop = content.Height - Levels[level - 1].Object.Rect!.AnchoredPosition.Y;
        map.VerticalPosition = 1f - Math.Clamp((fromTop - map.Object.Rect!.Height * 0.55f) / map.Range.Y, 0f, 1f);
    }

    /// <summary>Enlarges the marker of the next level, and shows the lights and eyes of locked bosses.</summary>
    private void HighlightLevel(int next)
    {
        foreach (var level in Levels)
        {
            var isNext = level.Level == next;
            level.button.Image!.Sprite = Art.Sprite(isNext ? "ui/node_current" : "ui/node_done");
            var size = isNext ? NextSize : 1f;
            // The player may have just tapped the marker. The press effect would return it to its old size.
            level.Transform.KillTweens();
            level.Transform.LocalScale = new Vector2(size);
            // A press shrinks the marker from this size, and returns to it.
            var press = level.Object.Require<ButtonClickEffect_Scale>();
            (press.normalScale, press.pointerDownScale) = (size, 0.95f * size);
            if (level.Object.Find("eyes") is not { } eyes) continue;
            // The boss's picture was added last, but must be behind its eyes and the level's number.
            eyes.SetAsLastSibling();
            level.textLevel.Object.SetAsLastSibling();
            // The boss's picture is a shadow only until its level is unlocked, which is before the ship arrives there.
            eyes.Active = level.Object.Find("light")!.Active = level.Level > Chapters.NextLevel;
        }
        foreach (var branch in branches) branch.IsLit = branch.Level <= next;
    }
}

/// <summary>The curved path through all levels. It glows as far as the player's next level.</summary>
/// <param name="levelLine">Line with a point for each level. It is not drawn itself.</param>
internal sealed class GlowingPath(LineRendererUI levelLine) : Component
{
    private const int PointsPerLevel = 24;

    /// <summary>Y position of the title's lower edge in world space.</summary>
    private const float TitleY = 4.54f;

    /// <summary>Distance in units over which the parts of the map fade out when they reach the title.</summary>
    private const float FadeDistance = 0.54f;

    /// <summary>Distance in units below the title at which the path fades out. Levels fade out later, so the path never shows through them.</summary>
    private const float PathHeight = 1.76f;

    private static readonly (float Width, string Color)[] BaseLines = [(42f, "#0a1440d9"), (30f, "#4a62c4"), (21f, "#1c2768")];
    private static readonly (float Width, string Color)[] GlowLines = [(62f, "#31c8ff24"), (46f, "#31c8ff50"), (32f, "#bff4ff"), (25f, "#2472f0"),
        (14f, "#4fd8ff"), (5f, "#ffffff")];

    private readonly List<LineRendererUI> baseLines = [.. BaseLines.Select(Line)];
    private readonly List<LineRendererUI> glowLines = [.. GlowLines.Select(Line)];

    /// <summary>First and last level and <see cref="GlowEnd"/> for which the lines were built. They are built again only when this changes.</summary>
    private (float First, float Last, float GlowEnd) drawnPart;

    /// <summary>Level number at which the glow ends. 3.5 is halfway between levels 3 and 4.</summary>
    public float GlowEnd { get; set; }

    private List<Vector2> Levels => levelLine.lineConfig.Points;

    private ScrollView Map => field ??= Object.GetInParents<ScrollView>()!;

    /// <summary>Returns the opacity of the path at a position in world space.</summary>
    public static float GetOpacity(Vector2 position) => GetOpacity(position, PathHeight);

    /// <summary>Returns the opacity of a part of the map, which fades out before it is behind the title.</summary>
    /// <param name="position">Position in world space.</param>
    /// <param name="height">Distance in units from that position to the part's upper edge.</param>
    public static float GetOpacity(Vector2 position, float height) => Math.Clamp(1f - (position.Y + height - TitleY) / FadeDistance, 0f, 1f);

    /// <summary>Returns the map position of a level. 3.5 is halfway between levels 3 and 4.</summary>
    public Vector2 GetPosition(float level)
    {
        var i = Math.Clamp((int)level - 1, 0, Levels.Count - 2);
        return PathMotion.Curve(Levels, i, level - 1f - i);
    }

    protected override void OnWake()
    {
        foreach (var line in (List<LineRendererUI>)[.. baseLines, .. glowLines])
            Object.Add(new SceneObject("line") { UiRect.Center(0f, 0f), line });
    }

    protected override void OnUpdate()
    {
        // Only the visible part of the path is drawn.
        var top = Map.Content!.Height - Map.Offset.Y;
        var first = Math.Max(Levels.FindLastIndex(level => level.Y < top - Map.Object.Rect!.Height), 0) + 1f;
        var last = Levels.FindLastIndex(level => level.Y < top) + 2f;
        if (drawnPart == (first, last, GlowEnd)) return;
        drawnPart = (first, last, GlowEnd);
        SetPoints(baseLines, first, Math.Min(last, Levels.Count));
        SetPoints(glowLines, first, Math.Min(last, GlowEnd));
    }

    private void SetPoints(List<LineRendererUI> lines, float first, float last)
    {
        var parts = (int)MathF.Ceiling(MathF.Max(last - first, 0f) * PointsPerLevel);
        var points = new Vector2[parts + 1];
        for (var i = 0; i <= parts; i++) points[i] = GetPosition(MathF.Min(first + i / (float)PointsPerLevel, last));
        foreach (var line in lines) line.lineConfig.SetPoints(points);
    }

    /// <summary>Returns the lines of a straight side path, from the widest to the narrowest.</summary>
    /// <param name="scale">Width of the side path compared with the main path.</param>
    public static IEnumerable<SceneObject> BuildSidePath(bool isLit, float scale, params Vector2[] ends)
    {
        foreach (var line in (isLit ? GlowLines : BaseLines).Select(Line))
        {
            line.lineConfig.SetPoints(ends);
            line.lineConfig.WidthFactor = scale;
            yield return new SceneObject("line") { UiRect.Center(0f, 0f), line };
        }
    }

    private static LineRendererUI Line((float Width, string Color) look) =>
        new()
        {
            lineConfig = { Width = look.Width, Color = Color.Hex(look.Color) },
            GetOpacity = GetOpacity,
        };
}

/// <summary>The short side path from a level to its boss. It glows once the player has reached that level.</summary>
internal sealed class BossBranch(int level) : Component
{
    private const float Scale = 0.8f;

    private static readonly Vector2 End = new(176f, 44f);

    private readonly SceneObject glow =
        Kit.Group("glow", UiRect.Center(0f, 0f)).With([.. GlowingPath.BuildSidePath(isLit: true, Scale, default, End)]);

    public int Level => level;

    public bool IsLit { set => glow.Active = value; }

    protected override void OnWake() => Object.With([.. GlowingPath.BuildSidePath(isLit: false, Scale, default, End), glow]);
}

/// <summary>Lights that run along the path. After the next level, they have the colour of their chapter.</summary>
internal sealed class PathCurrent(GlowingPath path, List<Vector2> levelPositions) : Component
{
    /// <summary>Number of lights, enough for all levels that fit on the screen.</summary>
    private const int Count = 12;

    private const float LevelsPerSecond = 0.4f;

    private static readonly Color Lit = Color.Hex("#8fe8ff");

    private readonly SceneObject[] lights = [.. Enumerable.Range(0, Count).Select(_ => Kit.Light("glow", UiRect.Center(170f, 170f), Lit))];

    private ScrollView Map => field ??= Object.GetInParents<ScrollView>()!;

    protected override void OnWake() => Object.With(lights);

    protected override void OnUpdate()
    {
        var bottom = Map.Content!.Height - Map.Offset.Y - Map.Object.Rect!.Height;
        var first = Math.Max(levelPositions.FindIndex(place => place.Y >= bottom), 0) + Time.UnscaledNow * LevelsPerSecond % 1f;
        for (var i = 0; i < Count; i++)
        {
            var level = first + i;
            lights[i].Active = level >= 1f && level < levelPositions.Count;
            if (!lights[i].Active) continue;
            lights[i].Rect!.AnchoredPosition = path.GetPosition(level);
            // Faint, so that the locked part of the path does not look open.
            var color = level < path.GlowEnd ? Lit : Chapters.GetLook(Chapters.GetChapter((int)level)).Halo.WithAlpha(0.4f);
            lights[i].Require<Image>().Color = color.WithAlpha(color.A * GlowingPath.GetOpacity(lights[i].Transform.Position));
        }
    }
}

/// <summary>The player's ship on the map, on the next level to play.</summary>
internal sealed class Traveller : Component
{
    /// <summary>Height of the ship above the centre of its level, so that the level's number stays visible.</summary>
    private const float ShipY = 112f;

    /// <summary>Distance in units from the centre of the ship's level to the ship's upper edge.</summary>
    private const float UpperEdge = 1.85f;

    private readonly UiGroup group = new();

    /// <summary>Light around the ship, drawn behind the levels.</summary>
    public SceneObject Glow { get; } = new("glow")
    {
        CampaignLevelSelectorLook.BottomCenter(), new UiGroup(), new SceneObject("light")
        {
            UiRect.Center(420f, 340f), new Image { Sprite = Art.Sprite("fx/glow"), Material = Material.Additive, Color = Color.Hex("#ffb730b0"),
                BlocksTouches = false },
        },
    };

    private readonly SceneObject ship = Kit.Picture((Sprite?)null, UiRect.Center(112f, 132f, y: ShipY));

    protected override void OnWake()
    {
        // The image must be updated, because the player can choose another ship while the map stays open.
        ship.Add(new AutoRefresh(() => ship.Require<Image>().Sprite = Art.Sprite($"ship/{ShipDI.shipIdToFly}"), ShipDI.SubscribeToShipToFly));
        Object.With(group, ship);
    }

    protected override void OnUpdate()
    {
        var now = Time.UnscaledNow;
        ship.Rect!.AnchoredPosition = new Vector2(0f, ShipY + 7f * MathF.Sin(now * 2.4f));
        Glow.Rect!.AnchoredPosition = Object.Rect!.AnchoredPosition;
        Glow.Transform.LocalScale = new Vector2(1f + 0.07f * MathF.Sin(now * 3f));
        Glow.Require<UiGroup>().Alpha = group.Alpha = GlowingPath.GetOpacity(Transform.Position, UpperEdge);
    }
}
