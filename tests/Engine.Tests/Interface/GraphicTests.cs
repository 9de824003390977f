/*
 * Checks what the UI draws by reading the vertices and commands of the last frame from a recording
 * backend, or the glyphs of a label directly. The constructor installs that backend before the
 * test body runs, and a frame must have run since the last change for its data to be current. Four
 * vertices in a row form a quad, in drawing order, with positions in world units of 100 pixels
 * around the centre of the screen. The tests cover fills, mirrors, groups, masks, drawing errors
 * and world views, then the parsing, wrapping, shrinking and colouring of text.
 */
namespace Engine.Tests.Interface;

public sealed class GraphicTests : InterfaceTest
{
    private readonly CountingBackend backend = new();

    /// <summary>
    /// The backend is a static property, so it is set again for each test; otherwise frames would
    /// go to the backend of an earlier one.
    /// </summary>
    public GraphicTests() => FrameRenderer.Backend = backend;

    /// <summary>
    /// The four border widths differ, so the fill test also covers an uneven frame.
    /// </summary>
    private static readonly Sprite Framed = new() { Name = "framed", Texture = Texture.White, PixelSize = new(60, 60), Border = new(20, 10, 15, 25) };

    /// <summary>Draws a frame and returns the total area of its quads in square pixels.</summary>
    private float DrawnArea()
    {
        // Each quad adds its signed area by the shoelace formula. The factor is negative because
        // the corners run clockwise, and 10,000 turns square units into square pixels: a quad of 2
        // by 1 units gives 20,000. Overlapping quads are counted twice.
        Host.Frame();
        var v = backend.Last.Vertices;
        var sum = 0f;
        for (var i = 0; i < v.Length; i += 4)
            for (var j = 0; j < 4; j++)
                sum += (v[i + j].Position.X * v[i + (j + 1) % 4].Position.Y - v[i + (j + 1) % 4].Position.X * v[i + j].Position.Y) * -0.5f;
        return sum * 10_000f;
    }

    [Theory, CombinatorialFill]
    public void The_fill_amount_is_the_visible_fraction_of_an_image(FillFrom from, float amount, bool framed)
    {
        Show(new SceneObject("image")
        {
            UiRect.Center(200, 100),
            new Image { Sprite = framed ? Framed : null, FillFrom = from, FillAmount = amount },
        });
        // Only multiples of a quarter are tested, because the area of other radial fills is not exact.
        Assert.Equal(200f * 100f * amount, DrawnArea(), 5f);
    }

    [Theory]
    [InlineData(FillFrom.Clock, 50f)]
    [InlineData(FillFrom.CounterClock, -50f)]
    public void A_radial_fill_starts_at_the_top_and_runs_in_the_given_direction(FillFrom from, float middle)
    {
        Show(new SceneObject("image") { UiRect.Center(200, 200), new Image { FillFrom = from, FillAmount = 0.25f } });
        Host.Frame();
        var corners = backend.Last.Vertices.ToArray().Select(v => v.Position * FrameRenderer.PixelsPerUnit).ToList();
        // A quarter of a 200-pixel square is a 100-pixel square. Clockwise from the top it covers
        // the upper right, with its centre at (50, 50); the other way it covers the upper left, at
        // (-50, 50).
        Assert.Equal((middle, 50f), (MathF.Round(corners.Average(c => c.X)), MathF.Round(corners.Average(c => c.Y))));
    }

    /// <summary>
    /// Combines each fill direction with five amounts, with and without a border, which makes ten
    /// rows per direction.
    /// </summary>
    private sealed class CombinatorialFill : Xunit.v3.DataAttribute
    {
        public override ValueTask<IReadOnlyCollection<ITheoryDataRow>> GetData(
            System.Reflection.MethodInfo method, Xunit.Sdk.DisposalTracker tracker) =>
            new([.. from fill in Enum.GetValues<FillFrom>()
                    from amount in new[] { 0f, 0.25f, 0.5f, 0.75f, 1f }
                    from framed in new[] { false, true }
                    select new TheoryDataRow(fill, amount, framed)]);

        /// <summary>
        /// The rows are produced when the test runs and not listed during discovery.
        /// </summary>
        public override bool SupportsDiscoveryEnumeration() => false;
    }

    [Fact]
    public void A_mirror_element_shows_a_copy_of_another_element()
    {
        var shown = Show(new SceneObject("faded") { UiRect.Center(300, 300), new UiGroup { Alpha = 0.2f }, Box("box", 100, 60) }).Children[0];
        Show(new SceneObject("mirror") { UiRect.Center(100, 60, 150, 400), new Mirror { Subject = shown } }).Transform.LocalScale = new Vector2(2f);
        Host.Frame();
        // The first four vertices belong to the box itself and the next four to its copy.
        var corners = backend.Last.Vertices[4..8].ToArray();
        // The mirror is centred at (1.5, 4) units and doubled to 2 by 1.2 units, hence these
        // corners. Its alpha is 1 because the fade of the subject's own group does not apply to
        // the copy.
        Assert.Equal((new Vector2(0.5f, 3.4f), new Vector2(2.5f, 4.6f), 1f),
            (corners[0].Position, corners[2].Position, corners[0].Tint.W));
    }

