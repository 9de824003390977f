using Nimbrel.ViewAnimSystem.Services;

namespace Game.Tests.Framework;

public class ViewResourcesTests : IDisposable
{
    [Template("View/plain page")]
    public static readonly Template<ViewAnim> Plain = new(() => new SceneObject("plain") { new ViewAnimInstant(), new RegisterViewQueue() });

    [Template("View/eager page")]
    public static readonly Template<ViewAnim> Eager = new(() =>
        new SceneObject("eager") { new ViewAnimInstant(), new AddToViewResourceRuntime { m_viewName = "Eager page" } });

    private readonly Host host = new Host().StartGame();
    private readonly ViewResources registry = ViewResources.Instance;

    static ViewResourcesTests() => Templates.AddFrom(typeof(ViewResourcesTests).Assembly);

    public void Dispose() => host.Dispose();

    private static void LoadScene(Host host, params SceneObject[] roots)
    {
        Scenes.Load("next", new SceneTemplate(() => roots));
        host.Frame();
    }

    [Fact]
    public void ViewResources_reuses_a_view_until_it_is_destroyed()
    {
        Assert.Null(registry.GetView("Plain Page"));
        Assert.Null(registry.GetViewForce("no such page"));
        Assert.Contains("Không thể load view từ resource: no such page</color>\nPath: View/no such page", host.Logs[^1].Text);
        var view = registry.GetViewForce("Plain Page");
        Assert.Same(view, registry.GetView("PLAIN page"));
        Assert.False(registry.AddViewRuntime("plain page", view!));
        Assert.Same(registry.GetViewForce("eager page"), registry.GetView("Eager Page"));
        LoadScene(host);
        Assert.False(registry.IsHasViewInstance("plain page"));
        Assert.NotSame(view, registry.GetViewForce("plain page"));
    }

    [Fact]
    public void A_preloaded_view_does_not_count_as_open()
    {
        registry.OpenViewForce("plain page");
        registry.OpenViewForce("eager page");
        Assert.Equal((2, 1, 1), (registry.CountViewOpen(), registry.CountViewOpen("PLAIN page"), ViewQueue.CountQueue("default")));
        registry.PreLoadViewForce("plain page");
        Assert.Equal((1, true, false), (registry.CountViewOpen(), ViewQueue.IsQueueEmpty("default"), registry.GetView("plain page")!.Object.Active));
        registry.OpenView("plain page");
        Assert.Equal(1, ViewQueue.CountQueue("default"));
    }

    [Fact]
    public void OpenViewWhenSceneLoaded_opens_only_the_last_requested_view_and_only_once()
    {
        registry.OpenViewWhenSceneLoaded("eager page", 0f, instantiateIfNotExist: true);
        registry.OpenViewWhenSceneLoaded("plain page", 0.5f, instantiateIfNotExist: true);
        LoadScene(host, new SceneObject("second registry") { new ViewResources() });
        Assert.Same(registry, ViewResources.Instance);
        Assert.Equal(0, registry.CountViewOpen());
        host.Run(0.6);
        Assert.True(registry.GetView("plain page")!.IsOpened && !registry.IsHasViewInstance("eager page"));
        LoadScene(host);
        host.Run(1);
        Assert.Equal((false, 0), (registry.IsHasViewInstance("plain page"), registry.CountViewOpen()));
    }

    [Fact]
    public void A_ViewTimer_callback_is_cancelled_when_its_owner_is_destroyed()
    {
        var (here, gone, calls) = (host.Add(new SceneObject("here")), host.Add(new SceneObject("gone")), "");
        Time.Scale = 0f;
        ViewTimer.ExecuteAfter(here, 0.5f, realTime: true, () => calls += "a");
        ViewTimer.ExecuteAfter(gone, 0.5f, realTime: true, () => calls += "b");
        ViewTimer.ExecuteAfter(here, 0.5f, realTime: false, () => calls += "c");
        ViewTimer.StopCroutine(ViewTimer.ExecuteAfter(here, 0.5f, realTime: true, () => calls += "d"));
        ViewTimer.ExecuteAfter(here, 0f, realTime: true, () => calls += "e");
        gone.Destroy();
        host.Run(1);
        Assert.Equal("ea", calls);
    }
}
