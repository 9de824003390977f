namespace Nimbrel.SaveGameObsSystem;

/// <summary>Notifies the legacy save system when the game pauses or quits. Created on first use.</summary>
public sealed class SaveGameService : Singleton<SaveGameService>
{
    private readonly List<Action> onAppPause = [];
    private readonly List<Action> onAppQuit = [];

    public static SaveGameService Instance => InstanceOrNull ?? Scenes.Persistent.Add(new SceneObject("SaveGame Service")).Add<SaveGameService>();

    protected override string DuplicateMessage =>
        "Chỉ được có 1 SaveGame Service tồn tại, đối tượng này được save game khởi tạo, không nên được kéo ra bằng tay. Xóa";

    /// <summary>Registers an action that is called whenever the game goes to the background.</summary>
    public Action RegisterOnAppPause(Action action) => Register(onAppPause, action);

    public void UnregisterOnAppPause(Action action) => onAppPause.Remove(action);

    public Action RegisterOnAppQuit(Action action) => Register(onAppQuit, action);

    public void UnregisterOnAppQuit(Action action) => onAppQuit.Remove(action);

    protected override void OnApplicationPause(bool paused)
    {
        if (paused) RunAll(onAppPause);
    }

    protected override void OnApplicationQuit() => RunAll(onAppQuit);

    private static Action Register(List<Action> list, Action action)
    {
        if (list.Contains(action)) Log.Info("Đã register action này rồi!");
        else list.Add(action);
        return action;
    }

    private static void RunAll(List<Action> list) => SaveTimeLimit.Run(() =>
    {
        // Iterate over a copy: an action may log the player out, which unregisters other actions.
        foreach (var action in list.ToArray()) SafeCall.Run(action);
    });
}

/// <summary>Saves pending changes whenever the game pauses or quits.</summary>
internal sealed class SaveOnLeave : IDisposable
{
    private readonly SaveGameService service = SaveGameService.Instance;
    private readonly Action onApplicationPause;
    private readonly Action onApplicationQuit;

    public SaveOnLeave(string name, string description, Action save)
    {
        onApplicationPause = service.RegisterOnAppPause(() => Save("OnApplicationPause"));
        onApplicationQuit = service.RegisterOnAppQuit(() => Save("OnApplicationQuit"));

        void Save(string eventName)
        {
            Log.Info($"{name}.{eventName}: {description}");
            save();
        }
    }

    public void Dispose()
    {
        service.UnregisterOnAppPause(onApplicationPause);
        service.UnregisterOnAppQuit(onApplicationQuit);
    }
}
