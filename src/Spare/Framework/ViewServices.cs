/*
 * Provides delayed actions, registration of views by name, and a view that stands in for another.
 * ViewTimer runs its delays as routines on one shared object and checks the owner only when the
 * delay ends. ViewAnimMask passes open and close requests to its target and copies the target's
 * events and status back to itself, so its own animation methods are not part of that path.
 */
using System.Collections;

namespace Nimbrel.ViewAnimSystem.Services;

/// <summary>Runs an action after a delay, unless its owner has been destroyed by then.</summary>
public sealed class ViewTimer : Singleton<ViewTimer>
{
    /// <summary>
    /// Creates the timer on first use if none exists, and puts it in the persistent scene.
    /// </summary>
    public static ViewTimer Instance => InstanceOrNull ?? Scenes.Persistent.Add(new SceneObject("View Timer")).Add<ViewTimer>();

    /// <summary>
    /// The routine belongs to the timer, not to the owner. Keep the returned handle to cancel the
    /// action early with StopCroutine.
    /// </summary>
    public static Routine ExecuteAfter(SceneObject owner, float delay, bool realTime, Action action) =>
        Instance.StartRoutine(Execute(owner, delay, realTime, action));

    public static void StopCroutine(Routine? handle) => handle?.Stop();

    protected override string DuplicateMessage => "Chỉ nên có 1 view timer -> xóa";

    private static IEnumerator Execute(SceneObject owner, float delay, bool realTime, Action action)
    {
        // A zero or negative delay skips the wait altogether instead of yielding for a frame.
        if (delay > 0f) yield return realTime ? new WaitRealSeconds(delay) : new WaitSeconds(delay);
        if (owner.IsAlive()) action();
    }
}

/// <summary>Registers a view in the scene, so that it can be opened by name.</summary>
public sealed class AddToViewResourceRuntime : Component
{
    public required string m_viewName { get; init; }

    /// <summary>The view to register. By default the one on the same object.</summary>
    public ViewAnim m_viewAnim { get => field ??= Object.Require<ViewAnim>(); init; }

    protected override void OnWake() => ViewResources.Instance.AddViewRuntime(m_viewName, m_viewAnim);
}

/// <summary>Proxy for another view: forwards requests to that view and re-raises its events.</summary>
public sealed class ViewAnimMask : ViewAnim
{
    private bool initted;

    public required ViewAnim m_viewAnimToMask { get; init; }

    public override void OpenWithOption(OpenOption option)
    {
        // Must come before the forwarded call, or events that the target raises while it handles
        // the request would be missed.
        SubscribeToView();
        m_viewAnimToMask.OpenWithOption(option);
    }

    public override void CloseWithOption(CloseOption option)
    {
        SubscribeToView();
        m_viewAnimToMask.CloseWithOption(option);
    }

    protected override SceneObject GetViewObject() => m_viewAnimToMask.Object;

    protected override void ExecuteOpen(float duration, Dictionary<object, object?>? parameters, Action onFinished) => throw CreateProxyException();

    protected override void ExecuteOpenInstant(Dictionary<object, object?>? parameters) => throw CreateProxyException();

    protected override void ExecuteClose(float duration, Dictionary<object, object?>? parameters, Action onFinished) => throw CreateProxyException();

    protected override void ExecuteCloseInstant(Dictionary<object, object?>? parameters) => throw CreateProxyException();

    /// <summary>
    /// The overrides of OpenWithOption and CloseWithOption never call the base class, so reaching
    /// an Execute method means that something tried to animate the proxy itself.
    /// </summary>
    private NotImplementedException CreateProxyException() =>
        new($"\"{Name}\" is only a proxy for the view \"{m_viewAnimToMask.Name}\", which animates itself.");

    private void SubscribeToView()
    {
        // Runs on every request, but the flag lets only the first one add listeners; otherwise
        // each event would be forwarded several times.
        if (initted) return;
        initted = true;
        m_viewAnimToMask.Destroyed += CloseForGood;
        var viewEvent = m_viewAnimToMask.ViewEvent;
        viewEvent.OnOpen.AddListener(data => ForwardEvent(ViewStatus.Opening, data));
        viewEvent.OnOpened.AddListener(data => ForwardEvent(ViewStatus.Opened, data));
        viewEvent.OnClose.AddListener(data => ForwardEvent(ViewStatus.Closing, data));
        viewEvent.OnClosed.AddListener(data => ForwardEvent(ViewStatus.Closed, data));
    }

    private void ForwardEvent(ViewStatus status, ViewEventData data)
    {
        // The listeners are not removed from the target, so they can still be called after this
        // proxy has been destroyed.
        if (!this.IsAlive()) return;
        // Set before the event fires, so listeners that check the proxy's status see the one that
        // matches the event.
        Status = status;
        Fire(status, ViewEventData.CloneEventData(data, m_viewAnimToMask));
    }
}
