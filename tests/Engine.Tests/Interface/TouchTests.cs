namespace Engine.Tests.Interface;

public sealed class TouchTests : InterfaceTest
{
    private int clicks;

    private SceneObject MakeButton(float width = 200, float height = 100, float x = 0) =>
        new("button") { UiRect.Center(width, height, x), new Image(), new Button { Clicked = { () => clicks++ } } };

    [Fact]
    public void FindElementsAt_returns_touchable_elements_from_front_to_back()
    {
        var back = Show(new SceneObject("back") { UiRect.Fill(), new Image { Color = Color.Clear } });
        var panel = Show(new SceneObject("panel") { UiRect.Center(300, 300), new SceneObject("text") { UiRect.Fill(), new Label { Text = "no" } } });
        var found = new List<SceneObject>();
        Ui.FindElementsAt(Ui.ScreenCenter, found);
        Assert.Equal([back], found);

        var area = new SceneObject("area") { UiRect.Fill(), new TouchArea() };
        panel.Add(area);
        var above = Host.Add(new SceneObject("above") { new Canvas { Order = 1 }, Box("popup", 100, 100) }).Children[0];
        Host.Add(new SceneObject("below") { new Canvas { Order = -1 }, Box("hidden", 100, 100) });
        Ui.FindElementsAt(Ui.ScreenCenter, found);
        Assert.Equal(["popup", "area", "back", "hidden"], found.Select(x => x.Name));

        above.Active = false;
        area.Add(new UiGroup { BlocksTouches = false });
        Assert.Equal(back, Ui.TopmostAt(Ui.ScreenCenter));
        back.Active = false;
        Host.Frame();
        Input.FeedPointer(new Vector2(5f, 5f));
        Host.Frame();
        Assert.False(Ui.IsTouchOver);
        Input.FeedTouch(0, TouchPhase.Began, Ui.ScreenCenter);
        Host.Frame();
        Assert.True(Ui.IsTouchOver);
    }

    [Theory]
    [InlineData(50, 0)]
    [InlineData(0, 50)]
    public void Clicks_hit_what_is_drawn_there_even_if_the_window_has_letterbox_bars(int barWidth, int barHeight)
    {
        const int Width = 360, Height = 640;
        Assert.Equal(new Vector2(0f, FrameRenderer.ReferenceSize.Y), ToReferencePixels(barWidth, barHeight));
        Assert.Equal(new Vector2(FrameRenderer.ReferenceSize.X, 0f), ToReferencePixels(barWidth + Width, barHeight + Height));

        Vector2 ToReferencePixels(int x, int y) =>
            FrameRenderer.ToReferencePixels(new Vector2(x, y), Height + 2 * barHeight, (barWidth, barHeight, Width, Height));
    }

    [Fact]
    public void Pressing_and_releasing_the_same_button_counts_as_one_click()
    {
        var button = Show(MakeButton());
        Tap(button);
        Assert.Equal(1, clicks);
        // A small movement still counts as a click, but a release outside the button does not.
        Press(Ui.ScreenCenter);
        Move(Ui.ScreenCenter + new Vector2(40f, 0f));
        Release(Ui.ScreenCenter + new Vector2(40f, 0f));
        Assert.Equal(2, clicks);
        Press(Ui.ScreenCenter);
        Move(Ui.ScreenCenter + new Vector2(300f, 0f));
        Assert.Equal(ButtonState.Normal, button.Require<Button>().State);
        Release(Ui.ScreenCenter + new Vector2(300f, 0f));
        Assert.Equal(2, clicks);
        // Two fingers on one button make a single click.
        Press(Ui.ScreenCenter);
        Press(Ui.ScreenCenter, finger: 1);
        Release(Ui.ScreenCenter, finger: 1);
        Release(Ui.ScreenCenter);
        Assert.Equal(3, clicks);
    }

    [Theory]
    [InlineData(0.1, 0f, 0)]
    [InlineData(0.4, 30f, 0)]
    [InlineData(0.48, 0f, 1)]
    [InlineData(0.1, 60f, 1)]
    public void A_double_click_on_a_close_button_does_not_click_the_button_behind_the_popup(double seconds, float aside, int expected)
    {
        Show(MakeButton());
        var cross = new SceneObject("cross") { UiRect.Center(50, 50), new Image(), new Button() };
        var popup = Host.Add(new SceneObject("popup") { new Canvas { Order = 1 }, cross });
        cross.Require<Button>().Clicked.Add(() => popup.Active = false);
        Tap(cross);
        Assert.False(popup.Active);
        Host.Run(seconds - 0.05);
        for (var tap = 0; tap < 2; tap++)
        {
            Press(Ui.ScreenCenter + new Vector2(aside, 0f));
            Release(Ui.ScreenCenter + new Vector2(aside, 0f));
        }
        // The loop presses the button twice, and each press must cause the expected number of clicks.
        Assert.Equal(2 * expected, clicks);
    }

