/*
 * Checks how anchors, pivots, scales and parents turn into positions on the screen and in the
 * world. Most checks read a rectangle straight after a change, without a frame in between, because
 * positions must be valid at once. Expected values assume a screen of 720 by 1280 pixels with its
 * origin at the bottom left, while world positions start at its centre and count 100 pixels as one
 * unit.
 */
namespace Engine.Tests.Interface;

public sealed class RectTests : InterfaceTest
{
    /// <summary>
    /// The property builds new rects whenever it is read. In the last entry the anchors span half
    /// the width, 360, and SizeDelta is added to that: 360 - 60 = 300. Its pivot is the bottom left
    /// corner, so the offset of 7 is the left edge.
    /// </summary>
    public static TheoryData<string, UiRect, (float, float, float, float)> Places => new()
    {
        { "middle", UiRect.Center(100, 50), (310, 615, 100, 50) },
        { "corner", UiRect.At(Align.TopRight, -20, -30, 64, 64), (636, 1186, 64, 64) },
        { "fill", UiRect.Fill(10, 20, 30, 40), (10, 20, 680, 1220) },
        { "top edge", UiRect.Along(Align.Top, 80, inset: 5, margin: 10), (10, 1195, 700, 80) },
        { "left edge", UiRect.Along(Align.Left, 80, inset: 5), (5, 0, 80, 1280) },
        { "own anchors",
            new UiRect { AnchorMin = new(0, .5f), AnchorMax = new(.5f, .5f), Pivot = new(0, 0),
                SizeDelta = new(-60, 100), AnchoredPosition = new(7, 0) },
            (7, 640, 300, 100) },
    };

    [Theory, MemberData(nameof(Places), DisableDiscoveryEnumeration = true)]
    public void An_element_is_positioned_by_its_anchors(string name, UiRect rect, (float, float, float, float) expected)
    {
        var x = new SceneObject(name) { rect };
        // Added directly and not through Show, which would run a frame first.
        Screen.Add(x);
        // Positions are valid at once, before any layout has run.
        Assert.Equal(expected, ScreenRect(x));
        Host.Frame();
        Assert.Equal(expected, ScreenRect(x));
    }

    [Fact]
    public void An_element_keeps_its_anchored_position_when_its_parent_is_resized()
    {
        var inner = new SceneObject("inner") { UiRect.At(Align.TopRight, 0, 0, 10, 10) };
        var outer = Show(new SceneObject("outer") { UiRect.Center(200, 100), inner });
        Assert.Equal((450, 680, 10, 10), ScreenRect(inner));

        inner.Transform.LocalPosition += new Vector2(-5f, 0f);
        Assert.Equal(new Vector2(-5f, 0f), inner.Rect!.AnchoredPosition);
        outer.Rect!.Size = new Vector2(400f, 100f);
        // The right edge of the parent moves from 460 to 560. The element keeps its distance of 5
        // from it, so its left side is 560 - 5 - 10.
        Assert.Equal((545, 680, 10, 10), ScreenRect(inner));

        // SetParent keeps the position and size of the element on the screen, unless keepWorldPlace is false.
        outer.Transform.LocalScale = new Vector2(2f);
        inner.SetParent(Screen);
        // The doubled parent reaches up to (760, 740), and the offset of 5 and the size of 10 are
        // doubled too: 760 - 10 - 20 = 730.
        Assert.Equal((730, 720, 20, 20), ScreenRect(inner));
        inner.SetParent(outer, keepWorldPlace: false);
        inner.Transform.LocalScale = Vector2.One;
        inner.Rect.AnchoredPosition = Vector2.Zero;
        // Without an offset the element touches the corner of the parent again, at 760 - 20, and
        // takes on its scale of 2.
        Assert.Equal((740, 720, 20, 20), ScreenRect(inner));
    }

    [Fact]
    public void An_object_created_at_a_world_position_ignores_its_anchors()
    {
        var template = new Template<Image>(() => new SceneObject("star") { UiRect.At(Align.TopRight, 0, 0, 20, 20), new Image() });
        var star = template.Create(new Vector2(1f, 2f), parent: Screen);
        Assert.Equal(new Vector2(1f, 2f), star.Transform.Position);
        Host.Frame();
        // The layout of the frame must not pull the star back to its anchor in the corner.
        Assert.Equal(1f, star.Transform.Position.X, 0.0001f);

        star.Transform.LocalScale = Vector2.Zero;
        Assert.Null(Ui.TopmostAt(Ui.ScreenCenter));
    }

    [Fact]
    public void The_world_position_of_a_UI_element_matches_where_it_is_drawn()
    {
        var x = Show(Box("x", 10, 10));
        x.Rect!.AnchoredPosition = new Vector2(100f, -200f);
        Assert.Equal(new Vector2(1f, -2f), x.Transform.Position);

        // An element on a canvas in camera space moves with the camera.
        var camera = Host.Add(new SceneObject("camera") { new Camera { Height = 6.4f } });
        var near = Host.Add(new SceneObject("near") { new Canvas { Space = CanvasSpace.Camera } });
        var y = Box("y", 10, 10);
        near.Add(y);
        camera.At = new Vector2(5f, 5f);
        Host.Frame();
        Assert.Equal(new Vector2(5f, 5f), y.Transform.Position);
        // The camera shows 6.4 units over 1280 pixels, so a pixel is 0.005 units here and the
        // 10-pixel box is 0.05 wide.
        Assert.Equal(0.05f, y.Rect!.WorldBounds.Width, 0.0001f);
        Assert.Equal(y, Ui.TopmostAt(Ui.ScreenCenter));
    }
}
