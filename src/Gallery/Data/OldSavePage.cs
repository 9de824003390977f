using System.Collections;
using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameObsSystem;
using Nimbrel.SaveGameSystem;
using UI.ConvertSaveGame;

namespace Vantoria.Gallery;

/// <summary>Gallery page that migrates a sample legacy save. The player's own save is not changed.</summary>
public static class OldSavePage
{
    [Scene("Gallery/old save"), Tile("item/home", GalleryPart.Data)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var player = new ExamplePlayer();
        var rows = OldPlayer.Values.Select(value => (value, Row: Row(value))).ToList();
        return
        [
            new SceneObject("page")
            {
                player,
                new GalleryPage
                {
                    About = "The values of a legacy save, before and after its migration. You can kill the game during the migration.",
                    Steps =
                    [
                        new("migrate a legacy save, interrupted once", () => MigrateWithInterruption(player)),
                    ],
                },
            },
            Shelf.Of("space_indigo",
                Shelf.Section("Legacy save",
                    Shelf.Grid(2, 84f, Kit.Button($"Create", player.Write, Tone.Blue, size: 32f),
                        Kit.Button($"Migrate", () => player.Migrate(), size: 32f))),
                Shelf.Section("Old value, new value", [.. rows.Select(x => x.Row.With(new EveryFrame(() => Show(x.Row, x.value))))])),
        ];
    });

    private static SceneObject Row(OldPlayer.Value value) => Kit.Group("row", new UiRect(), new HorizontalLayout { Spacing = 12f },
        Kit.Note($"{value.Group}: {value.What}", 21f, UiRect.Center(300f, 34f)),
        Kit.Text($"{Text(value.Old)}", 21f, UiRect.Center(150f, 34f)), Kit.Text($"–", 21f, UiRect.Center(150f, 34f)).Named("now"));

    private static void Show(SceneObject row, OldPlayer.Value value)
    {
        if (!ExamplePlayer.IsLoggedIn || Time.FrameCount % 15 != 0) return;
        var (now, label) = (value.Now(), row.Find("now")!.Require<Label>());
        label.Text = Text(now);
        label.Color = Equals(now, value.Old) ? Color.Hex("#7dff7a") : Kit.Soft;
    }

    private static string Text(object? value) => value switch
    {
        DateTime moment => moment.ToString("dd.MM. HH:mm", System.Globalization.CultureInfo.InvariantCulture),
        ShipSgData ship => $"{ship.powerLevel} / {ship.maxBulletLevel} / {ship.evolutionLevel}",
        _ => $"{value ?? "–"}",
    };

    private static IEnumerator MigrateWithInterruption(ExamplePlayer player)
    {
        player.Write();
        player.Migrate();
        var popup = Scenes.FindAll<PopupConvertSaveGame>()[^1];
        yield return new WaitUntil(() => popup.viewAnim.IsOpened);
        popup.ButtonStartConvert_OnClick();
        yield return new WaitUntil(() => popup.currentProgress > 40f);
        popup.Object.Destroy();
        yield return null;
        Expect.That(PopupConvertSaveGame.IsNeedConvert(), "the legacy save to be kept after an interrupted migration");

        var secondMigration = player.Migrate();
        popup = Scenes.FindAll<PopupConvertSaveGame>()[^1];
        yield return new WaitUntil(() => popup.viewAnim.IsOpened);
        popup.ButtonStartConvert_OnClick();
        yield return secondMigration;
        foreach (var value in OldPlayer.Values) Expect.Equal(value.Old, value.Now(), $"{value.Group}, {value.What}");
        Expect.That(!PopupConvertSaveGame.IsNeedConvert(), "no further migration to be needed");
    }
}

/// <summary>A sample player with separate saves, which are deleted when the page closes.</summary>
/// <remarks>The language, notifications and preferences are shared by all saves, so they are restored at the end.</remarks>
internal sealed class ExamplePlayer : Component
{
    private const string Tree = "example old player", Folder = "Examples/OldPlayer";
    private static readonly string[] PreferenceKeys = ["nimbrel.passwordholder", "mobile notification"];

    private readonly Dictionary<string, string?> preferences = PreferenceKeys.ToDictionary(key => key, Preferences.Get);
    private readonly string originalFolder = SaveGameObs.FolderPath;
    private readonly string? originalTreeId = SaveGame.IsDefaultLoggedIn ? SaveGame.Default.DatabaseId : null;
    private readonly string? language = LocalizationManager.CurrentLanguageId;
    private readonly List<AndroidNotificationSgData> notifications = MobileNotificationDI.GetListInfoAndroidNotificationScheduled();

    public static bool IsLoggedIn => SaveGame.IsDefaultLoggedIn && SaveGame.Default.DatabaseId == Tree;

    public void Write()
    {
        // The legacy code schedules reminders, which the user must not get for this simulated player.
        var reminders = IReminders.Service;
        IReminders.Service = null;
        OldPlayer.Write();
        IReminders.Service = reminders;
    }

    public WaitToken Migrate() => PopupConvertSaveGame.IsNeedConvert() ? PopupConvertSaveGame.StartConvert() : WaitToken.CreateHasResulted();

    protected override void OnWake()
    {
        SaveGameObs.FolderPath = Folder;
        SaveGame.Login(Tree);
        SaveGame.SetDefaultDatabase(Tree);
    }

    protected override void OnDestroyed()
    {
        SaveGameObs.FolderPath = originalFolder;
        SaveGame.Logout(Tree);
        // Restore the save that was the default before this page opened, unless it has been closed since.
        if (originalTreeId is not null && SaveGame.IsLoggedIn(originalTreeId)) SaveGame.SetDefaultDatabase(originalTreeId);
        if (language is not null) LocalizationManager.SetLanguage(language);
        foreach (var (key, value) in preferences)
        {
            if (value is null) Preferences.Delete(key);
            else Preferences.Set(key, value);
        }
        Preferences.Flush();
        MobileNotificationDI.DeleteAllInfoAndroidNotification();
        foreach (var x in notifications) MobileNotificationDI.SaveInfoAndroidNotification(x.id, x.fireTime, x.showWhenGameRunning, x.repeats);
        Delete(Path.Combine(App.DataFolder, Folder));
        foreach (var folder in Directory.GetDirectories(Path.Combine(App.DataFolder, "SaveGame", "FileSplit"), $"db.{Tree}*")) Delete(folder);
    }

    private static void Delete(string folder)
    {
        if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
    }
}
