using Nimbrel.LocalizationSystem;
using Vantoria.Content.UI;

namespace Vantoria.Gallery;

/// <summary>The hangar as it lies in the menu, with a player of its own who has plenty of everything.</summary>
public static class UpgradePage
{
    [Scene("Gallery/upgrade"), Tile("item/upgrade", GalleryPart.Screens)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        if (LocalizationManager.CurrentLanguageId is null) LocalizationManager.SetLanguage("en");
        return
        [
            new SceneObject("page")
            {
                new TrialPlayer(),
                new GalleryPage { About = "Unlock a ship, upgrade it to the last level, and let it evolve." },
            },
            new SceneObject("screen")
            {
                new Canvas(), Shelf.Backdrop("space_blue"),
                new SceneObject("hangar") { UiRect.Fill(0f, 120f, 0f, 0f), new HangarDoor() },
            },
        ];
    });

    /// <summary>Opens the hangar as the menu does.</summary>
    private sealed class HangarDoor : Component
    {
        protected override void OnStart()
        {
            var hangar = ViewResources.Instance.GetViewForce("upgrade")!;
            hangar.Object.SetParent(Object, keepWorldPlace: false);
            hangar.Open();
        }
    }
}
