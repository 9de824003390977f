using Nimbrel.TutorialSystem;
using Vantoria.Gallery;

namespace Game.Tests.Gallery;

public class TextSizeTests
{
    /// <summary>Minimum text height in reference pixels. A smaller text has probably been shrunk because it did not fit.</summary>
    private const float MinSize = 22f;

    [Fact]
    public void Every_text_on_every_screen_is_large_enough_to_read_in_every_language()
    {
        using var host = new Host().StartGame();
        TutorialDI.SetAllCompleted();
        PersistentObjects.Install();
        Scenes.Load(MainMenuManager.SceneName);
        host.Run(2);
        var (small, screens) = (new SortedSet<string>(), 0);
        var tour = NimbrelRx.RunRoutine(PictureTour.Run(screen =>
        {
            screens++;
            small.UnionWith(Scenes.FindAll<Label>().Where(IsTooSmall).Select(x => $"{screen}: \"{x.Text}\" is {SizeOf(x):0.0} px high"));
        }))!;
        Assert.True(host.RunUntil(() => tour.IsDone, atMostSeconds: 1000));
        Assert.True(screens >= 2 * PictureTour.Stops.Length);
        Assert.Empty(small);
    }

    private static bool IsTooSmall(Label x) =>
        !string.IsNullOrWhiteSpace(x.Text) && x.Object.GetInParents<Canvas>() is { Space: not CanvasSpace.World } && SizeOf(x) < MinSize;

    private static float SizeOf(Label x)
    {
        var canvas = x.Object;
        for (var at = canvas; at is not null; at = at.Parent)
            if (at.Get<Canvas>() is not null) canvas = at;
        return x.ShownSize * ScaleOf(x.Object) / ScaleOf(canvas);
    }

    private static float ScaleOf(SceneObject x) => new Vector2(x.Transform.World.M11, x.Transform.World.M12).Length();
}
