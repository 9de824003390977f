using Nimbrel.UI;
using Nimbrel.ViewAnimSystem.TweenAnimProviders;

namespace Vantoria.Content.UI;

/// <summary>The campaign's map: a long path upwards through the skies of all chapters.</summary>
public static class CampaignLevelSelectorLook
{
    // The index is the level modulo 4. At index 0, the path bends around a boss.
    private static readonly float[] LevelX = [-170f, -130f, 60f, 195f];
    private static readonly float[] LevelDistances = [200f, 70f, 120f, 140f];

    private const int SightsPerChapter = 3;

    private const float FirstY = 130f, SpaceAboveLast = 560f;

    /// <summary>Additional distance between two chapters on the map, for the sign with the next chapter's name.</summary>
    private const float ChapterGap = 190f;

    /// <summary>Darkens the objects beside the path, so that the levels and bosses stand out.</summary>
    private static readonly Color SightTint = new(0.8f, 0.83f, 0.92f);

    private static readonly Vector2 NodeSize = new(112f, 104f);

    [Template("View/campaign level selector")]
    public static readonly Template<CampaignLevelSelectorManager> View = new(() =>
    {
        var positions = GetLevelPositions();
        var height = positions[^1].Y + SpaceAboveLast;
        var levels = new SceneObject("levels") { UiRect.Fill(), new HidesBehindTitle() }
            .With([.. positions.Select((position, i) => Node(position, i + 1))]);
        var line = new LineRendererUI();
        var path = new GlowingPath(line);
        var scenery = new Scenery(positions);
        var traveller = new Traveller();
        var branches = positions.Select((_, i) => i + 1).Where(BossLevels.HasBoss).Select(level => new BossBranch(level)).ToArray();
        var content = new SceneObject("content")
        {
            UiRect.Center(720f, height),
            new SceneObject("scenery") { BottomCenter(), scenery },
            new SceneObject("sights") { BottomCenter() }.With([.. Sights(positions)]),
            new SceneObject("branches") { BottomCenter() }.With([.. branches.Select(branch =>
                new SceneObject("branch") { UiRect.Center(0f, 0f, positions[branch.Level - 1].X, positions[branch.Level - 1].Y), branch })]),
            new SceneObject("path") { BottomCenter(), path },
            new SceneObject("current") { BottomCenter(), new PathCurrent(path, positions) },
            traveller.Glow,
            new SceneObject("signs") { BottomCenter() }.With([.. Signs(positions)]),
            levels,
            new SceneObject("traveller") { BottomCenter(), traveller },
        };
        var list = new SceneObject("map") { UiRect.Fill(), new ScrollView(), content };
        var stars = Kit.Text("", 27f, UiRect.Fill(50f, 4f, 16f, 4f));
        var view = Kit.PageView();
        return new SceneObject("campaign")
        {
            UiRect.Fill(), new UiGroup(), new FadeProvider(), view,
            new CampaignLevelSelectorManager
            {
                viewAnim = view,
                listLevelContainer = levels,
                lineRendererUI = line,
                textTotalStarReached = stars.Require<Label>(),
                bossPreviewLockedMaterial = BossShadow.Material(BossShadow.MenuRim, rimWidth: 13f),
            },
            new Journey(path, branches, traveller),
            new SceneObject("sky") { UiRect.Center(720f, 1440f, y: -60f), new ChapterSky(positions) },
            list,
            Shade(320f), Shade(230f), Shade(230f),
            // The panel keeps the title readable while levels and bosses scroll past behind it.
            Kit.Panel("panel", UiRect.At(Align.TopLeft, 124f, -98f, 404f, 88f), new SceneObject("title") { UiRect.Fill(), new ChapterTitle() }),
            Kit.Panel("pill", UiRect.At(Align.TopRight, -24f, -118f, 154f, 48f), stars,
                Kit.Picture("item/star", UiRect.At(Align.Left, -10f, 1f, 58f, 58f))),
        };
    });

    private static SceneObject Shade(float height) =>
        new("shade") { UiRect.Along(Align.Top, height), new Image { Sprite = Art.Sprite("ui/shade_top"), BlocksTouches = false } };

    /// <summary>Returns an empty rectangle at the centre of the map's lower edge, the origin for all parts of the path.</summary>
    internal static UiRect BottomCenter() => UiRect.At(Align.Bottom, 0f, 0f, 0f, 0f);

    private static List<Vector2> GetLevelPositions()
    {
        var positions = new List<Vector2>();
        var y = FirstY;
        for (var level = 1; level <= CampaignLevelTable.Rows.Count; level++)
        {
            positions.Add(new Vector2(LevelX[level % LevelX.Length], y));
            y += LevelDistances[level % LevelDistances.Length] + (level % Chapters.Levels == 0 ? ChapterGap : 0f);
        }
        return positions;
    }

