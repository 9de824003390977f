namespace Nimbrel.LocalizationSystem;

/// <summary>Calls the callbacks for language changes. Only persistent callbacks outlive their scene.</summary>
public sealed class LocalizationEventDispatcher : Singleton<LocalizationEventDispatcher>
{
    private static readonly Callbacks Persistent = new();

    private readonly Callbacks callbacks = new();

    static LocalizationEventDispatcher() => Statics.OnReset(Persistent.Clear);

    /// <summary>The dispatcher of the current scene. Created on first use.</summary>
    public static LocalizationEventDispatcher Instance =>
        InstanceOrNull ?? Scenes.Current.Add(new SceneObject("LocalizationEventDispatcher")).Add<LocalizationEventDispatcher>();

    public static Action ListenOnLanguageChanged(Action callback, bool persistent)
    {
        (persistent ? Persistent : Instance.callbacks).Plain.Add(callback);
        return callback;
    }

    public static Action<string> ListenOnLanguageChanged(Action<string> callback, bool persistent)
    {
        (persistent ? Persistent : Instance.callbacks).WithId.Add(callback);
        return callback;
    }

    public static bool UnListenOnLanguageChanged(Action callback, bool persistent) =>
        (persistent ? Persistent : SceneCallbacks)?.Plain.Remove(callback) ?? false;

    public static bool UnListenOnLanguageChanged(Action<string> callback, bool persistent) =>
        (persistent ? Persistent : SceneCallbacks)?.WithId.Remove(callback) ?? false;

    public static void PostOnLanguageChanged(string languageId)
    {
        Persistent.Post(languageId);
        SceneCallbacks?.Post(languageId);
    }

    protected override bool IsPersistent => false;

    private static Callbacks? SceneCallbacks => InstanceOrNull?.callbacks;

    private sealed class Callbacks
    {
        public readonly List<Action> Plain = [];
        public readonly List<Action<string>> WithId = [];

        public void Post(string languageId)
        {
            // Iterates over copies, because a callback may add or remove callbacks.
            foreach (var callback in Plain.ToArray()) SafeCall.Run(callback);
            foreach (var callback in WithId.ToArray()) SafeCall.Run(callback, languageId);
        }

        public void Clear()
        {
            Plain.Clear();
            WithId.Clear();
        }
    }
}
