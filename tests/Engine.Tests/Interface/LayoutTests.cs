/*
 * Checks where layouts put their children and how they size themselves, comparing screen
 * rectangles with sums worked out from padding, spacing and child sizes. Show runs the first
 * layout, and after a later change one Host.Frame must be enough to update it. Rectangles are
 * left, bottom, width and height on a 720 by 1280 screen with y pointing up, so a column that
 * starts at the top has falling y values. The last test also measures how much a long list draws
 * and allocates.
 */
namespace Engine.Tests.Interface;

public sealed class LayoutTests : InterfaceTest
{
    private static float[] Lefts(SceneObject x) => [.. x.Children.Select(c => ScreenRect(c).Item1)];
    private static float[] Widths(SceneObject x) => [.. x.Children.Select(c => ScreenRect(c).Item3)];

    [Fact]
    public void A_horizontal_layout_arranges_its_children_and_fits_its_size_to_them()
    {
        var row = Show(new SceneObject("row")
        {
            UiRect.Center(),
            new HorizontalLayout { Spacing = 10, Padding = 5 },
            Box("a", 100, 40), Box("b", 50, 80),
            new SceneObject("back") { UiRect.Fill(), new Image() },
        });
        // The width is 100 + 10 + 50 plus 5 of padding on both sides, and the height is the
        // tallest child, 80, plus 10. The row stays centred on (360, 640).
        Assert.Equal((275, 595, 170, 90), ScreenRect(row));
        Assert.Equal((280, 640, 100, 40), ScreenRect(row.Children[0]));
        Assert.Equal((390, 600, 50, 80), ScreenRect(row.Children[1]));
        // A child that fills the whole row is a background, so the layout does not arrange it.
        Assert.Equal(ScreenRect(row), ScreenRect(row.Children[2]));

        row.Children[0].Active = false;
        Host.Frame();
        // An inactive child takes neither room nor spacing: 50 + 10 = 60.
        Assert.Equal((330, 595, 60, 90), ScreenRect(row));
        Assert.Equal((335, 600, 50, 80), ScreenRect(row.Children[1]));
    }

    [Fact]
    public void A_horizontal_layout_grows_and_shrinks_its_children_to_fit_its_width()
    {
        // Rows from several calls lie on top of each other, which does not matter because the
        // screen has no layout that would arrange them.
        SceneObject Row(float width, ChildSize size, Align align = Align.TopLeft) => Show(new SceneObject("row")
        {
            UiRect.At(Align.BottomLeft, 0, 0, width, 50),
            new HorizontalLayout { ChildWidth = size, Align = align },
            Box("a", 100, 10),
            new SceneObject("b") { new LayoutItem { MinWidth = 20, Width = 60 } },
        });
        // The children need 160 of the 400 pixels. The 240 left over stay empty behind them, move
        // in front of them with Align.Right, or are split into 120 for each child with Expand.
        Assert.Equal([0, 100], Lefts(Row(400, ChildSize.Fit)));
        Assert.Equal([240, 340], Lefts(Row(400, ChildSize.Fit, Align.Right)));
        Assert.Equal([220, 180], Widths(Row(400, ChildSize.Expand)));
        // The row is 20 pixels too narrow. Only "b" gives way, from 60 to 40, because its MinWidth
        // allows it.
        Assert.Equal([100, 40], Widths(Row(140, ChildSize.Fit)));

        var grown = Row(400, ChildSize.Fit);
        grown.Children[1].Require<LayoutItem>().GrowWidth = 1f;
        Host.Frame();
        // Only "b" has a GrowWidth, so it takes all 240 spare pixels. With MaxWidth it stops at
        // 200, and the rest is not passed on to "a".
        Assert.Equal([100, 300], Widths(grown));
        grown.Children[1].Require<LayoutItem>().MaxWidth = 200f;
        Host.Frame();
        Assert.Equal([100, 200], Widths(grown));
    }

