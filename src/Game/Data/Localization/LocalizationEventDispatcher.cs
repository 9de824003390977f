namespace Nimbrel.LocalizationSystem;

/// <summary>Tells who listens that the language changed: first those who stay, then those of the running scene, which end with it.</summary>
public sealed class LocalizationEventDispatcher : Singleton<LocalizationEventDispatcher>
{
    private static readonly Callbacks Persistent = new();

    private readonly Callbacks callbacks = new();

    static LocalizationEventDispatcher() => Statics.OnReset(Persistent.Clear);

    /// <summary>The running scene's dispatcher, made when there is none.</summary>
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
        (persistent ? Persistent : OfScene)?.Plain.Remove(callback) ?? false;

    public static bool UnListenOnLanguageChanged(Action<string> callback, bool persistent) =>
        (persistent ? Persistent : OfScene)?.WithId.Remove(callback) ?? false;

    public static void PostOnLanguageChanged(string languageId)
    {
        Persistent.Post(languageId);
        OfScene?.Post(languageId);
    }

    protected override bool IsPersistent => false;

    private static Callbacks? OfScene => InstanceOrNull?.callbacks;

    private sealed class Callbacks
    {
        public readonly List<Action> Plain = [];
        public readonly List<Action<string>> WithId = [];

        public void Post(string languageId)
        {
            // Callbacks may come and go while the lists are walked.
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
