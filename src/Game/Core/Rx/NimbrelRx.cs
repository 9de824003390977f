/// <summary>
/// The way onto the main thread: work from other threads, delayed work, one event a frame, pause and quit.
/// There is one, and it lives as long as the game.
/// </summary>
public sealed partial class NimbrelRx : Component
{
    // Held only to read and change the lists below, never while anything of the game's runs.
    private static readonly Lock objectLock = new();
    private static readonly List<DelayAction> listDelayActionExecuteInMainThread = [];
    private static readonly Dictionary<Disposable, EngineObject> dictDisposableWhenObjectDestroyed = new(ReferenceEqualityComparer.Instance);
    private static List<Action?> listActionExecuteInMainThread = [];
    private static List<Action?> taken = [];

    private static volatile Thread? mainThread;
    private static double appTime;
    private static double unscaledAppTime;
    private static bool applicationPauseStatus;
    private static bool skipUpdateAppTimeOnce;

    static NimbrelRx() => Statics.OnReset(Reset);

    public static NimbrelRx? Instance { get; private set; }

    /// <summary>False on every thread until the dispatcher exists.</summary>
    public static bool IsMainThread => Thread.CurrentThread == mainThread;

    /// <summary>The scaled game clock at the last frame step.</summary>
    public static float time { get; set; }

    /// <summary>The real clock at the last frame step.</summary>
    public static float unscaledTime { get; set; }

    /// <summary>Scaled seconds that the game was in the foreground.</summary>
    public static float AppTime
    {
        get => (float)appTime;
        set => appTime = value;
    }

    /// <summary>Real seconds that the game was in the foreground.</summary>
    public static float UnscaledAppTime
    {
        get => (float)unscaledAppTime;
        set => unscaledAppTime = value;
    }

    /// <summary>Once a frame, after all queued and delayed work.</summary>
    public static readonly Subject onUpdate = new();

    /// <summary>True when the game goes to the background, false when it comes back.</summary>
    public static readonly Subject<bool> onApplicationPause = new();

    public static readonly Subject onApplicationQuit = new();

    /// <summary>Counts how often the game's static state was put back. Whoever subscribed to a subject before the last time is forgotten.</summary>
    internal static int RunNumber { get; private set; }

    /// <summary>Creates the dispatcher; a load hook calls it once the first scene's objects woke.</summary>
    public static void AutoInitialize()
    {
        var home = Scenes.Current.Add(new SceneObject("NimbrelRx"));
        Instance = home.Add<NimbrelRx>();
        home.KeepAcrossScenes();
        Log.Info("Auto Initialize NimbrelRx");
    }

    /// <summary>Runs the action at once on the main thread, from another thread in the next frame. What it throws is logged.</summary>
    public static void RunAction(Action? action)
    {
        if (IsMainThread)
        {
            Execute(action);
            return;
        }
        lock (objectLock) listActionExecuteInMainThread.Add(action);
    }

    /// <summary>Runs the action on the main thread after so many seconds, counted from the next frame step.</summary>
    public static void RunActionDelay(Action? action, float delayTime, bool useUnscaledTime)
    {
        if (delayTime <= 0f && IsMainThread)
        {
            Execute(action);
            return;
        }
        lock (objectLock) listDelayActionExecuteInMainThread.Add(new DelayAction(action, delayTime, useUnscaledTime));
    }

    public static void RunActionDelayScaledTime(Action? action, float delayTime) => RunActionDelay(action, delayTime, useUnscaledTime: false);

    public static void RunActionDelayUnscaledTime(Action? action, float delayTime) => RunActionDelay(action, delayTime, useUnscaledTime: true);

    /// <summary>Disposes at the first scene load after the object is gone. Each disposable can be registered once.</summary>
    public static void DisposeWhenObjectDestroyed(Disposable disposable, EngineObject engineObject)
    {
        lock (objectLock)
        {
            if (!dictDisposableWhenObjectDestroyed.TryAdd(disposable, engineObject))
                throw new ArgumentException($"This {disposable.GetType().Name} is already bound to the life of an object.", nameof(disposable));
        }
    }