    private static SceneObject Node(Vector2 position, int level)
    {
        var picture = new Image { Sprite = Art.Sprite("ui/node_done") };
        var button = new Button
        {
            Sprites = new() { Disabled = Art.Sprite("ui/node_locked") },
            Colors = new() { Disabled = Color.Lerp(Color.Hex("#c0c8e8"), Chapters.GetLook(Chapters.GetChapter(level)).Halo, 0.4f) },
        };
        var number = Kit.Text("", 44f, UiRect.Center(84f, 66f, y: 5f));
        // Separate from the disc, whose colour depends on the chapter.
        var padlock = Kit.Picture("icon/lock", UiRect.Center(47f, 47f, y: -35f));
        var stars = new List<Image>();
        var plate = Kit.Panel("bar_back", UiRect.At(Align.Bottom, 0f, -21f, 118f, 38f));
        plate.Require<Image>().BlocksTouches = false;
        for (var i = 0; i < 3; i++)
        {
            var star = Kit.Picture("ui/star_full", UiRect.Fill());
            stars.Add(star.Require<Image>());
            plate.Add(new SceneObject("star")
            {
                UiRect.Center(36f, 36f, x: (i - 1) * 34f),
                new Image { Sprite = Art.Sprite("ui/star_empty"), KeepsAspect = true, BlocksTouches = false }, star,
            });
        }
        return new SceneObject("level")
        {
            new UiRect { Anchor = new(0.5f, 0f), AnchoredPosition = position, Size = NodeSize },
            new UiGroup(), picture, button, new ButtonClickEffect_Scale(), number, padlock, plate,
            new ButtonLevelUI { button = button, textLevel = number.Require<Label>(), listStarImage = stars },
            new LevelState(button, padlock, stars, plate),
        }.With(BossLevels.GetBossId(level) is { } boss ? BossLights(boss) : []);
    }

    /// <summary>Returns a violet light and glowing eyes for a boss that the player has not reached yet.</summary>
    private static SceneObject[] BossLights(string boss) =>
    [
        new SceneObject("light")
        {
            UiRect.Center(400f, 320f, x: 137f, y: 51f),
            new Image { Sprite = Art.Sprite("fx/glow"), Material = Material.Additive, Color = Color.Hex("#c04cff"), BlocksTouches = false },
        },
        new SceneObject("eyes") { UiRect.Center(x: 137f, y: 51f), BossShadow.Eyes(boss, new Vector2(210f, 168f)) },
    ];

    /// <summary>Returns the decorations beside the path. Each chapter has three images for them, and shows each of them once.</summary>
    private static IEnumerable<SceneObject> Sights(List<Vector2> positions)
    {
        const float Size = 206f;
        for (var group = 0; group < positions.Count / LevelX.Length; group++)
        {
            // In every group of four levels, there is space to the left of the third level, and to the right of the fourth.
            var isLeft = group % 2 == 0;
            var level = group * LevelX.Length + (isLeft ? 3 : 4);
            var place = positions[level - 1].Y + (isLeft ? -66f : 142f);
            var look = Chapters.GetLook(Chapters.GetChapter(level));
            var at = UiRect.Center(Size, Size, isLeft ? -250f : 262f, place);
            var sight = Kit.Picture($"map/{look.Name}_{group % SightsPerChapter + 1}", at, SightTint);
            var image = sight.Require<Image>();
            image.Material = new Material { Shader = "sunlit" };
            image.Material.SetArea("_Area", image.Sprite!);
            image.Material.Set("_Air", look.Halo);
            yield return sight.With(new Hover { Amplitude = 5f, Speed = 0.9f, Phase = level });
        }
    }

    /// <summary>Returns a sign for the start of each chapter on the map, except the first.</summary>
    private static IEnumerable<SceneObject> Signs(List<Vector2> positions)
    {
        for (var first = Chapters.Levels; first < positions.Count; first += Chapters.Levels)
        {
            var chapter = Chapters.GetChapter(first + 1);
            yield return new SceneObject("sign")
            {
                UiRect.Center(404f, 104f, x: 122f, y: positions[first].Y - 130f), new UiGroup(), new ChapterSign(chapter),
                Kit.Picture("fx/glow", UiRect.Center(620f, 620f), Chapters.GetLook(chapter).Halo.WithAlpha(0.4f)),
                // The panel keeps the text readable while planets scroll past behind it.
                Kit.Panel("panel", UiRect.Fill()),
                Kit.Text(new UiText("chapter x", chapter), 27f, UiRect.Along(Align.Top, 34f, inset: 10f), Kit.Soft),
                Kit.Title(Chapters.GetName(chapter), 40f, UiRect.Along(Align.Bottom, 58f, inset: 9f, margin: 20f)),
            };
        }
    }

    /// <summary>Hides the levels, with their bosses, before they are behind the title.</summary>
    private sealed class HidesBehindTitle : Component
    {
        /// <summary>Height in units of a level above its centre, without and with a boss.</summary>
        private const float Height = 0.62f, HeightWithBoss = 1.26f;

        protected override void OnUpdate()
        {
            for (var i = 0; i < Object.Children.Count; i++)
            {
                var level = Object.Children[i];
                var hasBoss = (i + 1) % LevelX.Length == 0;
                level.Require<UiGroup>().Alpha = GlowingPath.GetOpacity(level.Transform.Position, hasBoss ? HeightWithBoss : Height);
            }
        }
    }

    /// <summary>Shows a padlock on the level until it is unlocked, and the plate with the stars once it has been won.</summary>
    private sealed class LevelState(Button button, SceneObject padlock, List<Image> stars, SceneObject plate) : Component
    {
        protected override void OnUpdate()
        {
            padlock.Active = !button.Interactable;
            // Every win earns the first star.
            plate.Active = stars[0].Object.Active;
        }
    }
}