    [Fact]
    public void A_burst_of_clicks_that_closes_a_popup_never_clicks_the_button_behind_it()
    {
        var button = Show(MakeButton());
        var popup = Host.Add(new SceneObject("popup") { new Canvas { Order = 1 }, MakeButton() });
        // While the popup closes, it covers the button and ignores clicks.
        popup.Children[0].Require<Button>().Clicked.Add(() => popup.Add(new UiGroup { Interactable = false }));
        for (var click = 0; click < 8; click++)
        {
            Tap(popup.Children[0]);
            Host.Run(0.2);
            popup.Active = click < 2;
        }
        Assert.Equal(1, clicks);
        Host.Run(0.3);
        Tap(button);
        Assert.Equal(2, clicks);
    }

    [Fact]
    public void A_popup_with_PauseSeconds_ignores_steady_clicks_until_the_player_pauses()
    {
        var popup = Host.Add(new SceneObject("popup")
        {
            new Canvas { InputDelaySeconds = 0.6, PauseSeconds = 0.8, OpensAutomatically = true },
            new SceneObject("page") { UiRect.Fill(), new Canvas(), MakeButton() },
        });
        for (var click = 0; click < 8; click++)
        {
            Host.Run(0.5);
            Tap(popup);
        }
        Assert.Equal(0, clicks);
        Host.Run(0.8);
        Tap(popup);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Each_ignored_click_restarts_the_input_delay_of_a_button()
    {
        var price = Show(MakeButton());
        price.Require<Button>().InputDelaySeconds = 0.6;
        var cover = Host.Add(new SceneObject("cover") { new Canvas { Order = 1 }, MakeButton() }).Children[0];
        cover.Require<Button>().Clicked.Add(() => cover.Active = false);
        Host.Run(1);
        Tap(cover);
        Assert.Equal((1, 1, 2), (ClicksAfter(0.95), ClicksAfter(0.5), ClicksAfter(0.6)));
        price.Active = false;
        Host.Run(1);
        price.Active = true;
        Assert.Equal((2, 2, 3), (ClicksAfter(0.5), ClicksAfter(0.5), ClicksAfter(0.6)));

        int ClicksAfter(double seconds)
        {
            Host.Run(seconds);
            Tap(price);
            return clicks;
        }
    }

    /// <param name="situation">What happens while the popup opens.</param>
    /// <param name="first">Seconds until the first click.</param>
    [Theory]
    [InlineData("its canvas ignores the first click", 0.2)]
    [InlineData("its button is still too small for the first click", 0.4)]
    [InlineData("the game hangs while it loads", 0.05)]
    [InlineData("another popup closes over it", 0.2)]
    public void Clicking_repeatedly_while_a_popup_opens_never_presses_its_buy_button(string situation, double first)
    {
        var price = MakeButton();
        price.Require<Button>().InputDelaySeconds = 0.6;
        var cover = new SceneObject("cover") { UiRect.Center(200, 100), new Image(), new UiGroup { Interactable = false }, new Button() };
        var popup = Host.Add(new SceneObject("popup") { new Canvas { Order = 1 }, price });
        popup.Active = false;
        Host.Run(1);
        popup.Active = true;
        if (situation.Contains("too small")) price.Transform.LocalScale = new Vector2(0.1f);
        if (situation.Contains("hangs")) Host.Frame(0.9);
        if (situation.Contains("another")) popup.Add(cover);
        Host.Run(first);
        for (var click = 0; click < 5; click++)
        {
            var position = Ui.ScreenCenter + new Vector2(click % 2 == 0 ? 60f : 0f, 0f);
            Press(position);
            Release(position);
            price.Transform.LocalScale = Vector2.One;
            cover.Active = false;
            Host.Run(0.45);
        }
        Assert.Equal(0, clicks);
        Host.Run(0.2);
        Tap(price);
        // Once the button has accepted a click, it also accepts an immediate second one.
        Tap(price);
        Assert.Equal(2, clicks);
    }

    [Fact]
    public void Small_adjacent_buttons_can_be_clicked_in_quick_succession()
    {
        var keys = new[] { -15f, 15f }.Select(x => Show(MakeButton(28, 28, x))).ToArray();
        foreach (var key in keys) Tap(key);
        Assert.Equal(2, clicks);
    }

    [Fact]
    public void List_rows_can_be_removed_by_clicks_in_quick_succession()
    {
        var rows = Enumerable.Range(0, 4).Select(_ => MakeButton()).ToArray();
        foreach (var row in rows)
        {
            row.Require<Button>().AcceptsSecondClick = true;
            row.Require<Button>().Clicked.Add(() => row.Active = false);
            Show(row);
        }
        foreach (var _ in rows) Tap(rows[0]);
        Assert.Equal(4, clicks);
    }

    [Theory]
    [InlineData(false, null, 0.2, 0)]
    [InlineData(false, null, 0.3, 1)]
    [InlineData(false, 0.6, 0.5, 0)]
    [InlineData(true, 0.6, 0.2, 1)]
    [InlineData(true, 0.6, 0.5, 0, true)]
    public void A_popup_briefly_ignores_touches_if_it_opens_automatically(
        bool isOpenedByClick, double? inputDelay, double seconds, int expected, bool opensAutomatically = false)
    {
        var canvas = new Canvas { Order = 1, OpensAutomatically = opensAutomatically };
        canvas.InputDelaySeconds = inputDelay ?? canvas.InputDelaySeconds;
        var button = MakeButton();
        // A nested canvas must not shorten the time for which the popup's canvas ignores touches after opening.
        var popup = Host.Add(new SceneObject("popup") { canvas, new SceneObject("page") { UiRect.Fill(), new Canvas(), button } });
        popup.Active = false;
        var opener = Show(new SceneObject("opener") { UiRect.Center(100, 100), new Image(), new Button() });
        Host.Run(2);
        opener.Require<Button>().Clicked.Add(() => popup.Active = true);
        opener.Rect!.AnchoredPosition = new Vector2(0f, 300f);
        if (isOpenedByClick) Tap(opener);
        else popup.Active = true;
        // Bringing the canvas to the front must not restart the time for which it ignores touches.
        canvas.BringToFront();
        Host.Run(seconds);
        Tap(button);
        Assert.Equal(expected, clicks);
        Host.Run(0.6);
        canvas.BringToFront();
        Tap(button);
        Assert.Equal(expected + 1, clicks);
    }

    public static TheoryData<string, Action<SceneObject>> Interruptions => new()
    {
        { "hidden", x => x.Active = false },
        { "parent hidden", x => x.Parent!.Active = false },
        { "disabled", x => x.Require<Button>().Interactable = false },
        { "switched off", x => x.Require<Button>().Enabled = false },
        { "destroyed", x => x.Destroy() },
        { "group locked", x => x.Parent!.Require<UiGroup>().Interactable = false },
        { "covered", x => x.Parent!.Add(new SceneObject("cover") { UiRect.Fill(), new TouchArea() }) },
    };

    [Theory, MemberData(nameof(Interruptions), DisableDiscoveryEnumeration = true)]
    public void An_interrupted_press_neither_clicks_the_button_nor_leaves_it_pressed(string how, Action<SceneObject> interrupt)
    {
        var button = MakeButton();
        var panel = Show(new SceneObject(how) { UiRect.Fill(), new UiGroup(), button });
        Press(Ui.ScreenCenter);
        Host.Run(0.1);
        Assert.True(button.Transform.LocalScale.X < 0.97f);
        interrupt(button);
        Host.Frame();
        Release(Ui.ScreenCenter);
        Assert.Equal(0, clicks);
        Assert.Empty(Host.Errors);
        if (!button.IsAlive()) return;

        // Once the button can be used again, it looks and works as before.
        panel.Active = button.Active = true;
        panel.Require<UiGroup>().Interactable = true;
        (button.Require<Button>().Interactable, button.Require<Button>().Enabled) = (true, true);
        panel.Find("cover")?.DestroyNow();
        Host.Run(0.5);
        Assert.Equal(Vector2.One, button.Transform.LocalScale);
        Assert.Equal(ButtonState.Normal, button.Require<Button>().State);
        Tap(button);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void An_exception_in_a_click_listener_does_not_affect_other_listeners()
    {
        var button = MakeButton();
        var callCount = 0;
        button.Require<Button>().Clicked.AddListener(() => throw new InvalidOperationException("a listener of the game failed"));
        button.Require<Button>().Clicked.AddListener(() => callCount++);
        Tap(Show(button));
        Assert.Equal((1, 1), (clicks, callCount));
        Assert.Equal(button.Require<Button>(), Assert.Single(Host.Logs).Context);
    }

    [Fact]
    public void Buttons_still_work_after_hundreds_of_random_touches()
    {
        var popup = new SceneObject("popup") { UiRect.Fill(), new TouchArea(), MakeButton() };
        popup.Children[0].Require<Button>().Clicked.AddListener(() =>
        {
            popup.Active = false;
            throw new InvalidOperationException("a listener of the game failed");
        });
        Show(popup);
        for (var i = 0; i < 300; i++)
        {
            var at = Ui.ScreenCenter + new Vector2(Rng.Range(-150f, 150f), Rng.Range(-80f, 80f));
            Input.FeedTouch(i % 3, (TouchPhase)Rng.Range(0, 5), at);
            if (i % 4 == 0) Host.Frame();
            if (i % 16 == 0) popup.Active = true;
        }
        for (var finger = 0; finger < 3; finger++) Input.FeedTouch(finger, TouchPhase.Canceled, Vector2.Zero);
        popup.Active = true;
        Host.Run(1);
        Assert.All(Host.Errors, e => Assert.Contains("a listener of the game failed", e));
        Assert.Equal(Vector2.One, popup.Children[0].Transform.LocalScale);
        var before = clicks;
        Tap(popup.Children[0]);
        Assert.Equal(before + 1, clicks);
    }
}
