using HouseAds;
using Vantoria.Gallery;

namespace Game.Tests.Gallery;

/// <summary>Walks through the gallery without a window: every page opens and every step of it holds.</summary>
public class GalleryTests
{
    public static TheoryData<string> Pages()
    {
        Templates.AddFrom(typeof(GalleryPage).Assembly);
        return [.. GalleryPage.SceneNames];
    }

    [Theory, MemberData(nameof(Pages), DisableDiscoveryEnumeration = true)]
    public void Every_step_of_the_page_holds(string scene)
    {
        using var host = new Host();
        // Draws every frame, though into nothing.
        FrameRenderer.Backend = new CountingBackend();
        Start.Install(typeof(GalleryPage).Assembly);
        GalleryFrame.Install();
        Scenes.Load(scene);
        host.Run(0.5);
        var page = Scenes.Find<GalleryPage>();
        Assert.NotNull(page);
        foreach (var step in page.Steps)
        {
            var run = page.Play(step);
            Assert.True(host.RunUntil(() => IsDone(run), atMostSeconds: 300) || host.RunUntilDone(() => run.IsDone), $"Step \"{step.Name}\" never ends.");
            Assert.True(host.Errors.Count() == step.ProvokedErrors, $"Step \"{step.Name}\": {string.Join("\n", host.Errors)}");
            host.ClearLogs();
        }
    }

    /// <summary>Asked once a frame: an ad that another thread answers needs real time, however fast the frames go by.</summary>
    private static bool IsDone(Routine run)
    {
        if (HouseNetwork.Troubles.HasFlag(HouseTroubles.OtherThread)) Thread.Sleep(1);
        return run.IsDone;
    }

    [Fact]
    public void The_next_page_starts_at_the_usual_pace()
    {
        using var host = new Host();
        Start.Install(typeof(GalleryPage).Assembly);
        foreach (var scene in new[] { "Gallery/views", GalleryList.SceneName })
        {
            Scenes.Load(scene);
            host.Frame();
            Assert.Equal(1f, Time.Scale);
            Time.Scale = 0f;
        }
    }
}
