namespace Nimbrel.LocalizationSystem;

/// <summary>Tells who listens that the language changed: first those who stay, then those of the running scene, which end with it.</summary>
public sealed class LocalizationEventDispatcher : Component
{
    private static readonly Callbacks Persistent = new();
    private static LocalizationEventDispatcher? instance;

    private readonly Callbacks callbacks = new();

    static LocalizationEventDispatcher() => Statics.OnReset(() =>
    {
        Persistent.Clear();
        instance = null;
    });

    /// <summary>The running scene's dispatcher, made when there is none.</summary>
    public static LocalizationEventDispatcher Instance =>
        instance.IsAlive() ? instance : Scenes.Current.Add(new SceneObject("LocalizationEventDispatcher")).Add<LocalizationEventDispatcher>();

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
        (persistent ? Persistent : OfScene)?.Plain.Remove(callback) ?? false;

    public static bool UnListenOnLanguageChanged(Action<string> callback, bool persistent) =>
        (persistent ? Persistent : OfScene)?.WithId.Remove(callback) ?? false;

    public static void PostOnLanguageChanged(string languageId)
    {
        Persistent.Post(languageId);
        OfScene?.Post(languageId);
    }

    protected override void OnWake()
    {
        if (instance.IsAlive() && instance != this) Object.Destroy();
        else instance = this;
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    private static Callbacks? OfScene => instance.IsAlive() ? instance.callbacks : null;

    private sealed class Callbacks
    {
        public readonly List<Action> Plain = [];
        public readonly List<Action<string>> WithId = [];

        public void Post(string languageId)
        {
            // Callbacks may come and go while the lists are walked.
            foreach (var callback in Plain.ToArray()) Try(callback);
            foreach (var callback in WithId.ToArray()) Try(() => callback(languageId));
        }

        public void Clear()
        {
            Plain.Clear();
            WithId.Clear();
        }

        private static void Try(Action callback)
        {
            try
            {
                callback();
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
        }
    }
}
