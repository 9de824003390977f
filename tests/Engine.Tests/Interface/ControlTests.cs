/*
 * Drives the UI controls (scroll views, scroll bar, slider, toggles, text field, progress bar)
 * with simulated input and checks the state they end up in. A test builds a small element tree,
 * puts it on the screen with Show, which also runs a frame so that the layout is ready, and then
 * feeds touches, wheel steps, text or keys. Press, Move and Release each run one frame, while
 * Host.Run lets inertia, springs and animations play out. Expected positions follow from the sizes
 * given in the test, in pixels of a 720 by 1280 screen whose centre is (360, 640).
 */
namespace Engine.Tests.Interface;

public sealed class ControlTests : InterfaceTest
{
    /// <summary>
    /// Shared by the buttons of all cells made by AddList. xUnit creates a new instance for each
    /// test, so it starts at zero.
    /// </summary>
    private int clicks;

    /// <summary>
    /// Builds a 400 by 500 view over a column of 100-pixel cells, so the scroll range is cells *
    /// 100 - 500: 20 cells give 1500. The offset grows from 0 at the top, where VerticalPosition is
    /// 1, to the full range at the bottom, where it is 0.
    /// </summary>
    private (ScrollView, SceneObject) AddList(int cells)
    {
        var content = new SceneObject("content") { new VerticalLayout() };
        for (var i = 0; i < cells; i++)
            content.Add(new SceneObject($"{i}") { UiRect.Center(400, 100), new Image(), new Button { Clicked = { () => clicks++ } } });
        var view = new ScrollView();
        Show(new SceneObject("view") { UiRect.Center(400, 500), view, content });
        return (view, content);
    }

