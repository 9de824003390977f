using Nimbrel.ViewTabSystem;

namespace Vantoria.Benchmarks;

/// <summary>Measures the frame in which a tab or popup with 60 cells opens.</summary>
public sealed class TabChange : IBenchmark
{
    private const double FrameTime = 1.0 / 60.0;

    public IEnumerable<Figure> Measure(int effort)
    {
        using var host = new Host();
        Wiring.Install();
        FrameRenderer.Backend = new CountingBackend();
        string[] pages = ["first", "second", "third"];
        var tabs = Kit.Tabs("tabs", UiRect.Fill(), pages[0], [.. pages.Select(page => new TabPage(page, page, Cells))]);
        Scenes.Load("tabs", new SceneTemplate(() => [new SceneObject("screen") { new Canvas(), tabs }]));
        for (var i = 0; i < 60; i++) GameLoop.Frame(FrameTime);

        var container = tabs.Require<ViewTab>();
        yield return new Figure("Tab with 60 cells, first time", Timing.Best(1, () => Change(container, 1)), 1000 * FrameTime, "ms");
        var next = 1;
        yield return new Figure("Tab with 60 cells, again", Timing.Best(40 * effort, () => Change(container, next = 1 - next)),
            1000 * FrameTime, "ms");

        var popup = Scenes.Current.Add(Kit.Popup("Popup", 700f, 1000f, Cells())).Require<ViewAnim>();
        popup.OpenInstant();
        GameLoop.Frame(FrameTime);
        popup.CloseInstant();
        yield return new Figure("Popup with 60 cells, again", Timing.Best(40 * effort, () => Open(popup), popup.CloseInstant).First,
            1000 * FrameTime, "ms");
        FrameRenderer.Backend = null;
    }

    private static void Open(ViewAnim popup)
    {
        popup.Open();
        GameLoop.Frame(FrameTime);
    }

    private static void Change(ViewTab tabs, int to)
    {
        tabs.Open(to);
        GameLoop.Frame(FrameTime);
    }

    private static SceneObject Cells()
    {
        var list = Kit.List(UiRect.Fill(20f), new GridLayout { Columns = 4, CellSize = new(150f, 170f), Spacing = new(10f, 10f) });
        for (var i = 0; i < 60; i++)
            list.Find("content")!.Add(Kit.Panel("slot_blue", new UiRect(), new Button(),
                Kit.Picture($"ship/ship_{i % 10 + 1}", UiRect.Fill(20f)), Kit.Stars(3, i % 10, 30f),
                Kit.Text($"Ship {i}")));
        return list;
    }
}