    [Fact]
    public void Nested_layouts_reach_their_final_size_in_one_frame()
    {
        var text = new Label { Text = "one two three four five six seven eight", Size = 20 };
        var column = Show(new SceneObject("column")
        {
            UiRect.At(Align.TopLeft, 0, 0, 200),
            new VerticalLayout { Padding = 10, Spacing = 5, ChildWidth = ChildSize.Expand },
            new SceneObject("text") { text },
            new SceneObject("row") { new HorizontalLayout { ChildWidth = ChildSize.Expand }, Box("a", 10, 30), Box("b", 10, 30) },
        });
        // The height of the text depends on its wrapped width, and the height of the column on the
        // text, so widths have to be settled before heights within the single frame that Show
        // runs.
        var textHeight = text.Rect.Height;
        Assert.True(textHeight > 40f, "the text wraps into several lines");
        Assert.Equal(180f, text.Rect.Width);
        // 30 is the height of the row, and 25 is the padding of 2 * 10 plus one spacing of 5.
        Assert.Equal(textHeight + 30f + 25f, column.Rect!.Height);
        // The inner row is 180 wide, so both boxes expand to 90 and the second starts at 10 + 90.
        Assert.Equal([10, 100], Lefts(column.Children[1]));

        text.Text = "one";
        Host.Frame();
        Assert.True(text.Rect.Height < textHeight);
        Assert.Equal(text.Rect.Height + 55f, column.Rect.Height);
    }

    [Fact]
    public void A_grid_layout_wraps_its_cells_into_rows()
    {
        var grid = Show(new SceneObject("grid")
        {
            UiRect.At(Align.TopLeft, 0, 0, 320),
            new GridLayout { CellSize = new(100, 50), Spacing = new(10, 20), Padding = 5 },
        });
        for (var i = 0; i < 7; i++) grid.Add(Box($"{i}", 1, 1));
        Host.Frame();
        // Three columns need 3 * 100 + 2 * 10 = 320 pixels, but the padding leaves only 310 of the
        // 320, so there are two. A width of 330 is just enough for three.
        Assert.Equal([5, 115, 5, 115, 5, 115, 5], Lefts(grid));
        grid.Rect!.Width = 330;
        Host.Frame();
        Assert.Equal([5, 115, 225, 5, 115, 225, 5], Lefts(grid));
        Assert.Equal(5 + 50 + 20 + 50 + 20 + 50 + 5, grid.Rect.Height);
        // The seventh cell is in the third row, and a row step is 50 + 20 = 70.
        Assert.Equal(1280 - 5 - 50 - 70 - 70, ScreenRect(grid.Children[6]).Item2);
        grid.Require<GridLayout>().CenterLastRow = true;
        Host.Frame();
        // The last row holds one cell, which moves to the middle column: 5 + 110 = 115.
        Assert.Equal([5, 115, 225, 5, 115, 225, 115], Lefts(grid));
    }

    [Fact]
    public void A_radial_layout_spreads_its_children_around_the_circle()
    {
        var ring = Show(new SceneObject("ring")
        {
            new RadialLayout { Radius = 100 },
            Box("top", 20, 20), Box("right", 20, 20), Box("bottom", 20, 20), Box("left", 20, 20),
        });
        // The children start at the top and go clockwise in steps of 90 degrees, 100 pixels from
        // the centre.
        Assert.Equal([(360, 740), (460, 640), (360, 540), (260, 640)],
            ring.Children.Select(Middle).Select(m => ((int)MathF.Round(m.X), (int)MathF.Round(m.Y))));
    }

    [Fact]
    public void A_long_list_draws_only_its_visible_cells()
    {
        var backend = new CountingBackend();
        FrameRenderer.Backend = backend;
        var list = new SceneObject("list") { new VerticalLayout() };
        for (var i = 0; i < 60; i++)
        {
            var text = new SceneObject("text") { new Label { Text = $"Cell {i}" } };
            list.Add(new SceneObject("cell") { UiRect.Center(600, 80), new Image(), new Button(), text });
        }
        Show(new SceneObject("view") { UiRect.Fill(), new ScrollView(), list });
        Host.Run(1);
        // The visible cells need about 110 quads. All 60 cells would need more than 400.
        Assert.InRange(backend.Quads, 16 * 2, 20 * 15);
        // The run before this has done the work of the first frames, so an unchanged list must now
        // run without any allocation.
        Assert.Equal(0, Host.MeasureAllocatedBytes(() => Host.Run(2)));
    }
}
