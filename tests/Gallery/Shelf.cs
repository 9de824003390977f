using Vantoria.Content.Views;

namespace Vantoria.Gallery;

/// <summary>A page of things to see and try, in panels one below the other, that scrolls.</summary>
internal static class Shelf
{
    public static SceneObject Of(string space, params ReadOnlySpan<SceneObject> sections) => new("screen")
    {
        new Canvas(),
        new SceneObject("backdrop") { UiRect.Fill(), new Image { Sprite = Art.Sprite($"background/{space}") } },
        Kit.List(UiRect.Fill(0f, 0f, 0f, GalleryFrame.Height), new VerticalLayout { Spacing = 22f, Padding = new Padding(24f, 28f), ChildWidth = ChildSize.Expand }, [.. sections]),
    };

    public static SceneObject Section(string title, params ReadOnlySpan<EngineObject> parts) =>
        Kit.Panel("panel", new UiRect(), new VerticalLayout { Spacing = 18f, Padding = new Padding(28f, 30f, 28f, 22f), ChildWidth = ChildSize.Expand },
            Kit.Text(title, 34f, color: Kit.Gold)).With(parts);

    /// <summary>Cells side by side over the whole width.</summary>
    public static SceneObject Grid(int columns, float height, params ReadOnlySpan<EngineObject> cells)
    {
        const float Width = 616f, Gap = 12f;
        return new SceneObject("grid")
        {
            new UiRect(),
            new GridLayout { Columns = columns, CellSize = new((Width - Gap * (columns - 1)) / columns, height), Spacing = new(Gap, Gap), Align = Align.Top },
        }.With(cells);
    }

    /// <summary>A sunken card with its name below what it shows.</summary>
    public static SceneObject Card(string name, params ReadOnlySpan<EngineObject?> shown) =>
        Kit.Panel("panel_inner", new UiRect(), Kit.Text(name, 22f, UiRect.Along(Align.Bottom, 30f, inset: 6f), Kit.Soft), Kit.Group("shown", UiRect.Fill(0f, 26f, 0f, 0f), shown)).Named(name);
}
