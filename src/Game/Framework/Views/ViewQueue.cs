namespace Nimbrel.ViewAnimSystem;

/// <summary>Keeps track of the open popups in each group.</summary>
public static class ViewQueue
{
    private static readonly Dictionary<string, HashSet<ViewAnim>> dictQueue = [];

    static ViewQueue() => Statics.OnReset(dictQueue.Clear);

    public static bool Register(string queueGroup, ViewAnim viewAnim)
    {
        if (!dictQueue.TryGetValue(queueGroup, out var views)) dictQueue[queueGroup] = views = [];
        if (views.Add(viewAnim)) return true;
        Log.Error("Ủa sao đã có register rồi");
        return false;
    }

    public static void UnRegister(string queueGroup, ViewAnim viewAnim)
    {
        if (dictQueue.TryGetValue(queueGroup, out var views) && views.Remove(viewAnim)) return;
        Log.Error("Có phải view trong queue đâu mà UnRegister", viewAnim);
    }

    public static int CountQueue(string queueGroup)
    {
        if (!dictQueue.TryGetValue(queueGroup, out var views)) return 0;
        views.RemoveWhere(static view => !view.IsAlive());
        return views.Count;
    }

    public static bool IsQueueEmpty(string queueGroup) => CountQueue(queueGroup) == 0;

    internal static bool Contains(string queueGroup, ViewAnim viewAnim) =>
        dictQueue.TryGetValue(queueGroup, out var views) && views.Contains(viewAnim);

    internal static void Forget(ViewAnim viewAnim)
    {
        foreach (var views in dictQueue.Values) views.Remove(viewAnim);
    }
}

/// <summary>Registers a popup in <see cref="ViewQueue"/> while it is open. Does not notice popups that open without raising view events.</summary>
public sealed class RegisterViewQueue : Component
{
    public string queueGroup { get; init; } = "default";

    public ViewAnim viewAnim => field ??= Object.Require<ViewAnim>();

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.AddListener(_ => Register());
        viewAnim.ViewEvent.OnClosed.AddListener(_ => UnRegister());
        if (viewAnim.GetViewStatus() is not (ViewStatus.Null or ViewStatus.Closed)) Register();
    }

    protected override void OnDestroyed() => UnRegister();

    // A popup that reopens while it is closing is still in the queue, and must not be added twice.
    private void Register()
    {
        if (!ViewQueue.Contains(queueGroup, viewAnim)) ViewQueue.Register(queueGroup, viewAnim);
    }

    private void UnRegister()
    {
        if (ViewQueue.Contains(queueGroup, viewAnim)) ViewQueue.UnRegister(queueGroup, viewAnim);
    }
}