    [Fact]
    public void A_UiGroup_fades_all_its_descendants_and_a_Mask_clips_them()
    {
        var image = new SceneObject("image") { UiRect.Center(100, 100), new Image { Color = new Color(1f, 0f, 0f, 0.5f) } };
        var group = Show(new SceneObject("group") { UiRect.Center(300, 300), new UiGroup { Alpha = 0.5f }, new Mask(), image });
        // The alphas multiply, 0.5 * 0.5 = 0.25, and the colour is premultiplied, so red becomes
        // 0.25 as well.
        Assert.Equal(new Vector4(0.25f, 0f, 0f, 0.25f), backend.Last.Vertices[0].Tint);
        // Clip rectangles are measured in a space where the screen height of 1280 pixels is 2
        // units.
        Assert.Equal(300f / 1280f * 2f, backend.Last.Commands[0].Clip.Height, 0.001f);
        group.Require<UiGroup>().Alpha = 0f;
        Host.Frame();
        Assert.Equal(0, backend.Quads);
        // A fully faded group draws nothing, yet its elements can still be hit.
        Assert.Equal(image, Ui.TopmostAt(Ui.ScreenCenter));
    }

    /// <summary>
    /// Throws on each draw, to show that the error stays with this one element.
    /// </summary>
    private sealed class Broken : Graphic
    {
        protected internal override void Draw(DrawList list, in Matrix3x2 place, float alpha) =>
            throw new InvalidOperationException("a picture of the game failed");
    }

    [Fact]
    public void An_element_that_fails_to_draw_does_not_affect_the_others()
    {
        var broken = new SceneObject("broken") { UiRect.Center(50, 50), new Broken(), Box("below it", 20, 20) };
        Show(new SceneObject("window") { UiRect.Center(100, 100), new Mask(), broken });
        Show(Box("beside it", 200, 200));
        // The child of the broken element and the box beside the window are both drawn: 400 +
        // 40,000 square pixels.
        Assert.Equal(20f * 20f + 200f * 200f, DrawnArea(), 1f);
        // The mask's clip must end with the window even though drawing failed inside it, or later
        // elements would be cut off.
        Assert.Equal(DrawList.Everything, backend.Last.Commands[^1].Clip);
        Assert.All(Host.Errors, e => Assert.Contains("a picture of the game failed", e));
    }

    [Fact]
    public void A_WorldView_draws_its_renderers_between_other_UI_elements()
    {
        var dot = new Sprite { Name = "dot", Texture = Texture.White, PixelSize = new(50, 50) };
        var ship = new SceneObject("ship")
        {
            new SceneObject("body") { new SpriteRenderer { Sprite = dot } },
            new SceneObject("wings") { new SpriteRenderer { Sprite = dot, Order = -1, Size = new(2f, 0.1f) } },
        };
        var source = Show(new SceneObject("card")
        {
            UiRect.Center(100, 100, y: -300),
            new Image(),
            new SceneObject("stage") { new UiRect(), new WorldView(), ship },
        });
        // Widths of the quads in drawing order, from opposite corners. The three quads have
        // different widths, so the list shows which came first.
        float[] Widths() => [.. Enumerable.Range(0, backend.Quads)
            .Select(i => MathF.Round((backend.Last.Vertices[i * 4 + 2].Position.X - backend.Last.Vertices[i * 4].Position.X) * 100f))];
        // The card's image comes first, then the wings before the body because of their lower
        // Order, although they come later in the tree.
        Assert.Equal([100f, 200f, 50f], Widths());
        source.Active = false;
        Host.Frame();
        Assert.Empty(Widths());

        // A renderer that is moved out of a WorldView, or into one, is drawn only once per frame.
        source.Active = true;
        ship.SetParent(null);
        Host.Frame();
        // Outside the WorldView the ship belongs to the world, which is drawn before the UI.
        Assert.Equal([200f, 50f, 100f], Widths());
        ship.SetParent(source.Find("stage"));
        Host.Frame();
        Assert.Equal([100f, 200f, 50f], Widths());
    }

    /// <summary>
    /// The callback runs before the label is shown, so its settings already count in the first
    /// layout. Labels from earlier calls stay on the screen.
    /// </summary>
    private Label AddLabel(string text, float width = 300, float height = 100, Action<Label>? with = null)
    {
        var label = new Label { Text = text, Size = 30 };
        with?.Invoke(label);
        Show(new SceneObject("text") { UiRect.Center(width, height), label });
        return label;
    }

