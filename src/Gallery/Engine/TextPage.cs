/*
 * Shows labels with outlines, tags, alignments and limited space, one shelf section for each
 * topic. Most sections are fixed once built, but Titles has a waving text and Widths has a slider
 * that narrows two panels. The Squeeze step moves that slider and checks that the Vietnamese text
 * shrinks and then returns to full size. It finds its label by comparing texts, so the constant,
 * Widths and the step depend on each other.
 */
using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Gallery page that demonstrates the features of labels, in both languages of the game.</summary>
public static class TextPage
{
    private const string English = "The commander's fleet is ready: choose a battle and defend the galaxy.";
    /// <summary>
    /// Squeeze looks for a label with exactly this text, so the label must show it unchanged.
    /// </summary>
    private const string Vietnamese = "Hạm đội của chỉ huy đã sẵn sàng: hãy chọn trận đấu và bảo vệ thiên hà.";

    [Scene("Gallery/text"), Tile("icon/edit", GalleryPart.Engine)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new GalleryPage
            {
                About = "Outlines, tags, wrapping and texts that shrink to fit, in Vietnamese and English.",
                Steps = [new("squeeze the texts", Squeeze)],
            },
        },
        Shelf.Of("space_blue", Titles(), Widths(), Tags(), Alignments()),
    ]);

    private static SceneObject Titles()
    {
        var wave = Kit.Text($"Chiến thắng rực rỡ!", 62f, color: Kit.Gold);
        // Wave gets the label from its own object, so it has to be added to the text itself and
        // not to a parent.
        wave.Add(new Wave());
        // A width of 0 draws no outline, and the outline colour then makes no difference.
        SceneObject Styled(string text, string color, string outline, float width)
        {
            var title = Kit.Text($"{text}", 40f, color: Color.Hex(color));
            var label = title.Require<Label>();
            (label.OutlineColor, label.OutlineWidth) = (Color.Hex(outline), width);
            return title;
        }
        return Shelf.Section("Colours and outlines",
            wave,
            Shelf.Grid(2, 56f,
                Styled("No outline", "#ffffff", "#000000", 0f), Styled("Không viền", "#b8c8ff", "#000000", 0f),
                Styled("Thin", "#ffffff", "#2a7bff", 2f), Styled("Mảnh", "#ffffff", "#e0305a", 2f),
                Styled("Thick", "#ffd257", "#7a2c00", 6f), Styled("Đậm", "#9cff7a", "#0a4a1c", 6f)));
    }

    private static SceneObject Widths()
    {
        var english = Squeezed("English", English);
        var vietnamese = Squeezed("Tiếng Việt", Vietnamese);
        // Maps the slider's 0 to 1 to a width of 200 to 616. The upper end equals the width that
        // Squeezed gives its panels, so the start value of 1 matches what is shown before the
        // first move.
        var slider = Kit.Slider(1f, fraction =>
        {
            foreach (var box in new[] { english, vietnamese }) box.Require<LayoutItem>().Width = 200f + 416f * fraction;
        }, UiRect.Center(480f, 64f));
        return Shelf.Section("Wrapping and auto-size",
            Shelf.Row(slider), Shelf.Row(english), Shelf.Row(vietnamese),
            Kit.Note($"The text wraps first, then shrinks if there is no space for more lines.", 22f, align: Align.Center));
    }

    /// <summary>
    /// The font size of 36 is the upper limit that Squeeze compares with, so both must change
    /// together.
    /// </summary>
    private static SceneObject Squeezed(string name, string text) =>
        Kit.Panel("panel_inner", UiRect.Center(616f, 132f), new LayoutItem { Width = 616f },
            Kit.Text($"{text}", 36f, UiRect.Fill(20f, 12f, 20f, 12f))).Named(name);

    private static readonly string[] Samples =
    [
        "<color=#ff7a9c>Kẻ địch</color> and <color=#38e0ff>friends</color>",
        "<sprite=item/coin> 1,250   <sprite=item/gem> 40",
        "<size=150%>Lớn</size>, normal, <size=70%>nhỏ</size>",
        "Hãy <b>cẩn thận</b>, commander",
    ];

    /// <summary>Shows each sample text twice: with its tags as written, and as the game displays it.</summary>
    private static SceneObject Tags()
    {
        var section = Shelf.Section("Tags in a text");
        foreach (var sample in Samples)
        {
            var written = Kit.Note($"{sample}", 20f, align: Align.Center);
            // With rich text off, the label prints the tags as plain characters instead of
            // applying them.
            written.Require<Label>().IsRich = false;
            var shown = Kit.Note($"{sample}", 34f, align: Align.Center);
            shown.Require<Label>().Color = Color.White;
            section.Add(Kit.Panel("panel_inner", new UiRect(),
                new VerticalLayout { Spacing = 6f, Padding = new Padding(16f, 14f), ChildWidth = ChildSize.Expand }, shown, written));
        }
        return section;
    }

    private static SceneObject Alignments()
    {
        // Listed row by row for a grid of three columns, so each card lies where its own text is
        // aligned: top left first, bottom right last.
        Align[] alignments = [Align.TopLeft, Align.Top, Align.TopRight, Align.Left, Align.Center, Align.Right, Align.BottomLeft, Align.Bottom,
            Align.BottomRight];
        return Shelf.Section("Alignment", Shelf.Grid(3, 110f,
            [.. alignments.Select(place =>
                Kit.Panel("panel_inner", new UiRect(), Kit.Text($"{place}", 24f, UiRect.Fill(16f, 12f, 16f, 12f), align: place)))]));
    }

    private static IEnumerator Squeeze()
    {
        var slider = Scenes.Find<Slider>()!;
        var label = Scenes.FindAll<Label>().First(x => x.Text == Vietnamese);
        // Slides to the narrowest width within a second, through the slider's own Value, so the
        // panels change in the same way as when a player drags it.
        yield return Tweens.To(slider, x => x.Value, (x, v) => x.Value = v, 0f, 1f).WaitForCompletion();
        // The layout may react only in the next frame, so ShownSize is read one frame later.
        yield return null;
        Expect.That(label.ShownSize < 36f, "the text to have shrunk");
        yield return Tweens.To(slider, x => x.Value, (x, v) => x.Value = v, 1f, 1f).WaitForCompletion();
        yield return null;
        // The slider ends at 1 again, where the page started, so the step can be repeated.
        Expect.Equal(36f, label.ShownSize, "the size with enough space");
    }

    /// <summary>Swings the glyphs of its label one after another.</summary>
    private sealed class Wave : Component
    {
        /// <summary>
        /// Offset and angle are set from the current time and not added up, so a skipped frame does
        /// no harm and new glyphs join in at the right place.
        /// </summary>
        protected override void OnUpdate()
        {
            var glyphs = Get<Label>()!.Glyphs;
            for (var i = 0; i < glyphs.Length; i++)
            {
                // Each glyph lags 0.45 radians behind the one before, about 0.11 s at this speed,
                // so a full wave spans about 14 glyphs.
                var swing = MathF.Sin(Time.Now * 4f - i * 0.45f);
                // Height and tilt use the same swing, so a glyph is tilted most at its highest and
                // lowest points, by 4 at an offset of 6.
                glyphs[i].Offset = new Vector2(0f, 6f * swing);
                glyphs[i].Angle = 4f * swing;
            }
        }
    }
}
