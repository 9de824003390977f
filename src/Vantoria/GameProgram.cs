using System.Collections;
using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using DataSystem.Language;
using Nimbrel.Engine.Window;
using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.TutorialSystem;
using UI.ConvertSaveGame;
using Vantoria.Content.OldSaves;
using Vantoria.Gallery;

namespace Vantoria.Desktop;

/// <summary>What the command line asks for.</summary>
internal sealed record GameOptions
{
    /// <summary>A page; empty for the whole gallery, none for the game.</summary>
    public string? Gallery { get; init; }
    public string? Shot { get; init; }
    public string? Pictures { get; init; }
    public double ShotAfter { get; init; }
    public FilmPlan? Film { get; init; }
    public string? DataFolder { get; init; }
    public bool Unfocused { get; init; }
    public string? Size { get; init; }
}

/// <summary>Opens the window on the first scene and runs until the player leaves.</summary>
internal static class GameProgram
{
    public static int Play(GameOptions options)
    {
        using var place = new SavePlace(options);
        App.DataFolder = place.Folder;
        if (PlayToEnd(options) is not { } problem) return 0;
        ReportProblem(options, problem);
        return 1;
    }

    private static void ReportProblem(GameOptions options, string problem)
    {
        // Whoever asks for pictures may be a script, which would wait for ever.
        if (options is { Shot: null, Pictures: null, Film: null }) LastWords.WriteLine(problem);
    }

    /// <summary>Plays until the end; answers why that came too early, or none.</summary>
    private static string? PlayToEnd(GameOptions options)
    {
        var log = Path.Combine(App.DataFolder, "log.txt");
        try
        {
            using var folder = DataFolderLock.Take(App.DataFolder);
            Log.OpenFile(log);
            Log.MinConsoleLevel = LogLevel.Warning;
            AppDomain.CurrentDomain.UnhandledException += (_, failed) => Log.Exception((Exception)failed.ExceptionObject);
            TaskScheduler.UnobservedTaskException += (_, failed) => Log.Exception(failed.Exception);
            try
            {
                Run(options);
            }
            finally
            {
                // Some components change the save when they hear that the game quits.
                SaveGame.CloseAll();
                // Windows removes no folder with an open file.
                LocalizationProviderSqliteDB.CloseConnection();
            }
            return null;
        }
        catch (Exception error) when (error is StartException or SceneLoadException or IOException or UnauthorizedAccessException
            or InvalidOperationException or InvalidDataException)
        {
            Log.Error(error.Message);
            // For the file, in case the game itself is at fault.
            if (error is not StartException) Log.Info(error.ToString());
            return error.Message;
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return $"Vantoria had to end because something in it went wrong: {error.Message}\n{log} tells more.";
        }
        finally
        {
            Log.CloseFile();
        }
    }

    private static void Run(GameOptions options)
    {
        DemandOpenSsl();
        DemandAssets();
        Start.Install(typeof(GalleryPage).Assembly);
        // What an earlier version left moves in before anything else, which needs a window. The gallery leaves it alone.
        var hasOldSave = options is { Gallery: null, Pictures: null } && PopupConvertSaveGame.IsNeedConvert();
        if (!hasOldSave) LogIn();
        using var window = new GameWindow(new WindowOptions
        {
            Unfocused = options.Unfocused || options.Shot is not null || options.Pictures is not null || options.Film is not null,
            Size = Size(options.Size),
            Icon = Resources.FileOf("Icon/vantoria", ".ico"),
            Refused = why => ReportProblem(options, why),
        });
        // A film runs faster than any sound.
        using var sound = options.Film is null ? new RaylibSound() : null;
        if (sound is not null) Sounds.Backend = sound;
        if (options.Pictures is not null)
        {
            // Who wants to see every screen is no new player, and nobody is there to close an ad before the menu.
            TutorialDI.SetAllCompleted();
            AdsDI.SetRemovedAdsForeverStatus(true);
        }
        if (hasOldSave) BeginWithOldSave(options);
        else Begin(options);
        window.RefreshRateChanged += FrameRateOptimizer.Optimize;
        window.Shown += SayWhenFirstShown;
        if (options.Shot is not null) window.Shown += () => SaveShot(window, options.Shot, options);
        IOException? unsaved = null;
        if (options.Pictures is not null)
            SceneTransitioner.EventStaticOnce.onTransitionEnd += _ => TakePictures(window, options.Pictures, error => unsaved = error);
        if (options.Film is { } film) new Film(window, film).Run();
        else window.Run();
        if (unsaved is not null) throw unsaved;

        void SayWhenFirstShown()
        {
            window.Shown -= SayWhenFirstShown;
            Log.Info($"First picture after {(DateTime.Now - Started).TotalMilliseconds:0} ms");
        }
    }

