using Nimbrel.LocalizationSystem;

namespace Vantoria.Gallery;

/// <summary>Helper methods for gallery pages that show a part of the menu with a separate save.</summary>
internal static class MenuPart
{
    private static SceneObject Screen => Scenes.Find<Visit>()!.Object;

    /// <param name="open">Grants the progress that unlocks the page's part of the menu, and opens that part.</param>
    public static SceneTemplate Page(string space, string about, Action open, params GalleryStep[] steps) => new(() =>
    {
        if (LocalizationManager.CurrentLanguageId is null) LocalizationManager.SetLanguage("en");
        return
        [
            new SceneObject("page") { new TrialPlayer(), new GalleryPage { About = about, Steps = [.. steps] } },
            new SceneObject("screen") { new Canvas(), Shelf.Backdrop(space), new Visit(open) },
        ];
    });

    /// <summary>Opens a view as the menu does.</summary>
    /// <param name="at">Position of the view. Null for the area above the menu's tab bar.</param>
    public static void Open(string view, UiRect? at = null)
    {
        var shown = ViewResources.Instance.GetViewForce(view)!;
        var frame = new SceneObject(view) { at ?? UiRect.Fill(0f, 120f, 0f, 0f) };
        Screen.Add(frame);
        shown.Object.SetParent(frame, keepWorldPlace: false);
        shown.Open();
    }

    public static void Add(SceneObject x) => Screen.Add(x);

    public static void WinLevels(int levels, params ReadOnlySpan<DifficultType> difficulties)
    {
        foreach (var difficult in difficulties)
            for (var level = 1; level <= levels; level++) CampaignLevelDI.SetLevelCompleted(level, difficult);
    }

    private sealed class Visit(Action open) : Component
    {
        protected override void OnStart() => open();
    }
}
