namespace Nimbrel.ViewAnimSystem;

/// <summary>Base class of screens, popups, toasts and loading views. Subclasses define the animations.</summary>
public abstract partial class ViewAnim : Component
{
    private WaitToken? openToken, openedToken, closeToken, closedToken;

    // Number of requests to open or close. Callbacks of older requests are ignored.
    private int requestCount;

    public float OpenDuration { get; init; } = 0.5f;

    public float CloseDuration { get; init; } = 0.5f;

    /// <summary>Whether the view's object is deactivated once the view is closed.</summary>
    public bool disableWhenClosed { get; init; } = true;

    /// <summary>True to run delays and animations in real time, even while the game is paused.</summary>
    public bool ignoreTimeScale { get; init; } = true;

    public FirstAction FirstAction { get; init; } = new();

    public ViewEvent ViewEvent { get; } = new();

    public ViewAction ViewActionOnce { get; } = new();

    internal event Action? Destroyed;

    protected ViewStatus Status { get; set; } = ViewStatus.Null;

    public ViewStatus GetViewStatus() => Status;

    public bool IsOpening => Status == ViewStatus.Opening;
    public bool IsOpened => Status == ViewStatus.Opened;
    public bool IsClosing => Status == ViewStatus.Closing;
    public bool IsClosed => Status == ViewStatus.Closed;

    /// <summary>True if the view is open or opening.</summary>
    public bool IsOpen => Status is ViewStatus.Opening or ViewStatus.Opened;

    /// <summary>Returns a token that finishes as soon as the view starts to open.</summary>
    public WaitToken WaitOpen() => Wait(IsOpen, ref openToken);

    public WaitToken WaitOpened() => Wait(IsOpened, ref openedToken);

    public WaitToken WaitClose() => Wait(IsClosing || IsClosed, ref closeToken);

    /// <summary>Returns a token that finishes when the view is closed or destroyed.</summary>
    public WaitToken WaitClosed() => Wait(IsClosed, ref closedToken);

    /// <summary>
    /// Plays the open animation, then calls <paramref name="onFinished"/> once. If a newer request stops the animation, <paramref name="onFinished"/>
    /// is not called.
    /// </summary>
    protected abstract void ExecuteOpen(float duration, Dictionary<object, object?>? parameters, Action onFinished);

    protected abstract void ExecuteOpenInstant(Dictionary<object, object?>? parameters);

    /// <summary>
    /// Plays the close animation, then calls <paramref name="onFinished"/> once. If a newer request stops the animation,
    /// <paramref name="onFinished"/> is not called.
    /// </summary>
    protected abstract void ExecuteClose(float duration, Dictionary<object, object?>? parameters, Action onFinished);

    protected abstract void ExecuteCloseInstant(Dictionary<object, object?>? parameters);

    /// <summary>Returns the object that is activated and deactivated with the view.</summary>
    protected virtual SceneObject GetViewObject() => Object;

    /// <summary>Opens the view. All other open methods call this one.</summary>
    public virtual void OpenWithOption(OpenOption option)
    {
        if (IsDestroyed()) return;
        if (option.delay != 0f)
        {
            var later = option.Clone();
            later.delay = 0f;
            this.RunAfterDelay(option.delay, () => OpenWithOption(later), ignoreTimeScale);
            return;
        }
        if (Status == ViewStatus.Null) ExecuteCloseInstant(option.parameters);
        if (IsOpen)
        {
            BringToFront();
            return;
        }

        // Set the status before activating the object. Otherwise, the view would run its FirstAction when it wakes.
        var ownRequest = Begin(ViewStatus.Opening);
        GetViewObject().Active = true;
        BringToFront();
        if (ownRequest == requestCount && option.fireEvent) Fire(ViewStatus.Opening, new ViewEventData(this, option.parameters));
        if (ownRequest != requestCount) return;

        if (option.duration > 0f && GetViewObject().ActiveInHierarchy)
        {
            ExecuteOpen(option.duration, option.parameters, Finish);
            return;
        }
        ExecuteOpenInstant(option.parameters);
        Finish();

        void Finish()
        {
            if (ownRequest != requestCount) return;
            Status = ViewStatus.Opened;
            if (option.fireEvent) Fire(ViewStatus.Opened, new ViewEventData(this, option.parameters));
        }
    }

