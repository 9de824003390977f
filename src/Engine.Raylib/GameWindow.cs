using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

public sealed record WindowOptions
{
    public string Title { get; init; } = "Vantoria";

    /// <summary>An .ico file of PNG pictures.</summary>
    public string? Icon { get; init; }

    /// <summary>Keeps running while another window has the focus: for tests and recordings.</summary>
    public bool Unfocused { get; init; }

    /// <summary>In window pixels; none for a size that suits the display.</summary>
    public (int Width, int Height)? Size { get; init; }

    /// <summary>Waits for nothing between two frames: for measuring.</summary>
    public bool Unlimited { get; init; }

    /// <summary>Hears why the graphics driver allows no window. The process ends right afterwards, since the window library would crash.</summary>
    public Action<string>? Refused { get; init; }
}

/// <summary>The window: it runs the frames, shows their pictures and passes on what the player does.</summary>
public sealed unsafe class GameWindow : IDisposable
{
    private const double PollSeconds = 0.004;

    /// <summary>Nobody waits so long for a picture: the machine slept, and the game with it.</summary>
    private const double SleepSeconds = 10.0;

    private static readonly TimeSpan Idle = TimeSpan.FromMilliseconds(50);

    /// <summary>Without focus nothing moves, but a window above may have wiped the picture out.</summary>
    private static readonly TimeSpan Redraw = TimeSpan.FromMilliseconds(500);

    /// <summary>Asking where the window is takes a moment of the frame.</summary>
    private static readonly TimeSpan Glance = TimeSpan.FromSeconds(1);

    private readonly WindowOptions options;
    private readonly RaylibBackend backend;
    private readonly PosixSignalRegistration[] signals;
    private readonly WindowInput input;
    private long frameStart;
    private long redrawn;
    private long glanced;
    private Vector2 place;
    /// <summary>There is no frame before the next one to count its duration from.</summary>
    private bool begins = true;

    public GameWindow(WindowOptions? options = null)
    {
        this.options = options ??= new WindowOptions();
        using var display = new DisplayCheck(options.Refused);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // Without the second flag the library keeps the thread while the window is minimised: nobody would hear of the pause,
        // or be able to end the game.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | (options.Unlimited ? 0 : ConfigFlags.VSyncHint)
            | (display.HasSeveralScreens ? 0 : ConfigFlags.HiddenWindow));
        var (width, height) = options.Size ?? (360, 640);
        Raylib.InitWindow(width, height, options.Title);
        if (!Raylib.IsWindowReady()) throw new InvalidOperationException("The window could not be opened; log.txt in the data folder shows why.");
        if (options.Icon is not null) WindowIcon.Show(options.Icon);
        // Escape is the game's back key.
        Raylib.SetExitKey(KeyboardKey.Null);
        if (options.Size is null) SuitDisplay();
        Show();
        App.RefreshRate = RefreshRate;

        backend = new RaylibBackend();
        backend.Fit(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        input = new WindowInput(backend);
        FrameRenderer.Backend = backend;
        PosixSignal[] ends = [PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP];
        signals = [.. ends.Select(signal => PosixSignalRegistration.Create(signal, End))];
    }

    /// <summary>After each frame that was shown.</summary>
    public event Action? Shown;

    /// <summary>The window has come to a screen with another refresh rate.</summary>
    public event Action? RefreshRateChanged;

    /// <summary>Runs the game until it ends, and returns when every component has heard of it.</summary>
    public void Run()
    {
        while (!App.IsQuitting) Step();
        App.SendQuit();
    }

    /// <summary>One frame, or one look at the events while the game stands still.</summary>
    public void Step()
    {
        Listen();
        if (App.IsQuitting) return;
        // A window that opens behind others shows its first picture all the same.
        if (!HasFocus && backend.Last is not null)
        {
            StandStill();
            return;
        }

        var start = Stopwatch.GetTimestamp();
        // The first frame, also after a rest or the building of a scene, has an ordinary duration: nothing must skip its beginning.
        var seconds = Stopwatch.GetElapsedTime(frameStart, start).TotalSeconds;
        if (begins || seconds > SleepSeconds) seconds = 1.0 / (App.RefreshRate > 0 ? App.RefreshRate : 60);
        frameStart = start;
        var scene = Scenes.Current;
        GameLoop.Frame(seconds);
        input.ShowArrow(!Input.HidesCursor);
        begins = Scenes.Current != scene;
        Raylib.SwapScreenBuffer();
        if (begins)
        {
            // What the player did while the scene was made was meant for the old one, unless his finger still rests.
            Listen();
            Input.DropWaiting();
        }
        Shown?.Invoke();
        FollowScreen();
        Wait();
    }

