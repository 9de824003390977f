namespace Nimbrel.Engine;

/// <summary>The application around the game: its folder, its display, and whether anybody looks at it.</summary>
public static class App
{
    private static readonly Queue<(Event Kind, bool Value)> Events = new();
    private static bool hooksRan;

    private enum Event { Focus, Pause, Quit }

    /// <summary>Run once, in this order, after the first scene's objects woke and before any of them started.</summary>
    public static List<Action> LoadHooks { get; } = [];

    /// <summary>Where the game keeps what must outlive it.</summary>
    public static string DataFolder { get; set; } = Path.Combine(Path.GetTempPath(), "vantoria");

    /// <summary>Of the installed program, as players know it.</summary>
    public static string Version { get; } = (System.Reflection.Assembly.GetEntryAssembly()?.GetName().Version ?? new Version(1, 0, 0)).ToString(3);

    public static bool IsFocused { get; private set; } = true;
    public static bool IsPaused { get; private set; }

    /// <summary>Pictures a second that the display shows; 0 until it is known.</summary>
    public static int RefreshRate { get; set; }

    /// <summary>Pictures a second that the game aims for; 0 leaves it to the display.</summary>
    public static int TargetFrameRate { get; set; }

    /// <summary>Pictures a second that the window never passes.</summary>
    public static double FrameLimit
    {
        get
        {
            var display = RefreshRate > 0 ? RefreshRate : 60;
            // To show a few less than the display would leave one out now and then, which looks like stutter.
            const int Trifle = 3;
            // The display sets the pace itself; the limit then only catches drivers that don't wait for it.
            return TargetFrameRate > 0 && TargetFrameRate < display - Trifle ? TargetFrameRate : display * 1.05;
        }
    }

    /// <summary>Somebody asked the program to end.</summary>
    public static bool IsQuitting { get; private set; }

    public static void Quit() => IsQuitting = true;

    /// <summary>Tells the game about a change of focus at the next frame, or at once when no frame will come.</summary>
    public static void SetFocus(bool focused) => Events.Enqueue((Event.Focus, focused));

    public static void SetPaused(bool paused) => Events.Enqueue((Event.Pause, paused));

    /// <summary>The last word to every component. Returns when all have heard it.</summary>
    public static void SendQuit()
    {
        SetPaused(true);
        Events.Enqueue((Event.Quit, true));
        DeliverEvents();
    }

    /// <summary>Delivers the waiting events now; the window calls it when it stops running frames.</summary>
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
            if (component.Running && (component.Has & Callbacks.Application) != 0) SafeCall.Run(component, c => call(c, value));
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
