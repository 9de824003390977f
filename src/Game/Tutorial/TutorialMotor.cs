namespace Nimbrel.TutorialSystem;

/// <summary>Base class for components that run one tutorial step. Each needs its own object.</summary>
public abstract class TutorialMotor : Component
{
    /// <summary>The moment at which a component first checks whether its tutorial step is next.</summary>
    public enum ActiveTime { OnAwake = 0, OnStart = 1 }

    /// <summary>Ids of the steps for which a component already exists, by category.</summary>
    private static readonly Dictionary<string, HashSet<string>> dictTutorialMotorInstance = [];

    private Disposable? onTutorialCompletedDisposable;
    private bool isRegistered;
    private bool started;
    private bool setCompleted;

    static TutorialMotor() => Statics.OnReset(dictTutorialMotorInstance.Clear);

    public string category { get; init; } = TutorialDI.DefaultCategory;
    public required string tutorialId { get; init; }
    public bool dontDestroyOnLoad { get; init; }
    public ActiveTime activeTime { get; init; } = ActiveTime.OnStart;

    public string TutorialId => tutorialId;

    /// <summary>Starts the tutorial step of this component if it follows the given one.</summary>
    /// <param name="lastTutorialIdCompleted">The last completed step of this component's category.</param>
    public void CheckAndStartMotor(string lastTutorialIdCompleted)
    {
        if (TutorialTable.GetNextTutorialId(category, lastTutorialIdCompleted) == tutorialId) StartMotor();
    }

    public void StartMotor()
    {
        if (started) return;
        started = true;
        EndSubscription();
        Log.Info("Start Tutorial Motor: " + tutorialId, this);
        ExecuteStartMotor();
    }

    protected abstract void ExecuteStartMotor();

    /// <summary>Saves the step as completed. The next step only starts after <see cref="NotifyCompleted"/>.</summary>
    protected void SetCompleted()
    {
        if (!started) Log.Error("Đã start đâu mà có thể SetCompleted -> check lại", this);
        if (!started || setCompleted) return;
        setCompleted = true;
        // If the step has a reward, granting the reward has already marked the step as completed.
        if (!TutorialDI.IsCompleted(category, tutorialId)) TutorialDI.SetTutorialCompleted(category, tutorialId);
    }

    protected void NotifyCompleted()
    {
        if (setCompleted) TutorialDI.onTutorialCompleted.Emit(new OnTutorialCompletedData(category, tutorialId));
        else Log.Error("Cần SetCompleted trước khi NotifyCompleted", this);
    }

    protected override void OnWake()
    {
        if (category.Length == 0) Log.Error("TutorialMotor category empty", this);
        else if (tutorialId.Length == 0) Log.Error("TutorialMotor id empty", this);
        else if (TutorialDI.IsCompleted(category, tutorialId) || !TryRegister()) Object.Destroy();
        else if (activeTime == ActiveTime.OnAwake) CheckAndStartMotor(TutorialDI.GetLastTutorialCompleted(category));
    }

    protected override void OnStart()
    {
        if (isRegistered && activeTime == ActiveTime.OnStart) CheckAndStartMotor(TutorialDI.GetLastTutorialCompleted(category));
    }

    protected override void OnDestroyed()
    {
        EndSubscription();
        if (isRegistered) dictTutorialMotorInstance[category].Remove(tutorialId);
    }

    private bool TryRegister()
    {
        if (!dictTutorialMotorInstance.TryGetValue(category, out var steps)) dictTutorialMotorInstance[category] = steps = [];
        if (!steps.Add(tutorialId)) return false;
        isRegistered = true;
        if (dontDestroyOnLoad) Object.KeepAcrossScenes();
        onTutorialCompletedDisposable = TutorialDI.onTutorialCompleted.Subscribe(OnTutorialCompleted);
        return true;
    }

    private void OnTutorialCompleted(OnTutorialCompletedData data)
    {
        if (data.category != category) return;
        if (data.id != tutorialId) CheckAndStartMotor(data.id);
        else EndSubscription();
    }

    private void EndSubscription()
    {
        onTutorialCompletedDisposable?.Dispose();
        onTutorialCompletedDisposable = null;
    }
}
