using Nimbrel.ViewAnimSystem.Services;
using Nimbrel.ViewAnimSystem.TweenAnimProviders;

namespace Game.Tests.Framework;

public class ViewTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly List<string> events = [];

    public void Dispose() => host.Dispose();

    /// <summary>Returns a popup whose events are recorded.</summary>
    private ViewAnimTween Popup(FirstAction.WhenType when = FirstAction.WhenType.BeforeFirstFrame)
    {
        var view = new ViewAnimTween { FirstAction = new() { when = when }, OpenDuration = 0.3f, CloseDuration = 0.2f };
        view.ViewEvent.OnOpen.Add(_ => events.Add("open"));
        view.ViewEvent.OnOpened.Add(_ => events.Add("opened"));
        view.ViewEvent.OnClose.Add(_ => events.Add("close"));
        view.ViewEvent.OnClosed.Add(_ => events.Add("closed"));
        host.Add(new SceneObject("popup")
        {
            new Canvas(), new UiGroup(), new FadeAndScaleProvider(), view, new RegisterViewQueue(),
            new SceneObject("content") { new UiRect() },
        });
        return view;
    }

    private string NewEvents => events.TakeAll();

    [Fact]
    public void Closing_a_view_that_is_still_opening_reverses_its_animation()
    {
        var view = Popup();
        var (group, content) = (view.Get<UiGroup>()!, view.Object.Find("content")!.Transform);

        Time.Scale = 0f;
        view.Open();
        Assert.Equal((0f, 0.9f), (group.Alpha, content.LocalScale.X));
        host.Run(0.1);
        view.Open();
        view.Close();
        host.Run(0.1);
        Assert.Equal("open close", NewEvents);
        view.Open();
        host.Run(0.5);
        Assert.Equal(("open opened", ViewStatus.Opened, 1f, 1f), (NewEvents, view.GetViewStatus(), group.Alpha, content.LocalScale.X));

        view.Reverse();
        host.Run(0.5);
        Assert.Equal(("close closed", false), (NewEvents, view.Object.Active));
        view.OpenInstant();
        view.CloseInstant();
        Assert.Equal(("open opened close closed", 0f), (NewEvents, content.LocalScale.X));
        view.OpenSilent();
        host.Run(0.5);
        Assert.Equal(("", true), (NewEvents, view.IsOpened));
    }

    [Theory]
    [InlineData(FirstAction.WhenType.OnWake, false, "open opened")]
    [InlineData(FirstAction.WhenType.OnFirstEnable, false, "open opened")]
    [InlineData(FirstAction.WhenType.BeforeFirstFrame, false, "open opened")]
    [InlineData(FirstAction.WhenType.BeforeFirstFrame, true, "close closed")]
    public void A_view_opens_automatically_unless_it_is_closed_before_its_first_frame(FirstAction.WhenType when, bool isClosedFirst, string expected)
    {
        var view = Popup(when: when);
        if (isClosedFirst) view.Close();
        host.Run(0.5);
        Assert.Equal(expected, NewEvents);
    }

    [Fact]
    public void OpenDelay_and_CloseDelay_check_the_views_state_after_the_delay()
    {
        var view = Popup();
        view.OpenDelay(1f);
        view.OpenInstant();
        view.CloseDelay(0.5f);
        Assert.Equal("open opened", NewEvents);
        host.Run(0.9);
        Assert.Equal("close closed", NewEvents);
        host.Run(0.5);
        Assert.Equal("open opened", NewEvents);

        var next = Popup();
        next.OpenDelay(0.5f);
        host.Run(0.4);
        Assert.False(next.Object.Active, "an unseen view would take the touches");
        host.Run(0.5);
        Assert.Equal(("open opened", true), (NewEvents, next.Object.Active));
    }

    [Fact]
    public void View_handlers_that_run_once_can_subscribe_again_or_close_the_view()
    {
        var view = Popup();
        var times = 0;
        view.ViewActionOnce.OnOpened += Count;
        view.ViewActionOnce.OnOpen += _ => view.CloseInstant();
        view.Open();
        host.Run(0.5);
        Assert.Equal(("open close closed", ViewStatus.Closed), (NewEvents, view.GetViewStatus()));
        for (var i = 0; i < 3; i++)
        {
            view.OpenInstant();
            view.CloseInstant();
        }
        Assert.Equal(3, times);

        void Count(ViewEventData data)
        {
            times++;
            data.viewAnim.ViewActionOnce.OnOpened += Count;
            throw new InvalidOperationException("provoked");
        }
    }

    [Theory]
    [InlineData("destroyed")]
    [InlineData("in a scene that ends")]
    [InlineData("closed")]
    public void WaitClosed_finishes_even_if_the_view_is_destroyed(string how)
    {
        var view = Popup();
        view.Open();
        var closed = view.WaitClosed();
        var calls = 0;
        view.ViewActionOnce.OnClosed += _ => calls++;
        Assert.Same(closed, view.WaitClosed());
        host.Run(0.1);
        Assert.False(ViewQueue.IsQueueEmpty("default") || closed.IsFinished);
        if (how == "destroyed") view.Object.Destroy();
        else if (how == "closed") view.Close();
        else Scenes.Load("next", new SceneTemplate(() => []));
        host.Run(0.5);
        Assert.True(closed.IsFinished && view.IsClosed && ViewQueue.IsQueueEmpty("default") && view.WaitClosed().IsFinished);
        Assert.Equal(1, calls);
    }

    [Fact]
    public void Opening_a_view_that_is_already_open_brings_it_to_the_front()
    {
        var (first, second) = (Popup(), Popup());
        foreach (var view in new[] { first, second })
        {
            view.Object.Find("content")!.Add(new Image());
            view.Open();
        }
        host.Run(1);
        Assert.Same(second, OnTop());
        first.Open();
        Assert.Same(first, OnTop());

        ViewAnim? OnTop() => Ui.TopmostAt(FrameRenderer.ReferenceSize / 2f)?.GetInParents<ViewAnim>();
    }

    [Fact]
    public void Closing_a_view_whose_object_is_inactive_skips_the_animation()
    {
        var view = Popup();
        view.OpenInstant();
        view.Object.Active = false;
        Assert.Equal(("open opened", ViewStatus.Opened), (NewEvents, view.GetViewStatus()));
        view.Close();
        Assert.Equal(("close closed", ViewStatus.Closed), (NewEvents, view.GetViewStatus()));
    }

    [Fact]
    public void Random_open_and_close_requests_leave_a_view_in_a_consistent_state()
    {
        var view = Popup();
        var random = new Random(5);
        for (var i = 0; i < 2000; i++)
        {
            switch (random.Next(6))
            {
                case 0: view.Open(); break;
                case 1: view.Close(); break;
                case 2: view.Reverse(); break;
                case 3: view.OpenInstant(); break;
                case 4: view.CloseInstant(); break;
                case 5: host.Frame(); break;
            }
        }
        view.Close();
        host.Run(1);
        Assert.Equal((false, true, ViewStatus.Closed), (view.Object.Active, ViewQueue.IsQueueEmpty("default"), view.GetViewStatus()));
        view.Open();
        host.Run(1);
        Assert.Equal((1f, 1f, 1), (view.Get<UiGroup>()!.Alpha, view.Object.Find("content")!.Transform.LocalScale.X, ViewQueue.CountQueue("default")));
        Assert.Empty(host.Errors);
    }

    /// <summary>Two fingers tap at random on a page of popups, questions and toasts.</summary>
    [Fact]
    public void After_random_taps_all_views_can_still_be_closed_and_no_errors_are_logged()
    {
        const string Page = "Gallery/views";
        var random = new Random(3);
        for (var i = 0; i < 3000; i++)
        {
            if (Scenes.Current.Name != Page) Scenes.Load(Page);
            var at = new Vector2(random.Next(720), random.Next(1280));
            Input.FeedTouch(random.Next(2), TouchPhase.Began, at);
            for (var finger = 0; finger < 2; finger++)
                if (random.Next(4) > 0) Input.FeedTouch(finger, TouchPhase.Ended, at);
            for (var frames = random.Next(4); frames > 0; frames--) host.Frame();
        }
        host.Run(10);
        foreach (var open in Scenes.FindAll<ViewAnim>()) open.Close();
        host.Run(30);
        Assert.Empty(Scenes.FindAll<ViewAnim>());
        Assert.True(ViewQueue.IsQueueEmpty("default"));
        Assert.Empty(host.Errors);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Closing_a_half_open_view_skips_the_first_half_of_the_closing_animation(bool mirrors)
    {
        static Clip Slide(string name, Pose pose) => new(name, 5f, loops: false) { { "", pose, (0f, 0f), (5f, 1f, Ease.Linear) } };
        var view = new ViewAnimator { OpenDuration = 1f, CloseDuration = 2f, m_mirrorOpenToClose = mirrors };
        host.Add(new SceneObject("animated") { new ClipPlayer { Clips = { Slide("Open", Pose.X), Slide("Close", Pose.Y) } }, view });
        (float, float) Shown() => (MathF.Round(view.Transform.LocalPosition.X, 2), MathF.Round(view.Transform.LocalPosition.Y, 2));
        view.Open();
        host.Run(0.5);
        Assert.Equal((0.5f, 0f), Shown());
        view.Close();
        host.Run(0.5);
        Assert.Equal(mirrors ? (0.25f, 0f) : (0f, 0.75f), Shown());
        view.Open();
        host.Run(0.7);
        Assert.True(view.IsOpening);
        view.Object.SetParent(host.Add(new SceneObject("parent")));
        view.Object.Parent!.Active = false;
        Assert.Equal((ViewStatus.Opened, (1f, 0f)), (view.GetViewStatus(), Shown()));
        view.Object.Parent!.Active = true;
        view.Close();
        host.Run(2.1);
        Assert.True(view.IsClosed && !view.Object.Active);
    }

    [Fact]
    public void ViewAnimMask_forwards_calls_to_its_view_and_raises_the_events_of_the_view()
    {
        var view = Popup();
        var mask = new ViewAnimMask { m_viewAnimToMask = view };
        host.Add(new SceneObject("mask") { mask });
        var opened = mask.WaitOpened();
        mask.OpenWithParameter("key", 5);
        mask.ViewActionOnce.OnOpened += data => events.Add($"{data.viewAnim.Name} {data.parameters!["key"]}");
        host.Run(0.5);
        Assert.Equal(("open opened popup 5", ViewStatus.Opened, true), (NewEvents, mask.GetViewStatus(), opened.IsFinished));
        var closed = mask.WaitClosed();
        view.Object.DestroyNow();
        Assert.True(closed.IsFinished);
    }
}
