using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Content;

/// <summary>
/// A small plate at the upper edge of every screen. It stays for as long as the disk refuses the save, since what is won meanwhile may be
/// lost, and tells once when something of the save was lost before.
/// </summary>
public sealed class SaveNotice : Component
{
    private const float SecondsToReadOfLoss = 15f;

    private float leftToReadOfLoss = SecondsToReadOfLoss;

    public required SceneObject Plate { get; init; }
    public required TextLabelLocalization Text { get; init; }

    public static SceneObject Build()
    {
        var text = Kit.Text("tien trinh khong duoc luu", 19f, color: Kit.Gold);
        var plate = Kit.Panel("bar_back", UiRect.At(Align.Top, 0f, -1f),
            new HorizontalLayout { Padding = new Padding(20f, 3f), Spacing = 8f, Align = Align.Center },
            new UiGroup { BlocksTouches = false },
            Kit.Picture("ui/warning", UiRect.Center(26f, 23f)), text);
        plate.Active = false;
        return new SceneObject("save notice")
        {
            new Canvas { Order = CanvasOrder.Toast },
            plate,
            new SaveNotice { Plate = plate, Text = text.Speech() },
        };
    }

    protected override void OnUpdate()
    {
        // Without a language there are no words yet.
        var key = LocalizationManager.CurrentLanguageId is null ? null : FindWords();
        Plate.Active = key is not null;
        if (key is not null && key != Text.key) Text.key = key;
    }

    private string? FindWords()
    {
        if (SaveGame.IsWritingFailing) return "tien trinh khong duoc luu";
        if (!SaveGame.IsPartLost || leftToReadOfLoss <= 0f) return null;
        leftToReadOfLoss -= Time.GrantedDelta;
        return "save partly lost";
    }
}
