/// <summary>Runs actions on the main thread, and emits the game's frame, pause and quit events.</summary>
public sealed partial class NimbrelRx : Component
{
    // Held only while the lists below are read or changed, never while an action runs.
    private static readonly Lock objectLock = new();
    private static readonly List<DelayAction> listDelayActionExecuteInMainThread = [];
    private static readonly Dictionary<Disposable, EngineObject> dictDisposableWhenObjectDestroyed = new(ReferenceEqualityComparer.Instance);
    private static List<Action?> listActionExecuteInMainThread = [];
    private static List<Action?> runningActions = [];

    private static volatile Thread? mainThread;
    private static double appTime;
    private static double unscaledAppTime;
    private static bool applicationPauseStatus;
    private static bool skipUpdateAppTimeOnce;

    static NimbrelRx() => Statics.OnReset(Reset);

    public static NimbrelRx? Instance { get; private set; }

    /// <summary>True on the main thread. Until <see cref="Instance"/> exists, false on every thread.</summary>
    public static bool IsMainThread => Thread.CurrentThread == mainThread;

    /// <summary>Scaled game time in seconds at the last update.</summary>
    public static float time { get; set; }

    /// <summary>Unscaled time in seconds at the last update.</summary>
    public static float unscaledTime { get; set; }

    /// <summary>Scaled game time, in seconds, that has passed while the game was in the foreground.</summary>
    public static float AppTime
    {
        get => (float)appTime;
        set => appTime = value;
    }

    /// <summary>Unscaled time, in seconds, that has passed while the game was in the foreground.</summary>
    public static float UnscaledAppTime
    {
        get => (float)unscaledAppTime;
        set => unscaledAppTime = value;
    }

    /// <summary>Raised once per frame, after all queued and delayed work.</summary>
    public static readonly Subject onUpdate = new();

    /// <summary>Emits true when the game goes to the background and false when it returns.</summary>
    public static readonly Subject<bool> onApplicationPause = new();

    public static readonly Subject onApplicationQuit = new();

    /// <summary>Number of resets of the static state. Subjects use it to drop subscriptions from before a reset.</summary>
    internal static int ResetCount { get; private set; }

    /// <summary>Creates the <see cref="Instance"/> when the game starts.</summary>
    public static void AutoInitialize()
    {
        var dispatcherObject = Scenes.Current.Add(new SceneObject("NimbrelRx"));
        Instance = dispatcherObject.Add<NimbrelRx>();
        dispatcherObject.KeepAcrossScenes();
        Log.Info("Auto Initialize NimbrelRx");
    }

    /// <summary>Runs the action on the main thread: now if called there, otherwise in the next frame.</summary>
    public static void RunAction(Action? action)
    {
        if (IsMainThread)
        {
            Execute(action);
            return;
        }
        lock (objectLock) listActionExecuteInMainThread.Add(action);
    }

    /// <summary>Runs the action on the main thread after a delay in seconds.</summary>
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

    /// <summary>Disposes the subscription at the first scene load after the object was destroyed.</summary>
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
        // The first frame after a pause includes the time in the background, so app time skips it.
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
            (runningActions, listActionExecuteInMainThread) = (listActionExecuteInMainThread, runningActions);
        }
        foreach (var action in runningActions) Execute(action);
        runningActions.Clear();
    }

    private static void ExecuteListDelayActionExecuteInMainThread()
    {
        // Only this loop removes entries, so the index stays valid while an action runs without the lock.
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
        List<Disposable> expired = [];
        lock (objectLock)
        {
            foreach (var (disposable, engineObject) in dictDisposableWhenObjectDestroyed)
                if (!engineObject.IsAlive()) expired.Add(disposable);
        }
        // If a Dispose throws, all entries are kept on purpose, so that the next scene load tries again.
        foreach (var disposable in expired) disposable.Dispose();
        lock (objectLock)
        {
            foreach (var disposable in expired) dictDisposableWhenObjectDestroyed.Remove(disposable);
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
        runningActions.Clear();
        mainThread = null;
        Instance = null;
        time = unscaledTime = 0f;
        appTime = unscaledAppTime = 0;
        applicationPauseStatus = skipUpdateAppTimeOnce = false;
        ResetCount++;
    }
}