    /// <summary>One frame that counts as so long, however long it takes. A film needs a picture of few of them.</summary>
    public void Step(double seconds, bool shows)
    {
        Listen();
        if (App.IsQuitting) return;
        FrameRenderer.Backend = shows ? backend : null;
        GameLoop.Frame(seconds);
        FrameRenderer.Backend = backend;
        if (shows) Raylib.SwapScreenBuffer();
    }

    /// <summary>Saves what the window shows, without the bars, as a PNG file.</summary>
    public void TakeScreenshot(string path)
    {
        if (backend.Last is not { } list) throw new InvalidOperationException("There is no picture yet; run a frame first.");
        if (!path.EndsWith(".png", StringComparison.OrdinalIgnoreCase))
            throw new IOException($"The picture cannot be saved as {path}; expected a file name that ends in .png.");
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
        fixed (byte* kind = ".png"u8) png = Raylib.ExportImageToMemory(image, (sbyte*)kind, &length);
        Raylib.UnloadImage(image);
        var bytes = new ReadOnlySpan<byte>(png, length).ToArray();
        Raylib.MemFree(png);
        try
        {
            if (Path.GetDirectoryName(Path.GetFullPath(path)) is { } folder) Directory.CreateDirectory(folder);
            // The library itself would find no folder like "Đức" on Windows.
            File.WriteAllBytes(path, bytes);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new IOException($"The picture cannot be saved as {path}: {error.Message}", error);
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

    private static void End(PosixSignalContext context)
    {
        // The main thread saves first and then ends the process.
        context.Cancel = true;
        App.Quit();
    }

    /// <summary>As high as the display allows, up to the size the pictures are made for.</summary>
    private static void SuitDisplay()
    {
        var monitor = Raylib.GetCurrentMonitor();
        var (width, height) = (Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        if (width <= 0 || height <= 0) (width, height) = (1280, 800);
        var shape = FrameRenderer.ReferenceSize;
        var scale = Math.Min(Raylib.GetWindowScaleDPI().Y, Math.Min(0.95f * width / shape.X, 0.88f * height / shape.Y));
        var (w, h) = ((int)(shape.X * scale), (int)(shape.Y * scale));
        var corner = Raylib.GetMonitorPosition(monitor);
        Raylib.SetWindowSize(w, h);
        Raylib.SetWindowPosition((int)corner.X + (width - w) / 2, (int)corner.Y + (height - h) / 2);
    }

    /// <summary>Black, since the first picture takes a moment.</summary>
    private static void Show()
    {
        Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
        Rlgl.ClearColor(0, 0, 0, 255);
        // Some drivers learn the size only from the first.
        for (var i = 0; i < 2; i++)
        {
            Rlgl.ClearScreenBuffers();
            Raylib.SwapScreenBuffer();
        }
    }

    private void Listen()
    {
        Raylib.PollInputEvents();
        backend.Fit(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (Raylib.WindowShouldClose()) App.Quit();
        var minimized = !options.Unfocused && Raylib.IsWindowMinimized();
        // Minimised: focus goes first and comes back last.
        if (!HasFocus) App.SetFocus(false);
        App.SetPaused(minimized);
        if (HasFocus) App.SetFocus(true);
        // What happens in another window is not for the game.
        if (HasFocus) input.Feed();
        else input.Release();
    }

    private static int RefreshRate => Math.Max(0, Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()));

    private bool HasFocus => options.Unfocused || Raylib.IsWindowFocused();

    private void StandStill()
    {
        begins = true;
        input.ShowArrow(true);
        App.DeliverEvents();
        if (backend.Last is { } list && !Raylib.IsWindowMinimized() && (Raylib.IsWindowResized() || Stopwatch.GetElapsedTime(redrawn) > Redraw))
        {
            redrawn = Stopwatch.GetTimestamp();
            backend.Draw(list);
            Raylib.SwapScreenBuffer();
        }
        Thread.Sleep(Idle);
    }

    private void FollowScreen()
    {
        if (Stopwatch.GetElapsedTime(glanced) < Glance) return;
        glanced = Stopwatch.GetTimestamp();
        var now = Raylib.GetWindowPosition();
        if (now == place) return;
        place = now;
        var rate = RefreshRate;
        if (rate == 0 || rate == App.RefreshRate) return;
        App.RefreshRate = rate;
        RefreshRateChanged?.Invoke();
    }

    /// <summary>Keeps to the frame rate, and keeps listening meanwhile, so that no short click is lost.</summary>
    private void Wait()
    {
        if (options.Unlimited) return;
        var end = frameStart + (long)(Stopwatch.Frequency / App.FrameLimit);
        while (true)
        {
            var left = Stopwatch.GetElapsedTime(Stopwatch.GetTimestamp(), end).TotalSeconds;
            if (left <= 0) return;
            Raylib.WaitTime(Math.Min(left, PollSeconds));
            if (left > PollSeconds) Listen();
        }
    }
}
