using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

public sealed record WindowOptions
{
    public string Title { get; init; } = "Vantoria";

    /// <summary>Path of an .ico file that contains PNG images.</summary>
    public string? Icon { get; init; }

    /// <summary>True to keep the game running while its window is unfocused, for tests and recordings.</summary>
    public bool Unfocused { get; init; }

    /// <summary>Size in the operating system's screen coordinates. Null for a size that suits the display.</summary>
    public (int Width, int Height)? Size { get; init; }

    /// <summary>True to disable vsync and the frame limit, for benchmarks.</summary>
    public bool Unlimited { get; init; }

    /// <summary>Called with the reason if the driver cannot open a window. The process exits afterwards.</summary>
    public Action<string>? OnWindowFailed { get; init; }
}

/// <summary>The game's window. Runs the game loop, presents the frames and forwards the player's input.</summary>
public sealed unsafe class GameWindow : IDisposable
{
    private const double PollSeconds = 0.004;

    /// <summary>If two frames are further apart than this, the machine was probably asleep.</summary>
    private const double SleepThresholdSeconds = 10.0;

    private static readonly TimeSpan IdleInterval = TimeSpan.FromMilliseconds(50);

    /// <summary>Interval at which an unfocused window is redrawn, since other windows may have erased it.</summary>
    private static readonly TimeSpan RedrawInterval = TimeSpan.FromMilliseconds(500);

    /// <summary>Interval at which the window's position is queried. A query in every frame would be too slow.</summary>
    private static readonly TimeSpan ScreenCheckInterval = TimeSpan.FromSeconds(1);

    private readonly WindowOptions options;
    private readonly RaylibBackend backend;
    private readonly PosixSignalRegistration[] signals;
    private readonly WindowInput input;
    private long frameStart;
    private long lastRedraw;
    private long lastScreenCheck;
    private Vector2 windowPosition;
    /// <summary>True for the first frame, and for the first one after a pause or a scene change.</summary>
    private bool isFirstFrame = true;

    public GameWindow(WindowOptions? options = null)
    {
        this.options = options ??= new WindowOptions();
        using var display = new DisplayCheck(options.OnWindowFailed);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // Without AlwaysRunWindow, Raylib would block this thread while the window is minimised.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | (options.Unlimited ? 0 : ConfigFlags.VSyncHint)
            // On Linux, a window that is hidden at first may open on the wrong monitor.
            | (display.HasSeveralScreens ? 0 : ConfigFlags.HiddenWindow));
        var (width, height) = options.Size ?? (360, 640);
        Raylib.InitWindow(width, height, options.Title);
        if (!Raylib.IsWindowReady()) throw new InvalidOperationException("The window could not be opened; log.txt in the data folder shows why.");
        if (options.Icon is not null) WindowIcon.Set(options.Icon);
        // Raylib closes the window on Escape by default, but the game uses it as the back key.
        Raylib.SetExitKey(KeyboardKey.Null);
        if (options.Size is null) FitToDisplay();
        ShowInBlack();
        App.RefreshRate = RefreshRate;

