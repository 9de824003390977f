namespace Nimbrel.FirebaseServices;

public enum InitStatus { NotInit, Initing, InitSuccess, InitFailed }

/// <summary>Initialises Firebase, the cloud service, once per run. Firebase must not be used until this has succeeded.</summary>
public sealed class FirebaseManager : Singleton<FirebaseManager>
{
    /// <summary>Finishes when the initialisation has ended, successfully or not. The result is the final status.</summary>
    public readonly WaitToken<InitStatus> waitTokenInit = new();

    static FirebaseManager() => Statics.OnReset(() => Cloud = new LocalCloud());

    public static ICloudService Cloud { get; set; } = new LocalCloud();

    /// <summary>The only instance. Created on first use, which also starts the initialisation.</summary>
    public static FirebaseManager Instance =>
        InstanceOrNull ?? Scenes.Current.Add(new SceneObject("Firebase Manager")).Add<FirebaseManager>();

    public InitStatus initStatus { get; private set; }

    public void Init()
    {
        if (initStatus != InitStatus.NotInit)
        {
            Log.Info("FirebaseManager đã/đang init rồi!");
            return;
        }
        Log.Info("Init Firebase...");
        initStatus = InitStatus.Initing;
        AsyncRoutine.Start(CheckCloud, this);
    }

    protected override string DuplicateMessage => "Chỉ nên có 1 FirebaseManager -> xóa";

    protected override void OnSingletonWake() => Init();

    private async Task CheckCloud()
    {
        var available = false;
        try
        {
            var status = await Cloud.CheckAndFixDependenciesAsync();
            available = status == DependencyStatus.Available;
            Log.Info(available
                ? "<color=green>CheckAndFixDependenciesAsync success!</color>"
                : $"<color=red>CheckAndFixDependenciesAsync failed: {status}</color>");
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
        initStatus = available ? InitStatus.InitSuccess : InitStatus.InitFailed;
        waitTokenInit.SetResult(initStatus);
        Log.Info(available ? "<color=green>FirebaseManager init success!</color>" : "<color=red>FirebaseManager init failed!</color>");
    }
}