    /// <summary>
    /// Counts the different baselines, since glyphs of one line share the same Pen.Y.
    /// </summary>
    private static int CountLines(Label label)
    {
        var found = new HashSet<float>();
        foreach (ref var glyph in label.Glyphs) found.Add(glyph.Pen.Y);
        return found.Count;
    }

    /// <summary>
    /// The number is the count of glyphs: spaces have one, but valid tags and the line break do
    /// not. The unknown colour leaves its 16 tag characters in the text, plus "a" and "&lt;", which
    /// makes 18.
    /// </summary>
    [Theory]
    [InlineData("<color=red>ab</color>", 2)]
    [InlineData("<size=50%>a<b>b</b></size><br>c", 3)]
    [InlineData("<color=#12ab34ff>a<color=yellow>b</color>c</color>", 3)]
    [InlineData("3 < 5 > 2", 9)]
    [InlineData("<color=nonsense>a<", 18)]
    [InlineData("Phượng", 6)]
    public void Valid_text_tags_are_applied_and_invalid_ones_are_shown_as_text(string text, int characters) =>
        Assert.Equal(characters, AddLabel(text).Glyphs.Length);

    [Fact]
    public void A_size_tag_applies_until_it_is_closed()
    {
        var glyphs = AddLabel("a<size=60>b<size=50%>c</size>d</size>e").Glyphs.ToArray();
        // A percentage refers to the label's own size of 30 and not to the enclosing tag, so 50%
        // inside 60 gives 15. Closing a tag returns to the size around it.
        Assert.Equal([30f, 60f, 15f, 60f, 30f], glyphs.Select(g => g.Size));
    }

    [Fact]
    public void Long_text_wraps_at_spaces_and_shrinks_if_allowed()
    {
        const string Words = "Chiến hạm của bạn đã sẵn sàng cất cánh";
        Assert.Equal(1, CountLines(AddLabel(Words, width: 2000)));
        var wrapped = AddLabel(Words);
        Assert.Equal(2, CountLines(wrapped));
        // The label is 300 wide around 0, so visible glyphs must stay between -150 and 150.
        // Invisible ones may stick out.
        foreach (ref var glyph in wrapped.Glyphs)
            Assert.True(!glyph.IsVisible || glyph.Pen.X >= -150f && glyph.Pen.X + glyph.Width <= 150f);
        Assert.Equal(1, CountLines(AddLabel(Words, with: x => x.Wraps = false)));

        var shrunk = AddLabel(Words, width: 300, height: 36, with: x => x.MinSize = 10);
        Assert.InRange(shrunk.ShownSize, 12f, 24f);
        // The text cannot fit into this box, so the size stops at MinSize.
        Assert.Equal(10f, AddLabel(Words, width: 30, height: 10, with: x => x.MinSize = 10).ShownSize);
        // A long word shrinks instead of being split.
        Assert.Equal(1, CountLines(AddLabel("Congratulations", width: 120, with: x => x.MinSize = 10)));
    }

    [Fact]
    public void A_gradient_has_the_same_colours_at_the_same_height_in_every_character()
    {
        AddLabel("Agế", with: x => (x.Color, x.BaselineColor) = (Color.White, Color.Black));
        Host.Frame();
        var corners = backend.Last.Vertices.ToArray();
        // The capitals are centred vertically, so the baseline lies half a cap height below the
        // middle: half of the size 30 times CapHeight.
        var baseline = -15f * Font.Heavy.CapHeight;
        foreach (var corner in corners)
        {
            var height = corner.Position.Y * FrameRenderer.PixelsPerUnit - baseline;
            // The tint runs from black at the baseline to white at cap height and continues beyond
            // both. A corner below the baseline must have a negative value, and one above cap
            // height more than 1.
            Assert.Equal(height / (30f * Font.Heavy.CapHeight), corner.Tint.X, 0.01f);
            Assert.Equal(1f, corner.Tint.W, 0.01f);
        }
        Assert.Equal(12, corners.Length);
    }

    [Theory]
    [InlineData("Play", 1, 30f)]
    [InlineData("Chơi lại lần nữa", 1, 22f)]
    [InlineData("Chiến hạm của bạn đã sẵn sàng cất cánh", 2, 14f)]
    public void Text_on_a_button_shrinks_before_it_wraps(string words, int lines, float atLeast)
    {
        var label = new Label { Text = words, MinSize = 10f };
        var line = new SceneObject("words") { new UiRect(), label };
        Show(new SceneObject("face") { UiRect.Center(200f, 50f), new HorizontalLayout { Align = Align.Center }, line });
        Assert.True(label.Rect.Width <= 200f && label.Rect.Height <= 50f, $"{label.Rect.Size}");
        Assert.Equal(lines, CountLines(label));
        // The lower limits make sure that the text does not shrink further than it has to; "Play"
        // must keep the full 30.
        Assert.InRange(label.ShownSize, atLeast, 30f);
    }
}
