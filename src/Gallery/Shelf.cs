
namespace Vantoria.Gallery;

/// <summary>Calls an action every frame, for small animations and changing texts.</summary>
internal sealed class EveryFrame(Action act) : Component
{
    protected override void OnUpdate() => act();
}

/// <summary>Builds the panels and the scrolling list of a gallery page.</summary>
internal static class Shelf
{
    public static SceneObject Of(string space, params ReadOnlySpan<SceneObject> sections) => new("screen")
    {
        new Canvas(),
        Backdrop(space),
        Kit.List(UiRect.Fill(0f, 0f, 0f, GalleryFrame.Height),
            new VerticalLayout { Spacing = 22f, Padding = new Padding(24f, 28f), ChildWidth = ChildSize.Expand }, [.. sections]),
    };

    public static SceneObject Backdrop(string space) =>
        new("backdrop") { UiRect.Fill(), new Image { Sprite = Art.Sprite($"background/{space}"), IsSky = true } };

    public static SceneObject Section(string title, params ReadOnlySpan<EngineObject> parts) =>
        Kit.Panel("panel", new UiRect(),
            new VerticalLayout { Spacing = 18f, Padding = new Padding(28f, 30f, 28f, 22f), ChildWidth = ChildSize.Expand },
            Kit.Text($"{title}", 34f, color: Kit.Gold)).With(parts);

    public static SceneObject Row(params ReadOnlySpan<EngineObject?> parts) =>
        Kit.Group("row", new UiRect(), new HorizontalLayout { Spacing = 16f, Align = Align.Center }).With(parts);

    /// <summary>Builds a grid of cells that fills the whole width.</summary>
    public static SceneObject Grid(int columns, float height, params ReadOnlySpan<EngineObject> cells)
    {
        const float Width = 616f, Gap = 12f;
        return new SceneObject("grid")
        {
            new UiRect(),
            new GridLayout
            {
                Columns = columns, CellSize = new((Width - Gap * (columns - 1)) / columns, height), Spacing = new(Gap, Gap), Align = Align.Top,
            },
        }.With(cells);
    }

    /// <summary>Builds a recessed card that shows its name below its content.</summary>
    public static SceneObject Card(string name, params ReadOnlySpan<EngineObject?> shown) =>
        Kit.Panel("panel_inner", new UiRect(), Kit.Text($"{name}", 22f, UiRect.Along(Align.Bottom, 30f, inset: 6f), Kit.Soft),
            Kit.Group("shown", UiRect.Fill(0f, 26f, 0f, 0f), shown)).Named(name);

    /// <summary>Builds a label for a changing number, with its name below.</summary>
    public static SceneObject Reading(string name, out Label number)
    {
        var text = Kit.Text($"–", 38f);
        number = text.Require<Label>();
        return Kit.Group(name, new UiRect(), new VerticalLayout { Align = Align.Center }, text, Kit.Note($"{name}", 21f, align: Align.Center));
    }

    /// <summary>Builds a tab. An ancestor must have a <see cref="ToggleGroup"/>.</summary>
    public static SceneObject Tab(string name, Action<bool> changed, bool isOn = false)
    {
        var (on, off) = (Kit.Mark("tab_cell_on"), Kit.Mark("tab_cell_off"));
        return new SceneObject(name)
        {
            UiRect.Center(150f, 68f), new Toggle { IsOn = isOn, OnMark = on, OffMark = off, PressedScale = 1f, Changed = { changed } },
            off, on, Kit.Text($"{name}", 30f),
        };
    }
}
