using Nimbrel.GroupButtonSystem;
using Nimbrel.ViewAnimSystem.TweenAnimProviders;
using Nimbrel.ViewTabSystem;

namespace Game.Tests.Framework;

public class TabTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly List<string> events = [];

    public void Dispose() => host.Dispose();

    private string NewEvents => events.TakeAll(", ");

    private static SceneObject View(string name, SceneObject? content = null)
    {
        var view = new SceneObject(name)
        {
            UiRect.Fill(), new UiGroup(), new FadeProvider(),
            new ViewAnimTween
            {
                OpenDuration = 0.2f, CloseDuration = 0.1f,
                FirstAction = new() { actionType = Nimbrel.ViewAnimSystem.Core.FirstAction.ActionType.CloseInstant, fireEvent = false },
            },
        };
        if (content is not null) view.Add(content);
        return view;
    }

    /// <summary>Returns a container with one tab per letter. The view of tab "A" contains <paramref name="inside"/>.</summary>
    private SceneObject Tabs(string id, string letters, SceneObject? inside = null)
    {
        var container = new ViewTab { id = id };
        var root = new SceneObject(id) { UiRect.Fill(), container };
        foreach (var letter in letters.Select(x => x.ToString()))
        {
            var button = new SceneObject("button") { new UiRect(), new ElementButton() };
            var view = View(letter, letter == "A" ? inside : null);
            root.Add(button);
            root.Add(view);
            container.m_listTab.Add(new TabInfo
            {
                id = letter, button = button.Require<ElementButton>(), view = view.Require<ViewAnim>(),
                childId = letter == "A" && inside is not null ? "inner" : "",
            });
        }
        void RecordEvent(string what, TabData data) =>
            events.Add($"{what} {data.tabInfo.id}{(data.tabInfo.button!.m_state == ELState.Selected ? "*" : "")}");
        container.TabEvent.OnPreOpen.Add(x => RecordEvent("pre", x));
        container.TabEvent.OnOpen.Add(x => RecordEvent("open", x));
        container.TabEvent.OnOpened.Add(x => RecordEvent("opened", x));
        container.TabEvent.OnClose.Add(x => RecordEvent("close", x));
        container.TabEvent.OnClosed.Add(x => RecordEvent("closed", x));
        return root;
    }

    private ViewTab Show(SceneObject tabs)
    {
        host.Add(new SceneObject("screen") { new Canvas(), tabs });
        host.Frame();
        return tabs.Require<ViewTab>();
    }

    [Fact]
    public void Tab_events_are_raised_in_order_when_the_tab_changes()
    {
        var tabs = Show(Tabs("main", "AB"));
        tabs.Open("A");
        host.Run(0.5);
        events.Clear();

        tabs.GetTab("B")!.button!.Click();
        Assert.Equal("pre B, close A, open B*", NewEvents);
        host.Run(0.5);
        Assert.Equal(("closed A, opened B*", "B", 1), (NewEvents, tabs.GetCurrentTabId(), tabs.GetCurrentIndex()));
        tabs.Open("B");
        Assert.Equal("pre B*", NewEvents);

        tabs.OpenInstant("A");
        Assert.Equal("pre A, close B, closed B, open A*, opened A*", NewEvents);
        tabs.TabActionOnce.OnPreOpen += data => data.cancelOpen = true;
        tabs.Open("B");
        Assert.Equal(("pre B", "A"), (NewEvents, tabs.GetCurrentTabId()));

        tabs.OpenSilent("B");
        host.Run(0.5);
        Assert.Equal(("", "B"), (NewEvents, tabs.GetCurrentTabId()));
        tabs.Open("A");
        host.Run(0.5);
        Assert.Equal("pre A, close B, open A*, closed B, opened A*", NewEvents);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Opening_a_tab_leaves_only_that_tab_open()
    {
        var root = Tabs("main", "ABC");
        host.Add(new SceneObject("screen") { new Canvas(), root });
        root.Require<ViewTab>().Open("A");
        Assert.Equal("pre A, close B, close C, open A*", NewEvents);
    }

    [Theory]
    [InlineData("A/D", "A", "D", 0)]
    [InlineData(@"A\D", "A", "D", 0)]
    [InlineData("B", "B", null, 0)]
    [InlineData("A/X", "A", null, 1)]
    [InlineData("X/D", null, null, 1)]
    [InlineData("B/D", "B", null, 1)]
    [InlineData("", null, null, 1)]
    public void Opening_a_path_of_nested_tabs_opens_the_outer_and_the_inner_tab(string path, string? outer, string? inner, int errors)
    {
        foreach (var delay in new[] { 0f, 0.3f })
        {
            var tabs = Show(Tabs("main", "AB", Tabs("inner", "CD")));
            tabs.Open(path, new OpenTabOption(delay: delay));
            host.Run(0.8);
            Assert.Equal((outer, inner), (tabs.GetCurrentTabId(), tabs.GetTab("A")!.child?.GetCurrentTabId()));
            Assert.Equal(errors, host.Errors.Count());
            host.ClearLogs();
            tabs.Object.DestroyNow();
        }
    }

    [Fact]
    public void The_view_of_a_tab_is_created_on_first_use_and_again_if_it_was_destroyed()
    {
        var made = 0;
        var template = new Template<ViewAnim>(() =>
        {
            made++;
            return View("made").Require<ViewAnim>().Object;
        });
        var container = UiRect.Center(300f, 200f);
        var room = new SceneObject("room") { container };
        var provider = new ViewTabProvider { viewContainer = container, listData = [new("A", template), new("B", null)] };
        var tabs = new ViewTab { m_viewTabPreHandle = provider, m_listTab = [new() { id = "A" }, new() { id = "B" }] };
        host.Add(new SceneObject("screen") { new Canvas(), new SceneObject("tabs") { UiRect.Fill(), provider, tabs, room } });
        tabs.Open("A");
        tabs.Open("A");
        host.Run(0.5);
        var view = tabs.GetTab("A")!.view!;
        Assert.Equal((1, room, new Vector2(300f, 200f)), (made, view.Object.Parent, view.Object.Rect!.Size));
        tabs.Open("B");
        Assert.Equal(["View Template of provider data cannot null", "TabInfo missing view"], host.Errors);

        host.ClearLogs();
        view.Object.DestroyNow();
        tabs.Open("A");
        Assert.Equal((2, true), (made, tabs.GetTab("A")!.view!.IsOpen));
        Assert.Equal(["event không null mà view null -> view có thể đã bị xóa hoặc sai đâu đó"], host.Errors);
    }
}
