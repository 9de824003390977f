using HouseAds;
using Vantoria.Gallery;

namespace Game.Tests.Gallery;

/// <summary>Opens every page of the gallery without a window, and runs all of its steps.</summary>
public class GalleryTests
{
    public static TheoryData<string> Pages()
    {
        Templates.AddFrom(typeof(GalleryPage).Assembly);
        return [.. GalleryPage.SceneNames];
    }

    [Theory, MemberData(nameof(Pages), DisableDiscoveryEnumeration = true)]
    public void Every_gallery_page_runs_all_its_steps_without_errors(string scene)
    {
        using var host = new Host();
        // Run all drawing code, but draw nothing.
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
            Assert.True(host.RunUntil(() => IsDone(run), atMostSeconds: 300) || host.RunUntilDone(() => run.IsDone),
                $"Step \"{step.Name}\" never ends.");
            Assert.True(host.Errors.Count() == step.ProvokedErrors, $"Step \"{step.Name}\": {string.Join("\n", host.Errors)}");
            host.ClearLogs();
        }
    }

    private static bool IsDone(Routine run)
    {
        // Other threads need real time to respond.
        if (HouseNetwork.Faults.HasFlag(HouseFaults.OtherThread)) Thread.Sleep(1);
        return run.IsDone;
    }

    [Fact]
    public void The_time_scale_is_reset_when_another_gallery_page_opens()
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
