namespace Nimbrel.ViewAnimSystem;

/// <summary>
/// A screen, popup, toast or loading view: it opens and closes, and tells of it. How that looks is up to the kinds of view.
/// The newest request wins, at any moment.
/// </summary>
public abstract partial class ViewAnim : Component
{
    private WaitToken? openToken, openedToken, closeToken, closedToken;

    // Counts the accepted requests: what an older one still had to do is forgotten.
    private int request;
    private bool hiddenByHand;

    public float OpenDuration { get; init; } = 0.5f;

    public float CloseDuration { get; init; } = 0.5f;

    /// <summary>Takes the view's object out of sight and work once it is closed.</summary>
    public bool disableWhenClosed { get; init; } = true;

    /// <summary>Delays and animations run on real time, so that views also move while the game stands still.</summary>
    public bool ignoreTimeScale { get; init; } = true;

    public FirstAction FirstAction { get; init; } = new();

    public ViewEvent ViewEvent { get; } = new();

    public ViewAction ViewActionOnce { get; } = new();

    /// <summary>The view was destroyed.</summary>
    internal event Action? Destroyed;

    protected ViewStatus Status { get; set; } = ViewStatus.Null;

    public ViewStatus GetViewStatus() => Status;

    public bool IsOpening => Status == ViewStatus.Opening;
    public bool IsOpened => Status == ViewStatus.Opened;
    public bool IsClosing => Status == ViewStatus.Closing;
    public bool IsClosed => Status == ViewStatus.Closed;

    /// <summary>Open, or on its way there.</summary>
    public bool IsOpen => Status is ViewStatus.Opening or ViewStatus.Opened;

    /// <summary>Ends when the view begins to open; at once when it is open.</summary>
    public WaitToken WaitOpen() => Wait(IsOpen, ref openToken);

    public WaitToken WaitOpened() => Wait(IsOpened, ref openedToken);

    public WaitToken WaitClose() => Wait(IsClosing || IsClosed, ref closeToken);

    /// <summary>Ends when the view has closed, or is gone.</summary>
    public WaitToken WaitClosed() => Wait(IsClosed, ref closedToken);

    /// <summary>Animates the view open and calls back once at the end; a newer step stops the animation, and then it never does.</summary>
    protected abstract void ExecuteOpen(float duration, Dictionary<object, object?>? parameters, Action onFinished);

    protected abstract void ExecuteOpenInstant(Dictionary<object, object?>? parameters);

    /// <inheritdoc cref="ExecuteOpen"/>
    protected abstract void ExecuteClose(float duration, Dictionary<object, object?>? parameters, Action onFinished);

    protected abstract void ExecuteCloseInstant(Dictionary<object, object?>? parameters);

    /// <summary>What is shown and hidden.</summary>
    protected virtual SceneObject GetViewObject() => Object;

    /// <summary>Every way to open the view ends here. One that is open already only comes before those that were opened after it.</summary>
    public virtual void OpenWithOption(OpenOption option)
    {
        if (IsGone()) return;
        if (option.delay != 0f)
        {
            var later = option.Clone();
            later.delay = 0f;
            this.RunLater(option.delay, () => OpenWithOption(later), ignoreTimeScale);
            return;
        }
        if (Status == ViewStatus.Null) ExecuteCloseInstant(option.parameters);
        if (IsOpen)
        {
            Raise();
            return;
        }

        // The status comes first: waking up must not start the view's first action.
        var mine = Begin(ViewStatus.Opening);
        GetViewObject().Active = true;
        Raise();
        if (mine == request && option.fireEvent) Fire(ViewStatus.Opening, new ViewEventData(this, option.parameters));
        if (mine != request) return;

        if (option.duration > 0f && GetViewObject().ActiveInHierarchy)
        {
            ExecuteOpen(option.duration, option.parameters, Finish);
            return;
        }
        ExecuteOpenInstant(option.parameters);
        Finish();

        void Finish()
        {
            if (mine != request) return;
            Status = ViewStatus.Opened;
            if (option.fireEvent) Fire(ViewStatus.Opened, new ViewEventData(this, option.parameters));
        }
    }

    /// <summary>Every way to close the view ends here. Does nothing when it is closed already.</summary>
    public virtual void CloseWithOption(CloseOption option)
    {
        if (IsGone()) return;
        if (option.delay != 0f)
        {
            var later = option.Clone();
            later.delay = 0f;
            this.RunLater(option.delay, () => CloseWithOption(later), ignoreTimeScale);
            return;
        }
        if (Status == ViewStatus.Null) ExecuteOpenInstant(option.parameters);
        if (IsClosing || IsClosed) return;

        var mine = Begin(ViewStatus.Closing);
        if (option.fireEvent) Fire(ViewStatus.Closing, new ViewEventData(this, option.parameters));
        if (mine != request) return;

        if (option.duration > 0f && GetViewObject().ActiveInHierarchy)
        {
            ExecuteClose(option.duration, option.parameters, Finish);
            return;
        }
        ExecuteCloseInstant(option.parameters);
        Finish();

        void Finish()
        {
            if (mine != request) return;
            Status = ViewStatus.Closed;
            if (disableWhenClosed) GetViewObject().Active = false;
            if (mine == request && option.fireEvent) Fire(ViewStatus.Closed, new ViewEventData(this, option.parameters));
        }
    }

    protected override void OnWake() => TakeFirstAction(FirstAction.WhenType.OnWake);

    protected override void OnEnabled()
    {
        if (hiddenByHand && IsClosed) OpenInstant();
        TakeFirstAction(FirstAction.WhenType.OnFirstEnable);
    }

    protected override void OnStart() => TakeFirstAction(FirstAction.WhenType.BeforeFirstFrame);

    /// <summary>
    /// Who switches the view's object off closes the view, and opens it by switching it on again: nobody must wait for a view that cannot
    /// be seen.
    /// </summary>
    protected override void OnDisabled()
    {
        if (!IsOpen || GetViewObject().Active) return;
        CloseInstant();
        hiddenByHand = IsClosed;
    }

    protected override void OnDestroyed()
    {
        LetGo();
        Destroyed?.Invoke();
    }

    /// <summary>The view will never open again: everybody who still waits for it goes on.</summary>
    private protected void LetGo()
    {
        var wasOpen = IsOpen || IsClosing;
        Begin(ViewStatus.Closed);
        if (wasOpen) EngineActionExtension.Take(ref ViewActionOnce.OnClosed)?.TryInvokeAsOne(new ViewEventData(this, null), this);
        var waiting = new[] { openToken, openedToken, closeToken, closedToken };
        openToken = openedToken = closeToken = closedToken = null;
        foreach (var token in waiting) token?.SetResult();
    }

    private void Raise() => GetViewObject().Get<Canvas>()?.BringToFront();

    /// <summary>Tells everybody that the view has come to this status.</summary>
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
        EngineActionExtension.TryInvokeAsOne(always.Invoke, data, this);
        var (call, waiting) = (EngineActionExtension.Take(ref once), EngineActionExtension.Take(ref token));
        call?.TryInvokeAsOne(data, this);
        waiting?.SetResult();
    }

    private int Begin(ViewStatus status)
    {
        Status = status;
        hiddenByHand = false;
        return ++request;
    }

    private bool IsGone()
    {
        if (this.IsAlive()) return false;
        Log.Warning($"The view \"{Name}\" was asked to open or close, but it is destroyed.");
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
