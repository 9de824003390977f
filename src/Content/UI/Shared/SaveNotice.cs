using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Content;

/// <summary>A small plate at the upper edge of every screen for as long as the disk refuses the save: what is won meanwhile may be lost.</summary>
public static class SaveNotice
{
    public static SceneObject Build()
    {
        var plate = Kit.Panel("bar_back", UiRect.At(Align.Top, 0f, -1f),
            new HorizontalLayout { Padding = new Padding(20f, 3f), Spacing = 8f, Align = Align.Center },
            new GroupAlpha { BlocksTouches = false },
            Kit.Picture("ui/warning", UiRect.Center(26f, 23f)),
            Kit.Text("tien trinh khong duoc luu", 19f, color: Kit.Gold));
        return new SceneObject("save notice")
        {
            new Canvas { Order = CanvasOrder.Toast },
            plate,
            // Without a language there are no words yet.
            new UpToDate(() => plate.Active = SaveGame.IsWritingFailing && LocalizationManager.CurrentLanguageId is not null,
                show => SaveGame.onWritingFails.Subscribe(_ => show())),
        };
    }
}
