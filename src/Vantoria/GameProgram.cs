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

/// <summary>Options from the command line.</summary>
internal sealed record GameOptions
{
    /// <summary>The gallery page to open. Empty for the gallery's start page, null for the game itself.</summary>
    public string? Gallery { get; init; }
    public string? Shot { get; init; }
    public string? Pictures { get; init; }
    public double ShotAfter { get; init; }
    public FilmPlan? Film { get; init; }
    public string? DataFolder { get; init; }
    public bool Unfocused { get; init; }
    public string? Size { get; init; }
}

/// <summary>Opens the window with the first scene, and runs until the player quits.</summary>
internal static class GameProgram
{
    public static int Play(GameOptions options)
    {
        using var saveFolder = new SaveFolder(options);
        App.DataFolder = saveFolder.Folder;
        if (PlayToEnd(options) is not { } problem) return 0;
        ReportProblem(options, problem);
        return 1;
    }

    private static void ReportProblem(GameOptions options, string problem)
    {
        // A script that takes screenshots would wait forever for the message to be closed.
        if (options is { Shot: null, Pictures: null, Film: null }) FatalErrorMessage.Show(problem);
    }

    /// <summary>Runs the game until the player quits. Returns an error message if the game failed.</summary>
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
                // The saves are closed only now, because some components still write to them in OnApplicationQuit.
                SaveGame.CloseAll();
                // The data folder may be temporary, and Windows cannot delete a folder that contains an open file.
                LocalizationProviderSqliteDB.CloseConnection();
            }
            return null;
        }
        catch (Exception error) when (error is StartException or SceneLoadException or IOException or UnauthorizedAccessException
            or InvalidOperationException or InvalidDataException)
        {
            Log.Error(error.Message);
            // Any other error may be a bug, so its stack trace is logged.
            if (error is not StartException) Log.Info(error.ToString());
            return error.Message;
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return $"Vantoria has crashed: {error.Message}\n{log} contains the details.";
        }
        finally
        {
            Log.CloseFile();
        }
    }

    private static void Run(GameOptions options)
    {
        RequireOpenSsl();
        RequireAssets();
        Start.Install(typeof(GalleryPage).Assembly);
        BootGame.CheckSettings();
        // If there is a legacy save, log in only after its migration, which needs the window.
        var hasOldSave = options is { Gallery: null, Pictures: null } && PopupConvertSaveGame.IsNeedConvert();
        if (!hasOldSave) LogIn();
        using var window = new GameWindow(new WindowOptions
        {
            Unfocused = options.Unfocused || options.Shot is not null || options.Pictures is not null || options.Film is not null,
            Size = Size(options.Size),
            Icon = Resources.FileOf("Icon/vantoria", ".ico"),
            OnWindowFailed = why => ReportProblem(options, why),
        });
        // A battle that is recorded with --film runs faster than real time, so it has no sound.
        using var sound = options.Film is null ? new RaylibSound() : null;
        if (sound is not null) Sounds.Backend = sound;
        if (options.Pictures is not null)
        {
            // The tour opens every screen, and nobody closes tutorials or ads, so disable both.
            TutorialDI.SetAllCompleted();
            AdsDI.SetRemovedAdsForeverStatus(true);
        }
        if (hasOldSave) MigrateThenBegin(options);
        else Begin(options);
        window.RefreshRateChanged += FrameRateOptimizer.Optimize;
        window.FrameShown += LogFirstFrame;
        if (options.Shot is not null) window.FrameShown += () => SaveShot(window, options.Shot, options);
        IOException? saveError = null;
        if (options.Pictures is not null)
            SceneTransitioner.EventStaticOnce.onTransitionEnd += _ => TakePictures(window, options.Pictures, error => saveError = error);
        if (options.Film is { } film) new Film(window, film).Run();
        else window.Run();
        if (saveError is not null) throw saveError;

        void LogFirstFrame()
        {
            window.FrameShown -= LogFirstFrame;
            Log.Info($"First picture after {(DateTime.Now - Started).TotalMilliseconds:0} ms");
        }
    }

    /// <summary>Throws if OpenSSL is missing, because the runtime would abort without a useful message.</summary>
    private static void RequireOpenSsl()
    {
        if (!OperatingSystem.IsLinux() || Array.Exists(["libssl.so.3", "libssl.so.1.1"], name => NativeLibrary.TryLoad(name, out _))) return;
        throw new StartException("The library libssl.so.3 is missing. On Debian, install the package libssl3.");
    }

    /// <summary>Throws if a game file is missing or corrupt.</summary>
    private static void RequireAssets()
    {
        const int MaxNamedFiles = 3;
        var damaged = Directory.Exists(Resources.Root) ? BuiltFiles.FindDamaged(Resources.Root) : ["all"];
        if (damaged.Count == 0) return;
        var others = damaged.Count > MaxNamedFiles ? $" and {damaged.Count - MaxNamedFiles} more" : "";
        // Refuse to start: without its tables, the game would not recognise some of the player's items.
        throw new StartException($"Game files in {Resources.Root} are missing or damaged: {string.Join(", ", damaged.Take(MaxNamedFiles))}{others}. "
            + "Copy or unpack the game again, or rebuild it.");
    }

    private static void MigrateThenBegin(GameOptions options)
    {
        App.LoadHooks.Add(() => PopupConvertSaveGame.StartConvert().OnFinish(_ =>
        {
            LogIn();
            Begin(options);
        }));
        Scenes.Load(PopupConvertSaveGameLook.SceneName);
    }

    /// <summary>Opens the first scene. Called after the player has been logged in.</summary>
    private static void Begin(GameOptions options)
    {
        PersistentObjects.Install();
        GalleryFrame.Install();
        // The gallery skips the game's startup screen, which applies the language and starts the ads, so do both here.
        if (options.Gallery is not null)
        {
            LanguageDI.ApplyLanguageSelected();
            Advertising.GetOrCreate().Initialize();
        }
        Scenes.Load(options.Gallery switch { null => Boot.SceneName, "" => GalleryList.SceneName, var page => FindPage(page) });
        var battle = FindBattle(options.Gallery);
        if (options.Film is not null && battle is null) throw new StartException("A film needs a battle, such as --gallery \"level 12\".");
        if (battle is not null) App.LoadHooks.Add(battle);
        else if (options.Gallery is { } name && ScreensPage.Find(name) is { } screen)
            App.LoadHooks.Add(() => ScreensPage.Show(screen, hasBackButton: options.Shot is null));
    }

    /// <summary>Start time of the game, or of the shell script "play" if that started the game.</summary>
    private static DateTime Started =>
        long.TryParse(Environment.GetEnvironmentVariable("VANTORIA_STARTED"), CultureInfo.InvariantCulture, out var milliseconds)
        ? DateTimeOffset.FromUnixTimeMilliseconds(milliseconds).LocalDateTime
        : Process.GetCurrentProcess().StartTime;

    /// <summary>Opens the save before the game starts. If this fails, the player is warned before playing.</summary>
    private static void LogIn()
    {
        try
        {
            SaveGame.Login();
            SaveGame.Shared.InitializeIfNot();
            Preferences.InitializeIfNot();
        }
        catch (Exception error)
            when (error is (IOException and not (UnreadableFileException or FileNotFoundException)) or UnauthorizedAccessException)
        {
            throw StartException.CannotSave(App.DataFolder, error);
        }
    }

    private static void SaveShot(GameWindow window, string path, GameOptions options)
    {
        if (App.IsQuitting || Time.UnscaledNow < options.ShotAfter) return;
        var isLoading = Scenes.Find<SceneTransitioner>() is { viewAnimAttached.IsClosed: false };
        // Gallery screenshots wait until the loading screen has closed. Game screenshots do not, because an ad could keep it open.
        if (options.Gallery is not null && (isLoading || ScreensPage.IsOpening)) return;
        if (isLoading)
            Log.Warning("The screenshot shows the loading screen. Use a higher value for --after.");
        window.TakeScreenshot(path);
        App.Quit();
    }

    /// <param name="onError">Called if a screenshot cannot be saved. The game then exits.</param>
    private static void TakePictures(GameWindow window, string folder, Action<IOException> onError)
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
                onError(error);
                App.Quit();
            }
        }
    }

    /// <summary>Returns the battle to start for a gallery page such as "level 12 hard wave 3", otherwise null.</summary>
    private static Action? FindBattle(string? page)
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
        if (waves == 0) throw new StartException($"There is no level {number}. The files in assets/Levels contain all levels.");
        if (wave < 1 || wave > waves)
            throw new StartException($"\"{page}\" is not a battle. Use \"level {level}\", \"level {level} medium\" (Hard), "
                + $"\"level {level} hard\" (Insane) or \"level {level} hard wave {waves}\".");
        return () =>
        {
            CampaignTrial.difficult = difficult;
            CampaignTrial.Play(level, wave);
        };
    }

    private static string FindPage(string pageName)
    {
        if (FindBattle(pageName) is not null) return CampaignPage.SceneName;
        if (ScreensPage.Find(pageName) is not null) return ScreensPage.SceneName;
        var pages = GalleryPage.SceneNames.ToList();
        return pages.Find(name => GalleryPage.NameOf(name).Equals(pageName, StringComparison.OrdinalIgnoreCase))
            ?? pages.Find(name => GalleryPage.NameOf(name).Contains(pageName, StringComparison.OrdinalIgnoreCase))
            ?? throw new StartException($"The gallery has no page \"{pageName}\". It has all battles, such as \"level 12\", "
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
        throw new StartException($"\"{text}\" is not a window size. Use a format like 540x960.");
    }
}

/// <summary>Reason why the game cannot start, as a message for the user.</summary>
internal sealed class StartException(string message) : Exception(message)
{
    public static StartException CannotSave(string folder, Exception why) =>
        new($"Vantoria cannot save in {folder}: {why.Message.TrimEnd('.')}. Choose another folder with --data.");
}

/// <summary>Ensures that only one running game uses a data folder.</summary>
internal static class DataFolderLock
{
    /// <summary>Maximum time to wait for the lock. A game that was just killed may still hold it.</summary>
    private static readonly TimeSpan WaitTimeout = TimeSpan.FromSeconds(2);

    public static FileStream Take(string folder)
    {
        var path = Path.Combine(folder, "running");
        var startTime = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                Directory.CreateDirectory(folder);
                SafeFile.RenameBlockingFolder(path);
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException error) when (SafeFile.IsLocked(error))
            {
                if (Stopwatch.GetElapsedTime(startTime) > WaitTimeout)
                    throw new StartException(
                        $"Vantoria is already running with the data in {folder}. Close it first, or choose another folder with --data.");
                Thread.Sleep(50);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                throw StartException.CannotSave(folder, error);
            }
        }
    }
}