    /// <summary>Closes the view. All other close methods call this one.</summary>
    public virtual void CloseWithOption(CloseOption option)
    {
        if (IsDestroyed()) return;
        if (option.delay != 0f)
        {
            var later = option.Clone();
            later.delay = 0f;
            this.RunAfterDelay(option.delay, () => CloseWithOption(later), ignoreTimeScale);
            return;
        }
        if (Status == ViewStatus.Null) ExecuteOpenInstant(option.parameters);
        if (IsClosing || IsClosed) return;

        var ownRequest = Begin(ViewStatus.Closing);
        if (option.fireEvent) Fire(ViewStatus.Closing, new ViewEventData(this, option.parameters));
        if (ownRequest != requestCount) return;

        if (option.duration > 0f && GetViewObject().ActiveInHierarchy)
        {
            ExecuteClose(option.duration, option.parameters, Finish);
            return;
        }
        ExecuteCloseInstant(option.parameters);
        Finish();

        void Finish()
        {
            if (ownRequest != requestCount) return;
            Status = ViewStatus.Closed;
            if (disableWhenClosed) GetViewObject().Active = false;
            if (ownRequest == requestCount && option.fireEvent) Fire(ViewStatus.Closed, new ViewEventData(this, option.parameters));
        }
    }

    protected override void OnWake() => TakeFirstAction(FirstAction.WhenType.OnWake);

    protected override void OnEnabled() => TakeFirstAction(FirstAction.WhenType.OnFirstEnable);

    protected override void OnStart() => TakeFirstAction(FirstAction.WhenType.BeforeFirstFrame);

    protected override void OnDestroyed()
    {
        CloseForGood();
        Destroyed?.Invoke();
    }

    /// <summary>Closes the view permanently, and ends all waits for it.</summary>
    private protected void CloseForGood()
    {
        var wasOpen = IsOpen || IsClosing;
        Begin(ViewStatus.Closed);
        if (wasOpen) EngineActionExtension.TakeAndClear(ref ViewActionOnce.OnClosed)?.TryInvokeUntilError(new ViewEventData(this, null), this);
        var waiting = new[] { openToken, openedToken, closeToken, closedToken };
        openToken = openedToken = closeToken = closedToken = null;
        foreach (var token in waiting) token?.SetResult();
    }

    private void BringToFront() => GetViewObject().Get<Canvas>()?.BringToFront();

    /// <summary>Raises the event for a new status, and completes the token for that status.</summary>
    private protected void Fire(ViewStatus status, ViewEventData data)
    {
        switch (status)
        {
            case ViewStatus.Opening: Fire(ViewEvent.OnOpen, ref ViewActionOnce.OnOpen, ref openToken, data); break;
            case ViewStatus.Opened: Fire(ViewEvent.OnOpened, ref ViewActionOnce.OnOpened, ref openedToken, data); break;
            case ViewStatus.Closing: Fire(ViewEvent.OnClose, ref ViewActionOnce.OnClose, ref closeToken, data); break;
            case ViewStatus.Closed: Fire(ViewEvent.OnClosed, ref ViewActionOnce.OnClosed, ref closedToken, data); break;
        }
    }

    private void Fire(Listeners<ViewEventData> always, ref Action<ViewEventData>? once, ref WaitToken? token, ViewEventData data)
    {
        EngineActionExtension.TryInvokeUntilError(always.Invoke, data, this);
        var (call, waiting) = (EngineActionExtension.TakeAndClear(ref once), EngineActionExtension.TakeAndClear(ref token));
        call?.TryInvokeUntilError(data, this);
        waiting?.SetResult();
    }

    private int Begin(ViewStatus status)
    {
        Status = status;
        return ++requestCount;
    }

    private bool IsDestroyed()
    {
        if (this.IsAlive()) return false;
        Log.Warning($"Cannot open or close the view \"{Name}\" because it is destroyed.");
        return true;
    }

    private WaitToken Wait(bool isThere, ref WaitToken? token) =>
        isThere || !this.IsAlive() ? WaitToken.CreateHasResulted() : token ??= new WaitToken();

    private void TakeFirstAction(FirstAction.WhenType now)
    {
        if (Status != ViewStatus.Null || FirstAction.when != now) return;
        var (delay, fireEvent) = (FirstAction.delay, FirstAction.fireEvent);
        switch (FirstAction.actionType)
        {
            case FirstAction.ActionType.Open: Open(OpenDuration, delay, fireEvent); break;
            case FirstAction.ActionType.OpenInstant: Open(0f, delay, fireEvent); break;
            case FirstAction.ActionType.Close: Close(CloseDuration, delay, fireEvent); break;
            case FirstAction.ActionType.CloseInstant: Close(0f, delay, fireEvent); break;
        }
    }
}
