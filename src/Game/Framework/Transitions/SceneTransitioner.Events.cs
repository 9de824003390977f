public sealed partial class SceneTransitioner
{
    /// <summary>Events of the scene changes that one particular loading screen shows.</summary>
    public sealed class SceneTransitionerEvent
    {
        public Listeners<string> onLoadStart { get; } = new();
        public Listeners<float> onProgressChanged { get; } = new();
        public Listeners<string> onLoadDone { get; } = new();
        public Listeners<string> onTransitionEnd { get; } = new();
    }

    /// <summary>Callbacks of one loading view. Each is removed after its first call.</summary>
    public sealed class SceneTransitionerEventOnce
    {
        public Action<string>? onLoadStart;
        public Action<float>? onProgressChanged;
        public Action<string>? onLoadDone;
        public Action<string>? onTransitionEnd;
    }

    /// <summary>Callbacks for the steps of every scene change, whichever loading screen shows it.</summary>
    public static class EventStatic
    {
        public static Action<string>? onLoadStart;
        public static Action<float>? onProgressChanged;
        public static Action<string>? onLoadDone;
        public static Action<string>? onTransitionEnd;
    }

    /// <summary>Callbacks for the next scene change, whichever loading screen shows it. Each callback is removed after its first call.</summary>
    public static class EventStaticOnce
    {
        public static Action<string>? onLoadStart;
        public static Action<float>? onProgressChanged;
        public static Action<string>? onLoadDone;
        public static Action<string>? onTransitionEnd;
    }

    static SceneTransitioner() => Statics.OnReset(() =>
    {
        EventStatic.onLoadStart = EventStatic.onLoadDone = EventStatic.onTransitionEnd = null;
        EventStaticOnce.onLoadStart = EventStaticOnce.onLoadDone = EventStaticOnce.onTransitionEnd = null;
        EventStatic.onProgressChanged = EventStaticOnce.onProgressChanged = null;
    });

    public SceneTransitionerEvent Event { get; } = new();

    public SceneTransitionerEventOnce EventOnce { get; } = new();

    private void OnLoadStart(string scene) =>
        Raise(Event.onLoadStart, ref EventOnce.onLoadStart, EventStatic.onLoadStart, ref EventStaticOnce.onLoadStart, scene);

    private void OnProgressChanged(float progress) =>
        Raise(Event.onProgressChanged, ref EventOnce.onProgressChanged, EventStatic.onProgressChanged, ref EventStaticOnce.onProgressChanged,
            progress);

    private void OnLoadDone(string scene) =>
        Raise(Event.onLoadDone, ref EventOnce.onLoadDone, EventStatic.onLoadDone, ref EventStaticOnce.onLoadDone, scene);

    private void OnTransitionEnd(string scene) =>
        Raise(Event.onTransitionEnd, ref EventOnce.onTransitionEnd, EventStatic.onTransitionEnd, ref EventStaticOnce.onTransitionEnd, scene);

    private void Raise<T>(Listeners<T> own, ref Action<T>? once, Action<T>? all, ref Action<T>? allOnce, T value)
    {
        EngineActionExtension.TryInvokeUntilError(own.Invoke, value, this);
        EngineActionExtension.TakeAndClear(ref once)?.TryInvoke(value, this);
        all?.TryInvoke(value, this);
        EngineActionExtension.TakeAndClear(ref allOnce)?.TryInvoke(value, this);
    }
}