    [Fact]
    public void Dragging_a_button_in_a_list_scrolls_the_list_without_clicking_the_button()
    {
        var (view, content) = AddList(20);
        Assert.Equal(new Vector2(0f, 1500f), view.Range);
        Assert.Equal(1f, view.VerticalPosition);

        Press(Ui.ScreenCenter);
        // The drag is split into steps of 20 pixels with a frame for each, so the list sees a
        // steady speed that can carry on after the release.
        for (var i = 1; i <= 10; i++) Move(Ui.ScreenCenter + new Vector2(0f, i * 20f));
        // The finger travels 200 pixels, and up to 30 of them may be lost before the list follows.
        Assert.InRange(view.Offset.Y, 170f, 200f);
        Release(Ui.ScreenCenter + new Vector2(0f, 200f));
        Assert.Equal(0, clicks);
        var released = view.Offset.Y;
        Host.Run(3);
        Assert.True(view.Offset.Y > released + 50f, "the list keeps moving after its release");
        Assert.Equal(content.Rect!.AnchoredPosition.Y, view.Offset.Y);

        // The middle of the view lies 250 pixels below its top, so this picks the cell shown
        // there. An offset of 320 gives (320 + 250) / 100 = 5, the cell that spans 500 to 600. A
        // cell outside the view could not be tapped.
        Tap(content.Children[(int)((view.Offset.Y + 250f) / 100f)]);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_list_dragged_beyond_its_end_springs_back()
    {
        var (view, _) = AddList(20);
        Press(Ui.ScreenCenter);
        for (var i = 1; i <= 10; i++) Move(Ui.ScreenCenter - new Vector2(0f, i * 20f));
        // The list starts at its top end, so pulling it down gives a negative offset. It must lag
        // behind the finger: without resistance the offset would be about -200.
        Assert.InRange(view.Offset.Y, -150f, -40f);
        Release(Ui.ScreenCenter - new Vector2(0f, 200f));
        Host.Run(1.5);
        Assert.Equal(0f, view.Offset.Y);

        Input.FeedPointer(Ui.ScreenCenter);
        Input.FeedWheel(-1f);
        Host.Run(1);
        // One wheel step scrolls by 140 pixels, and a negative step moves towards the end of the
        // list.
        Assert.Equal(140f, view.Offset.Y, 1f);
    }

    [Fact]
    public void The_mouse_wheel_scrolls_the_outer_list_after_the_inner_one_has_reached_its_end()
    {
        // The inner view scrolls only sideways with a range of 600 - 400 = 200. The outer one
        // scrolls only vertically over two 500-pixel elements, so its range is 500.
        var (inner, outer) = (new ScrollView { Horizontal = true, Vertical = false }, new ScrollView());
        var row = new SceneObject("row")
        {
            UiRect.Center(400, 500), inner,
            new SceneObject("content") { new HorizontalLayout(), Box("wide", 600, 500) },
        };
        Show(new SceneObject("page")
        {
            UiRect.Center(400, 500), outer,
            new SceneObject("content") { new VerticalLayout(), row, Box("below", 400, 500) },
        });
        Input.FeedPointer(Ui.ScreenCenter);
        Input.FeedWheel(-2f);
        Host.Run(1);
        // Two steps would be 280 pixels, but the inner view stops at its range of 200. The outer
        // view does not receive the remaining 80; it moves only on the next step, when the inner
        // one can go no further.
        Assert.Equal(200f, inner.Offset.X, 1f);
        Assert.Equal(0f, outer.Offset.Y);
        Input.FeedWheel(-1f);
        Host.Run(1);
        Assert.Equal(140f, outer.Offset.Y, 1f);
    }

    [Fact]
    public void ScrollTo_moves_an_element_to_the_centre_of_the_view()
    {
        var (view, content) = AddList(20);
        view.ScrollTo(content.Children[10].Rect!, 0.2f);
        Host.Run(0.5);
        // Cell 10 has its middle at 1050, and 1050 - 250 puts it in the centre of the view.
        Assert.Equal(800f, view.Offset.Y, 0.1f);
        Assert.Equal(Ui.ScreenCenter.Y, Middle(content.Children[10]).Y, 0.1f);
        view.ScrollTo(content.Children[19].Rect!, 0.2f);
        Host.Run(0.5);
        // Centring the last cell would need an offset of 1950 - 250 = 1700, which is limited to
        // the range of 1500, the bottom end.
        Assert.Equal(0f, view.VerticalPosition, 0.0001f);
        view.ScrollTo(content.Children[0].Rect!, 0.2f);
        Host.Run(0.1);
        // Set while ScrollTo is still running. The position must stay at half of 1500, so the
        // assignment has to end the animation.
        view.VerticalPosition = 0.5f;
        Host.Run(0.5);
        Assert.Equal(750f, view.Offset.Y, 0.1f);
    }

    [Fact]
    public void The_scroll_bar_shows_the_visible_part_and_scrolls_the_list_when_dragged()
    {
        var (view, content) = AddList(20);
        var bar = new SceneObject("bar") { UiRect.Fill(), new Image(), new ScrollBar(view) };
        Show(new SceneObject("track") { UiRect.Center(20, 500, x: 300), bar });
        Host.Frame();
        // The view shows 500 of 2000 pixels, so the bar fills a quarter of its 500-pixel track,
        // 125. At the top of the list it ends at the track's top edge, 890, and so starts at 765.
        Assert.Equal((650f, 765f, 20f, 125f), ScreenRect(bar));

        Press(Middle(bar));
        // The bar can travel 500 - 125 = 375 pixels, so 187.5 is half the way.
        Move(Middle(bar) - new Vector2(0f, 187.5f));
        Assert.Equal(0.5f, view.VerticalPosition, 0.001f);
        // This point is far below the track, so the position must stop at 0.
        Move(Vector2.Zero);
        Assert.Equal(0f, view.VerticalPosition);
        Release(Vector2.Zero);

        // ToArray copies the cells first, because destroying them changes Children during the
        // loop. The four cells left are 400 pixels high and fit into the view, so the bar hides
        // its image.
        foreach (var cell in content.Children.Skip(4).ToArray()) cell.DestroyNow();
        Host.Run(0.1);
        Assert.False(bar.Require<Image>().Enabled);
    }

    [Fact]
    public void A_slider_in_a_list_handles_only_horizontal_drags()
    {
        var slider = new Slider { Min = 0, Max = 10, WholeNumbers = true };
        var content = new SceneObject("content")
        {
            new VerticalLayout(),
            new SceneObject("slider") { UiRect.Center(400, 100), slider }, Box("rest", 400, 2000),
        };
        var view = new ScrollView();
        Show(new SceneObject("view") { UiRect.At(Align.TopLeft, 0, 0, 400, 500), view, content });
        var changes = new List<float>();
        slider.Changed.AddListener(changes.Add);

        Press(new Vector2(40f, 1230f));
        Move(new Vector2(200f, 1230f));
        Release(new Vector2(280f, 1230f));
        // The slider spans x from 0 to 400 for values from 0 to 10, so 40, 200 and 280 give 1, 5
        // and 7.
        Assert.Equal([1f, 5f, 7f], changes);
        Assert.Equal(0f, view.Offset.Y);

        // x = 120 stands for the value 3, but the finger then moves straight up, so the drag
        // belongs to the list and the slider keeps 7.
        Press(new Vector2(120f, 1230f));
        Move(new Vector2(120f, 1260f));
        Move(new Vector2(120f, 1275f));
        Release(new Vector2(120f, 1275f));
        Assert.Equal(7f, slider.Value);
        Assert.True(view.Offset.Y > 5f);
    }

    [Fact]
    public void Only_one_toggle_in_a_group_can_be_on()
    {
        SceneObject Option(string name, bool on = false) => new(name) { UiRect.Center(100, 100), new Toggle { IsOn = on } };
        var group = Show(new SceneObject("group")
        {
            UiRect.Center(), new ToggleGroup(), new HorizontalLayout(),
            Option("a", on: true), Option("b"), Option("c"),
        });
        var toggles = group.Children.Select(x => x.Require<Toggle>()).ToArray();
        Tap(group.Children[2]);
        Assert.Equal([false, false, true], toggles.Select(t => t.IsOn));
        // A tap on the selected toggle leaves it on while AllowsNone is false. Once that is true,
        // the same tap clears the selection.
        Tap(group.Children[2]);
        Assert.Equal([false, false, true], toggles.Select(t => t.IsOn));
        toggles[1].IsOn = true;
        Assert.Equal([false, true, false], toggles.Select(t => t.IsOn));
        group.Require<ToggleGroup>().AllowsNone = true;
        Tap(group.Children[1]);
        Assert.Null(group.Require<ToggleGroup>().Selected);
    }

    [Fact]
    public void A_text_field_accepts_input_only_while_it_is_focused()
    {
        var label = new Label { Align = Align.Left };
        var field = new TextField { Label = label, MaxLength = 5, Accepts = char.IsLetterOrDigit };
        var frame = Show(new SceneObject("field") { UiRect.Center(300, 60), new Image(), field, new SceneObject("text") { UiRect.Fill(10), label } });
        var sent = new List<string>();
        field.Submitted.AddListener(sent.Add);
        Input.FeedText("lost");
        Host.Frame();
        Tap(frame);
        Assert.True(field.IsFocused);
        Input.FeedText("Án <b>123");
        Host.Frame();
        // The space and the angle brackets are not letters or digits and are dropped. The "b"
        // stays, and MaxLength cuts off the 3.
        Assert.Equal("Ánb12", field.Text);
        // The caret starts behind "Ánb12". Two steps left put it after "b", Backspace removes the
        // "b" and Delete removes the "1".
        foreach (var key in new[] { "Left", "Left", "Backspace", "Delete" })
        {
            Input.FeedKey(key, true);
            Input.FeedKey(key, false);
            Host.Frame();
        }
        Assert.Equal("Án2", label.Text);
        // A press outside the field takes the focus away, and that also submits the text.
        Press(new Vector2(5f, 5f));
        Assert.False(field.IsFocused);
        Assert.Equal(["Án2"], sent);
    }

    [Fact]
    public void A_progress_bar_updates_its_fill_and_label_with_and_without_an_animation()
    {
        var fill = new Image();
        var text = new Label();
        var seen = new Follower();
        var bar = new ProgressBar { Max = 50, Fill = fill, Text = text, Targets = { seen }, Seconds = 1f };
        Show(new SceneObject("bar") { bar, seen, new SceneObject("fill") { fill }, new SceneObject("text") { text } });
        bar.Value = 10;
        Assert.Equal((0.2f, "10/50", 0.2f), (fill.FillAmount, text.Text, seen.Last));
        // MoveTo must still advance when game time stands still.
        Time.Scale = 0f;
        // 60 is above Max, so the bar ends at 50.
        bar.MoveTo(60);
        Host.Run(0.5);
        Assert.InRange(bar.Progress, 0.3f, 0.99f);
        Host.Run(0.6);
        Assert.Equal((1f, "50/50", 1f), (fill.FillAmount, text.Text, seen.Last));
        bar.IsInverse = true;
        bar.Progress = 0.25f;
        Assert.Equal(0.75f, fill.FillAmount);
    }

    private sealed class Follower : ProgressTarget
    {
        public float Last;

        public override void UpdateTarget(ProgressBar bar) => Last = bar.Progress;
    }

    [Fact]
    public void RemoveAllListeners_keeps_listeners_added_by_the_template()
    {
        var calls = new List<string>();
        // The collection initializer adds a lasting listener, while AddListener adds one that
        // RemoveAllListeners takes away.
        var clicked = new Listeners { () => calls.Add("template") };
        clicked.AddListener(() => calls.Add("later"));
        clicked.Invoke();
        clicked.RemoveAllListeners();
        clicked.Invoke();
        Assert.Equal(["template", "later", "template"], calls);
    }
}
