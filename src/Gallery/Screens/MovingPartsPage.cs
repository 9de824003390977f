/*
 * Builds a scene of small UI elements that update themselves, next to a world-space enemy with a
 * health bar, and checks their movement in steps. The elements that steps need are created first
 * as local variables, then placed in the scene, and the local functions below capture them. A step
 * changes a source value, such as the open tab, the curve strength or the hit points, waits, and
 * then reads the resulting position, offset, text or scale. The static helpers at the end build
 * the parts that need several nested objects.
 */
using Nimbrel.ViewTabSystem;
using Vantoria.Content.Effects;

namespace Vantoria.Gallery;

/// <summary>Gallery page with small UI elements that are animated or follow something else.</summary>
public static class MovingPartsPage
{
    /// <summary>
    /// Height at the bottom that the list leaves free, so that the enemy and the Hit button are not
    /// covered.
    /// </summary>
    private const float WorldAreaHeight = 330f;

    [Scene("Gallery/moving parts"), Tile("item/magnet", GalleryPart.Screens)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        // Kept in a variable because the same layout object is both placed on the ring and given
        // to the rotator that turns it.
        var ring = new RadialLayout { Radius = 96f };
        var film = new Image { KeepsAspect = true, BlocksTouches = false };
        // One line fits into the 560 wide frame and the other does not, so RunLines can check both
        // cases of the scrolling component.
        var (shortLine, longLine) = (Line("It fits."), Line("This line is far too long for its frame, so it scrolls through it, again and again."));
        // Starts empty, as GameItemAmountDisplayer writes the text. With its format "x{0}", an
        // amount of 3 reads "x3".
        var bombs = Kit.Text("", 34f);
        // The curve rises from 0 to 1 in the middle and falls back to 0, so CurveScale is the
        // height of the arch at its peak.
        var bow = new WarpText { VertexCurve = new(0f, 0.75f, 1f, 0.75f, 0f), CurveScale = 26f };
        // Its width swings between 70 and 250 (160 plus or minus 90) in every frame. The row
        // therefore has to be laid out again each time to keep its neighbour in place.
        var growing = Kit.Panel("button_small_blue", UiRect.Center(80f, 60f));
        var row = Shelf.Row(growing, Kit.Panel("button_small_amber", UiRect.Center(80f, 60f)));
        var tabs = Kit.Tabs("tabs", UiRect.Center(600f, 130f), "one", Page("one"), Page("two"), Page("three"));
        var focus = new SceneObject("focus")
        {
            UiRect.Center(10f, 10f), new Image { Sprite = Art.Sprite("ui/frame_select"), BlocksTouches = false },
            new FocusButtonTab { viewTab = tabs.Require<ViewTab>() },
        };
        // Target also returns the transform of the bar's fill, which FollowAmounts reads later.
        var (frame, target) = (World(), Target(out var bar));
        return
        [
            new SceneObject("page")
            {
                new GalleryPage
                {
                    About = "Everything moves by itself. Change the tabs, take a bomb, hit the enemy.",
                    Steps =
                    [
                        new("the highlight follows the open tab", FollowTabs),
                        new("only lines that are too long scroll", RunLines),
                        new("the curve of the title follows its strength, and can be disabled", Bend),
                        new("amounts and bars follow their values", FollowAmounts),
                        new("the frame in the world fits the camera", () => Expect.That(
                            Vector2.Distance(frame.Rect!.Size * frame.Transform.WorldScale, new Vector2(7.2f, 12.8f)) < 0.01f,
                            "the frame to be as large as the play area")),
                    ],
                },
            },
            new SceneObject("camera") { new Camera() },
            Sky.Build(),
            frame, target,
            new SceneObject("screen")
            {
                new Canvas(),
                Kit.List(UiRect.Fill(0f, WorldAreaHeight, 0f, GalleryFrame.Height),
                    new VerticalLayout { Spacing = 18f, Padding = new Padding(24f, 22f), ChildWidth = ChildSize.Expand },
                    Shelf.Section("Curved", Kit.Text($"A curved title", 52f, UiRect.Center(560f, 96f), Kit.Gold).With(bow)),
                    Shelf.Row(
                        Shelf.Section("Rotating", new SceneObject("ring")
                        {
                            UiRect.Center(270f, 270f), ring, new RadialLayoutRotator { radialLayout = ring, rotationSpeed = 30f },
                        }
                            .With([.. Enumerable.Range(1, 6).Select(i => Kit.Picture($"item/evolution_stone_{i}", UiRect.Center(66f, 66f)))])),
                        Shelf.Section("Frame by frame", new SceneObject("film")
                        {
                            UiRect.Center(250f, 270f), film, new ImageSpriteSequence { image = film,
                                listSprite = [.. Art.Sprites("fx/lightning_", 4)], duration = 0.4f },
                        })),
                    Shelf.Section("Scrolling", shortLine, longLine),
                    Shelf.Section("Followed by a highlight", Kit.Group("followed", UiRect.Center(600f, 130f), tabs, focus)),
                    Shelf.Section("Layout rebuilt every frame", row.With(new ForceRebuildLayoutImmediateUpdater(),
                        new EveryFrame(() => growing.Rect!.Size = new Vector2(160f + 90f * MathF.Sin(Time.UnscaledNow * 2f), 60f)))),
                    Shelf.Section("Owned", Shelf.Row(Kit.Picture("item/boom", UiRect.Center(70f, 70f)),
                        bombs.With(new GameItemAmountDisplayer { id = "boom", textAmount = bombs.Require<Label>(), textAmountFormat = "x{0}" }),
                        Kit.RoundButton("icon/plus", () => GameItemDI.PlusItem("boom", 1f), Tone.Amber)))),
                Kit.Button($"Hit", Hit, Tone.Red, UiRect.At(Align.Bottom, 170f, 90f, 180f, 90f)),
            },
        ];

        // Takes 50 points per hit and refills to 200 when the target is at 0. From full, the
        // values are 150, 100, 50, 0 and then 200 again.
        void Hit()
        {
            var stats = target.Require<ObjectAttribute>().ListAttribute;
            var left = stats.GetFillValue(AttributeId.Hp);
            stats.SetFillValue(AttributeId.Hp, left > 0f ? left - 50f : 200f);
        }

        System.Collections.IEnumerator FollowTabs()
        {
            // Tab "one" is open at the start, so beginning with "three" makes the first opening a
            // real change, as are the two after it.
            foreach (var id in new[] { "three", "one", "two" })
            {
                tabs.Require<ViewTab>().Open(id);
                yield return new WaitRealSeconds(1f);
                var button = tabs.Require<ViewTab>().GetTab(id)!.button!;
                // Compares world positions with a small tolerance, because the highlight moves to
                // the button and need not land on exactly the same value.
                Expect.That(Vector2.Distance(focus.Transform.Position, button.Transform.Position) < 0.05f, $"the highlight at \"{id}\"");
            }
        }

        System.Collections.IEnumerator RunLines()
        {
            // Both start positions are taken before the wait. Afterwards the short line must be at
            // exactly the same place, while any shift of the long line is enough.
            var (shortLineX, longLineX) = (TextOf(shortLine).AnchoredPosition.X, TextOf(longLine).AnchoredPosition.X);
            yield return new WaitRealSeconds(0.5f);
            Expect.Equal(shortLineX, TextOf(shortLine).AnchoredPosition.X, "the position of the short line");
            Expect.That(TextOf(longLine).AnchoredPosition.X != longLineX, "the long line to scroll");
        }

        System.Collections.IEnumerator Bend()
        {
            // The second case keeps the strength at 60 but disables the effect, so it shows that
            // the offsets are removed. The last case brings back the initial strength of 26 and
            // leaves the effect enabled.
            foreach (var (strength, isOn) in new[] { (60f, true), (60f, false), (26f, true) })
            {
                (bow.CurveScale, bow.Enabled) = (strength, isOn);
                yield return new WaitRealSeconds(0.3f);
                // Starts at 0, so only upward offsets count. An enabled curve may miss its
                // strength by less than a tenth, which is 6 at 60, while a disabled one must give
                // exactly 0.
                var highest = 0f;
                foreach (ref var glyph in bow.Object.Label().Glyphs) highest = MathF.Max(highest, glyph.Offset.Y);
                Expect.That(isOn ? MathF.Abs(highest - strength) < strength * 0.1f : highest == 0f, $"a height of {(isOn ? strength : 0f)}");
            }
        }

        System.Collections.IEnumerator FollowAmounts()
        {
            GameItemDI.PlusItem("boom", 2f);
            // Expects a target with its full 200 points: one hit leaves 150, and 150 / 200 is the
            // 0.75 checked below.
            Hit();
            // The displays follow their values frame by frame, so they get one frame to catch up.
            yield return null;
            // Compares with the stored amount instead of a fixed number, so bombs taken by hand
            // before the step do no harm.
            Expect.Equal($"x{GameItemDI.GetAmountInt("boom")}", bombs.Label().Text, "the displayed number of bombs");
            Expect.Equal(0.75f, bar.LocalScale.X, "the fill of the bar");
        }
    });

    private static TabPage Page(string id) => new(id, $"{id}", () => Kit.Note($"Page {id}", at: UiRect.Fill(), align: Align.Center));

    /// <summary>
    /// Relies on the child name "text" that Line gives to its label.
    /// </summary>
    private static UiRect TextOf(SceneObject line) => line.Find("text")!.Rect!;

    private static SceneObject Line(string words)
    {
        // The same rectangle is the size of the masked frame and the parent that
        // ScrollWhenOverflow measures the text against.
        var frame = UiRect.Center(560f, 60f);
        var text = Kit.Note($"{words}", 30f, UiRect.At(Align.Left)).Named("text");
        // With wrapping on, a long text would break into several lines instead of growing wider
        // than its frame, and nothing would scroll.
        text.Require<Label>().Wraps = false;
        return new SceneObject("line") { frame, new Mask(), text.With(new ScrollWhenOverflow { parent = frame, scrollSpeed = 160f }) };
    }

    /// <summary>A canvas in world space with a frame around the camera's visible area.</summary>
    private static SceneObject World() => new("world")
    {
        new Canvas { Space = CanvasSpace.World }, new WorldCanvasFitter(),
        new SceneObject("edge") { UiRect.Fill(10f), new Image { Sprite = Art.Sprite("ui/frame_select"), BlocksTouches = false } },
    };

    /// <summary>
    /// Builds the enemy with its health attribute and a bar above it. The out parameter is the
    /// fill's transform, which ObjectHpBarSmall scales with the hit points.
    /// </summary>
    private static SceneObject Target(out Transform bar)
    {
        var fill = new SceneObject("fill")
        {
            new SpriteRenderer { Sprite = Art.Sprite("ui/white"), Color = Color.Hex("#52e06a"), Order = BattleOrder.Bars },
        };
        bar = fill.Transform;
        var holder = new SceneObject("bar") { new ObjectHpBarSmall { fillTransform = bar }, fill }.Placed(0f, 0.8f);
        // The size of the bar is set on the holder, so the fill's own X scale stays a plain
        // fraction from 0 to 1.
        holder.Transform.LocalScale = new Vector2(9f, 0.7f);
        var target = new SceneObject("target")
        {
            new ObjectAttribute { id = "target", listAttributeNormal = new(new Attribute(AttributeId.Hp, 200f) { FillValue = 200f }) },
            new SpriteRenderer { Sprite = Art.Sprite("enemy/scout"), Order = BattleOrder.Enemy },
            holder,
        };
        // Places the enemy low in the view, in the strip that the list leaves free.
        return target.Placed(-1.3f, -4.9f);
    }
}
