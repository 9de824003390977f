namespace Nimbrel.Engine;

/// <summary>State of the application: data folder, display, focus, pause and exit.</summary>
public static class App
{
    private static readonly Queue<(Event Kind, bool Value)> Events = new();
    private static bool hooksRan;

    private enum Event { Focus, Pause, Quit }

    /// <summary>Callbacks that run once, in list order, between OnWake and OnStart of the first scene's objects.</summary>
    public static List<Action> LoadHooks { get; } = [];

    /// <summary>Folder for the save and the log. Set this at startup, because the default is a temporary folder.</summary>
    public static string DataFolder { get; set; } = Path.Combine(Path.GetTempPath(), "vantoria");

    /// <summary>Version of the installed program, as shown to players.</summary>
    public static string Version { get; } = (System.Reflection.Assembly.GetEntryAssembly()?.GetName().Version ?? new Version(1, 0, 0)).ToString(3);

    public static bool IsFocused { get; private set; } = true;
    public static bool IsPaused { get; private set; }

    /// <summary>Refresh rate of the display in frames per second. 0 until known.</summary>
    public static int RefreshRate { get; set; }

    /// <summary>Frames per second that the game aims for. 0 for the display's refresh rate.</summary>
    public static int TargetFrameRate { get; set; }

    /// <summary>Maximum number of frames per second.</summary>
    public static double FrameLimit
    {
        get
        {
            var display = RefreshRate > 0 ? RefreshRate : 60;
            // A limit slightly below the refresh rate would cause stutter.
            const int Tolerance = 3;
            // Without a lower target, vsync sets the pace. The limit just above the refresh rate only matters if the driver ignores vsync.
            return TargetFrameRate > 0 && TargetFrameRate < display - Tolerance ? TargetFrameRate : display * 1.05;
        }
    }

    /// <summary>True once the program has been asked to exit.</summary>
    public static bool IsQuitting { get; private set; }

    public static void Quit() => IsQuitting = true;

    /// <summary>Queues a focus change. The game is notified in the next frame, or by <see cref="DeliverEvents"/>.</summary>
    public static void SetFocus(bool focused) => Events.Enqueue((Event.Focus, focused));

    public static void SetPaused(bool paused) => Events.Enqueue((Event.Pause, paused));

    /// <summary>Pauses the game, then notifies all components that it is about to exit.</summary>
    public static void SendQuit()
    {
        SetPaused(true);
        Events.Enqueue((Event.Quit, true));
        DeliverEvents();
    }

    /// <summary>Delivers all queued events now. Needed while the game has no focus and runs no frames.</summary>
    public static void DeliverEvents()
    {
        while (Events.TryDequeue(out var next)) Deliver(next.Kind, next.Value);
    }

    private static void Deliver(Event kind, bool value)
    {
        switch (kind)
        {
            case Event.Focus when value != IsFocused:
                IsFocused = value;
                InvokeCallbacks(static (c, focused) => c.OnApplicationFocus(focused), value);
                break;
            case Event.Pause when value != IsPaused:
                IsPaused = value;
                InvokeCallbacks(static (c, paused) => c.OnApplicationPause(paused), value);
                break;
            case Event.Quit:
                InvokeCallbacks(static (c, _) => c.OnApplicationQuit(), value);
                break;
        }
    }

    private static void InvokeCallbacks(Action<Component, bool> call, bool value)
    {
        var all = new List<Component>();
        foreach (var scene in new[] { Scenes.Persistent, Scenes.Current })
            foreach (var root in scene.RootList)
                root.GetAllInChildren(all);
        foreach (var component in all)
            if (component.Running && (component.ImplementedCallbacks & Callbacks.Application) != 0) SafeCall.Run(component, c => call(c, value));
    }

    internal static void RunLoadHooks()
    {
        if (hooksRan) return;
        hooksRan = true;
        foreach (var hook in LoadHooks) SafeCall.Run(hook);
    }

    internal static void Reset()
    {
        Events.Clear();
        LoadHooks.Clear();
        hooksRan = false;
        IsFocused = true;
        IsPaused = IsQuitting = false;
        RefreshRate = TargetFrameRate = 0;
    }
}