    /// <summary>The save is encrypted with it; without it the runtime would end the game in the middle of a word.</summary>
    private static void DemandOpenSsl()
    {
        if (!OperatingSystem.IsLinux() || Array.Exists(["libssl.so.3", "libssl.so.1.1"], name => NativeLibrary.TryLoad(name, out _))) return;
        throw new StartException("This system lacks libssl.so.3, which Debian has in the package libssl3.");
    }

    /// <summary>Without some of its tables the game would take what the player owns for something unknown.</summary>
    private static void DemandAssets()
    {
        const int Named = 3;
        var damaged = Directory.Exists(Resources.Root) ? BuiltFiles.FindDamaged(Resources.Root) : ["all"];
        if (damaged.Count == 0) return;
        var others = damaged.Count > Named ? $" and {damaged.Count - Named} more" : "";
        throw new StartException($"Files of the game in {Resources.Root} are missing or damaged: {string.Join(", ", damaged.Take(Named))}{others}. "
            + "Copy or unpack the game again, or build it anew.");
    }

    private static void BeginWithOldSave(GameOptions options)
    {
        App.LoadHooks.Add(() => PopupConvertSaveGame.StartConvert().OnFinish(_ =>
        {
            LogIn();
            Begin(options);
        }));
        Scenes.Load(PopupConvertSaveGameLook.SceneName);
    }

    /// <summary>What comes once the player is logged in.</summary>
    private static void Begin(GameOptions options)
    {
        PersistentObjects.Install();
        GalleryFrame.Install();
        // The game itself asks the player first.
        if (options.Gallery is not null)
        {
            LanguageDI.ApplyLanguageSelected();
            Advertising.Need().Initialize();
        }
        Scenes.Load(options.Gallery switch { null => Boot.SceneName, "" => GalleryList.SceneName, var page => PageNamed(page) });
        var battle = BattleNamed(options.Gallery);
        if (options.Film is not null && battle is null) throw new StartException("A film needs a battle, such as --gallery \"level 12\".");
        if (battle is not null) App.LoadHooks.Add(battle);
        else if (options.Gallery is { } name && ScreensPage.Find(name) is { } screen) App.LoadHooks.Add(() => ScreensPage.Show(screen, hasWayBack: options.Shot is null));
    }

    /// <summary>The script that starts the game becomes it; its own work before that does not count.</summary>
    private static DateTime Started => long.TryParse(Environment.GetEnvironmentVariable("VANTORIA_STARTED"), CultureInfo.InvariantCulture, out var milliseconds)
        ? DateTimeOffset.FromUnixTimeMilliseconds(milliseconds).LocalDateTime
        : Process.GetCurrentProcess().StartTime;

    /// <summary>Before there is a window: whoever cannot save should know it before playing.</summary>
    private static void LogIn()
    {
        try
        {
            SaveGame.Login();
            SaveGame.Shared.InitializeIfNot();
            Preferences.InitializeIfNot();
        }
        catch (Exception error) when (error is (IOException and not (UnreadableFileException or FileNotFoundException)) or UnauthorizedAccessException)
        {
            throw StartException.CannotSave(App.DataFolder, error);
        }
    }

    private static void SaveShot(GameWindow window, string path, GameOptions options)
    {
        if (App.IsQuitting || Time.UnscaledNow < options.ShotAfter) return;
        var isLoading = Scenes.Find<SceneTransitioner>() is { viewAnimAttached.IsClosed: false };
        // The game's own start may show an ad, which nobody closes.
        if (options.Gallery is not null && (isLoading || ScreensPage.IsOpening)) return;
        if (isLoading)
            Log.Warning("The picture shows the loading screen; a later one (--after) will show more.");
        window.TakeScreenshot(path);
        App.Quit();
    }

