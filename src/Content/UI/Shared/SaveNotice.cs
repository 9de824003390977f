/*
 * Keeps one plate at the top of the screen that appears only while there is a save problem to
 * report. Build starts the plate inactive and puts the component on the plate's parent, so hiding
 * the plate does not stop OnUpdate. In each update, FindTextKey chooses the text, and a null key
 * hides the plate.
 */
using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Content;

/// <summary>Notice on every screen while saving fails, or after the save or a part of it was lost.</summary>
public sealed class SaveNotice : Component
{
    private const float LossNoticeSeconds = 15f;

    private float lossNoticeSecondsLeft = LossNoticeSeconds;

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
            new SaveNotice { Plate = plate, Text = text.Localization() },
        };
    }

    protected override void OnUpdate()
    {
        // Before a language is set, there is no text to show.
        var key = LocalizationManager.CurrentLanguageId is null ? null : FindTextKey();
        Plate.Active = key is not null;
        if (key is not null && key != Text.key) Text.key = key;
    }

    private string? FindTextKey()
    {
        // A failure that is still going on wins over a past loss. It returns before the countdown,
        // so the loss notice keeps its remaining seconds for later.
        if (SaveGame.IsWritingFailing) return "tien trinh khong duoc luu";
        if (!SaveGame.HasLostData || lossNoticeSecondsLeft <= 0f) return null;
        // Only updates that return a loss text use up the time, so nothing is subtracted before a
        // language is set.
        lossNoticeSecondsLeft -= Time.CappedUnscaledDelta;
        return SaveGame.HasLostEverything ? "save lost" : "save partly lost";
    }
}