        backend = new RaylibBackend();
        backend.SetWindowSize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        input = new WindowInput(backend);
        FrameRenderer.Backend = backend;
        PosixSignal[] exitSignals = [PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP];
        signals = [.. exitSignals.Select(signal => PosixSignalRegistration.Create(signal, OnExitSignal))];
    }

    /// <summary>Raised after each frame is shown.</summary>
    public event Action? FrameShown;

    /// <summary>Raised when the window has moved to a monitor with a different refresh rate.</summary>
    public event Action? RefreshRateChanged;

    /// <summary>Runs the game until it quits. Returns after all components have been notified of the exit.</summary>
    public void Run()
    {
        while (!App.IsQuitting) Step();
        App.SendQuit();
    }

    /// <summary>Runs one frame, or only polls events while the window has no focus.</summary>
    public void Step()
    {
        PollEvents();
        if (App.IsQuitting) return;
        // Without focus, the game is paused, but the first frame is always drawn.
        if (!HasFocus && backend.LastFrame is not null)
        {
            WaitForFocus();
            return;
        }

        var start = Stopwatch.GetTimestamp();
        // Animations must not skip ahead after a slow first frame or after the computer has slept.
        var seconds = Stopwatch.GetElapsedTime(frameStart, start).TotalSeconds;
        if (isFirstFrame || seconds > SleepThresholdSeconds) seconds = 1.0 / (App.RefreshRate > 0 ? App.RefreshRate : 60);
        frameStart = start;
        var scene = Scenes.Current;
        GameLoop.Frame(seconds);
        input.SetCursorVisible(!Input.HidesCursor);
        isFirstFrame = Scenes.Current != scene;
        Raylib.SwapScreenBuffer();
        if (isFirstFrame)
        {
            // Discards input that was meant for the old scene. A press that is still held is kept.
            PollEvents();
            Input.DiscardPending();
        }
        FrameShown?.Invoke();
        CheckRefreshRate();
        WaitForNextFrame();
    }

    /// <summary>Runs one frame that advances the game by the given number of seconds, regardless of real time.</summary>
    /// <param name="shows">False if the frame need not be drawn.</param>
    public void Step(double seconds, bool shows)
    {
        PollEvents();
        if (App.IsQuitting) return;
        FrameRenderer.Backend = shows ? backend : null;
        GameLoop.Frame(seconds);
        FrameRenderer.Backend = backend;
        if (shows) Raylib.SwapScreenBuffer();
    }

    /// <summary>Saves the last frame as a PNG file, without the letterbox bars.</summary>
    public void TakeScreenshot(string path)
    {
        if (backend.LastFrame is not { } list) throw new InvalidOperationException("There is no frame to save yet; run one first.");
        if (!path.EndsWith(".png", StringComparison.OrdinalIgnoreCase))
            throw new IOException($"Cannot save a screenshot as {path}: the file name must end in .png.");
        backend.Draw(list);
        var (x, y, width, height) = backend.Area;
        var (fullWidth, fullHeight) = (Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        var image = new Raylib_cs.Image
        {
            Data = Rlgl.ReadScreenPixels(fullWidth, fullHeight),
            Width = fullWidth,
            Height = fullHeight,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8,
        };
        Raylib.ImageCrop(ref image, new Rectangle(x, fullHeight - y - height, width, height));
        var length = 0;
        byte* png;
        fixed (byte* extension = ".png"u8) png = Raylib.ExportImageToMemory(image, (sbyte*)extension, &length);
        Raylib.UnloadImage(image);
        var bytes = new ReadOnlySpan<byte>(png, length).ToArray();
        Raylib.MemFree(png);
        try
        {
            if (Path.GetDirectoryName(Path.GetFullPath(path)) is { } folder) Directory.CreateDirectory(folder);
            // Raylib itself cannot open paths with characters such as "Đ" on Windows.
            File.WriteAllBytes(path, bytes);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new IOException($"Cannot save a screenshot as {path}: {error.Message}", error);
        }
    }

    public void Dispose()
    {
        foreach (var signal in signals) signal.Dispose();
        if (FrameRenderer.Backend == backend) FrameRenderer.Backend = null;
        input.Dispose();
        backend.Dispose();
        Raylib.CloseWindow();
    }

    private static void OnExitSignal(PosixSignalContext context)
    {
        // Cancels the immediate exit, so that the main thread can save the game first.
        context.Cancel = true;
        App.Quit();
    }

    /// <summary>Makes the window as large as the display allows, up to the reference size, and centres it.</summary>
    private static void FitToDisplay()
    {
        var monitor = Raylib.GetCurrentMonitor();
        var (width, height) = (Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        if (width <= 0 || height <= 0) (width, height) = (1280, 800);
        var size = FrameRenderer.ReferenceSize;
        var scale = Math.Min(Raylib.GetWindowScaleDPI().Y, Math.Min(0.95f * width / size.X, 0.88f * height / size.Y));
        var (w, h) = ((int)(size.X * scale), (int)(size.Y * scale));
        var corner = Raylib.GetMonitorPosition(monitor);
        Raylib.SetWindowSize(w, h);
        Raylib.SetWindowPosition((int)corner.X + (width - w) / 2, (int)corner.Y + (height - h) / 2);
    }

    /// <summary>Shows a black window, since the first frame takes a moment.</summary>
    private static void ShowInBlack()
    {
        Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
        Rlgl.ClearColor(0, 0, 0, 255);
        // Some drivers draw the first frame at the wrong size, so two are drawn.
        for (var i = 0; i < 2; i++)
        {
            Rlgl.ClearScreenBuffers();
            Raylib.SwapScreenBuffer();
        }
    }

    private void PollEvents()
    {
        Raylib.PollInputEvents();
        backend.SetWindowSize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (Raylib.WindowShouldClose()) App.Quit();
        var minimized = !options.Unfocused && Raylib.IsWindowMinimized();
        // Report a lost focus before the game pauses, and a regained focus after it resumes.
        if (!HasFocus) App.SetFocus(false);
        App.SetPaused(minimized);
        if (HasFocus) App.SetFocus(true);
        // Without focus, input is meant for other windows.
        if (HasFocus) input.Feed();
        else input.ReleaseAll();
    }

    private static int RefreshRate => Math.Max(0, Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()));

    private bool HasFocus => options.Unfocused || Raylib.IsWindowFocused();

    private void WaitForFocus()
    {
        isFirstFrame = true;
        input.SetCursorVisible(true);
        App.DeliverEvents();
        if (backend.LastFrame is { } list && !Raylib.IsWindowMinimized()
            && (Raylib.IsWindowResized() || Stopwatch.GetElapsedTime(lastRedraw) > RedrawInterval))
        {
            lastRedraw = Stopwatch.GetTimestamp();
            backend.Draw(list);
            Raylib.SwapScreenBuffer();
        }
        Thread.Sleep(IdleInterval);
    }

    private void CheckRefreshRate()
    {
        if (Stopwatch.GetElapsedTime(lastScreenCheck) < ScreenCheckInterval) return;
        lastScreenCheck = Stopwatch.GetTimestamp();
        var now = Raylib.GetWindowPosition();
        if (now == windowPosition) return;
        windowPosition = now;
        var rate = RefreshRate;
        if (rate == 0 || rate == App.RefreshRate) return;
        App.RefreshRate = rate;
        RefreshRateChanged?.Invoke();
    }

    /// <summary>Waits for the next frame. Polls input meanwhile, so that short clicks are not lost.</summary>
    private void WaitForNextFrame()
    {
        if (options.Unlimited) return;
        var end = frameStart + (long)(Stopwatch.Frequency / App.FrameLimit);
        while (true)
        {
            var remaining = Stopwatch.GetElapsedTime(Stopwatch.GetTimestamp(), end).TotalSeconds;
            if (remaining <= 0) return;
            Raylib.WaitTime(Math.Min(remaining, PollSeconds));
            if (remaining > PollSeconds) PollEvents();
        }
    }
}