    /// <param name="fail">Hears why a picture could not be saved, which ends the tour.</param>
    private static void TakePictures(GameWindow window, string folder, Action<IOException> fail)
    {
        AdsDI.SetRemovedAdsForeverStatus(false);
        NimbrelRx.RunRoutine(Tour());

        IEnumerator Tour()
        {
            yield return PictureTour.Run(Take);
            App.Quit();
        }

        void Take(string name)
        {
            try
            {
                window.TakeScreenshot(Path.Combine(folder, name + ".png"));
            }
            catch (IOException error)
            {
                fail(error);
                App.Quit();
            }
        }
    }

    /// <summary>"level 12", "level 12 hard" or "level 12 hard wave 3" is the campaign's page and, at once, that battle.</summary>
    private static Action? BattleNamed(string? page)
    {
        if (page?.Split(' ', StringSplitOptions.RemoveEmptyEntries) is not ["level", var number, .. var more]) return null;
        var difficult = DifficultType.Easy;
        if (more is [var name, ..] && Enum.TryParse(name, ignoreCase: true, out difficult)) more = more[1..];
        var wave = more switch
        {
            [] => 1,
            ["wave", var first] when int.TryParse(first, CultureInfo.InvariantCulture, out var known) => known,
            _ => 0,
        };
        var waves = int.TryParse(number, CultureInfo.InvariantCulture, out var level) ? CampaignBattleTable.GetListRowById(level).Count : 0;
        if (waves == 0) throw new StartException($"There is no level {number}; the files in assets/Levels hold all.");
        if (wave < 1 || wave > waves)
            throw new StartException($"\"{page}\" is no battle; ask for \"level {level}\", \"level {level} medium\" (Hard), "
                + $"\"level {level} hard\" (Insane) or \"level {level} hard wave {waves}\".");
        return () =>
        {
            CampaignTrial.difficult = difficult;
            CampaignTrial.Play(level, wave);
        };
    }

    private static string PageNamed(string part)
    {
        if (BattleNamed(part) is not null) return CampaignPage.SceneName;
        if (ScreensPage.Find(part) is not null) return ScreensPage.SceneName;
        var pages = GalleryPage.SceneNames.ToList();
        return pages.Find(name => GalleryPage.NameOf(name).Equals(part, StringComparison.OrdinalIgnoreCase))
            ?? pages.Find(name => GalleryPage.NameOf(name).Contains(part, StringComparison.OrdinalIgnoreCase))
            ?? throw new StartException($"The gallery has no page \"{part}\". It has each battle, such as \"level 12\", "
                + $"these pages: {string.Join(", ", pages.Select(GalleryPage.NameOf))}, "
                + $"and these screens: {string.Join(", ", PictureTour.Stops.Select(x => x.Name))}.");
    }

    private static (int, int)? Size(string? text)
    {
        if (text is null) return null;
        var parts = text.Split('x');
        if (parts.Length == 2 && int.TryParse(parts[0], CultureInfo.InvariantCulture, out var width)
            && int.TryParse(parts[1], CultureInfo.InvariantCulture, out var height)
            && width is > 0 and <= 8192 && height is > 0 and <= 8192) return (width, height);
        throw new StartException($"\"{text}\" is no window size; expected something like 540x960.");
    }
}

/// <summary>A reason why the game does not start, for the person who started it.</summary>
internal sealed class StartException(string message) : Exception(message)
{
    public static StartException CannotSave(string folder, Exception why) =>
        new($"Vantoria cannot save in {folder}: {why.Message.TrimEnd('.')}. Choose another folder with --data.");
}

/// <summary>Lets one running game have a data folder.</summary>
internal static class DataFolderLock
{
    /// <summary>A game that was just ended by force may need this long to let go.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(2);

    public static FileStream Take(string folder)
    {
        var path = Path.Combine(folder, "running");
        var begin = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                Directory.CreateDirectory(folder);
                SafeFile.SetFolderAside(path);
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException error) when (SafeFile.IsHeld(error))
            {
                if (Stopwatch.GetElapsedTime(begin) > Patience)
                    throw new StartException(
                        $"Vantoria is running already with the data in {folder}. Close it first, or choose another folder with --data.");
                Thread.Sleep(50);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                throw StartException.CannotSave(folder, error);
            }
        }
    }
}