    public static void CancelDisposeWhenObjectDestroyed(Disposable disposable)
    {
        lock (objectLock) dictDisposableWhenObjectDestroyed.Remove(disposable);
    }

    protected override void OnWake()
    {
        mainThread = Thread.CurrentThread;
        UpdateTime();
        Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnStart() => UpdateTime();

    protected override void OnUpdate()
    {
        UpdateTime();
        UpdateAppTime();
        ExecuteListActionExecuteInMainThread();
        ExecuteListDelayActionExecuteInMainThread();
        onUpdate.Emit();
    }

    protected override void OnApplicationPause(bool paused)
    {
        applicationPauseStatus = paused;
        // The first frame after the return spans the time away.
        if (!paused) skipUpdateAppTimeOnce = true;
        onApplicationPause.Emit(paused);
    }

    protected override void OnApplicationQuit() => onApplicationQuit.Emit();

    protected override void OnDestroyed() => Scenes.Loaded -= OnSceneLoaded;

    private static void UpdateTime()
    {
        time = Time.Now;
        unscaledTime = Time.UnscaledNow;
    }

    private static void UpdateAppTime()
    {
        if (applicationPauseStatus) return;
        if (skipUpdateAppTimeOnce)
        {
            skipUpdateAppTimeOnce = false;
            return;
        }
        appTime += Time.Delta;
        unscaledAppTime += Time.UnscaledDelta;
    }

    private static void ExecuteListActionExecuteInMainThread()
    {
        lock (objectLock)
        {
            if (listActionExecuteInMainThread.Count == 0) return;
            (taken, listActionExecuteInMainThread) = (listActionExecuteInMainThread, taken);
        }
        foreach (var action in taken) Execute(action);
        taken.Clear();
    }

    private static void ExecuteListDelayActionExecuteInMainThread()
    {
        // Only this walk removes entries, so its position stays right while an action runs without the lock.
        for (var i = 0; ;)
        {
            DelayAction entry;
            lock (objectLock)
            {
                if (i >= listDelayActionExecuteInMainThread.Count) return;
                entry = listDelayActionExecuteInMainThread[i];
                if (!entry.Initialized)
                {
                    entry.Initialize();
                    i++;
                    continue;
                }
                if (!entry.IsTimeToExecute)
                {
                    i++;
                    continue;
                }
                listDelayActionExecuteInMainThread.RemoveAt(i);
            }
            Execute(entry.Action);
        }
    }

    private static void Execute(Action? action)
    {
        if (action is not null) SafeCall.Run(action);
    }

    private static void OnSceneLoaded(Scene scene) => CheckAndDisposeIfObjectDestroyed();

    private static void CheckAndDisposeIfObjectDestroyed()
    {
        List<Disposable> gone = [];
        lock (objectLock)
        {
            foreach (var (disposable, engineObject) in dictDisposableWhenObjectDestroyed)
                if (!engineObject.IsAlive()) gone.Add(disposable);
        }
        // When one throws, all stay registered and are looked at again after the next scene load.
        foreach (var disposable in gone) disposable.Dispose();
        lock (objectLock)
        {
            foreach (var disposable in gone) dictDisposableWhenObjectDestroyed.Remove(disposable);
        }
    }

    private static void Reset()
    {
        lock (objectLock)
        {
            listActionExecuteInMainThread.Clear();
            listDelayActionExecuteInMainThread.Clear();
            dictDisposableWhenObjectDestroyed.Clear();
        }
        taken.Clear();
        mainThread = null;
        Instance = null;
        time = unscaledTime = 0f;
        appTime = unscaledAppTime = 0;
        applicationPauseStatus = skipUpdateAppTimeOnce = false;
        RunNumber++;
    }
}
