using System.Collections;

namespace Nimbrel.ViewAnimSystem;

/// <summary>Finds views by name. Each view is created on first use and then kept. Names are case-insensitive.</summary>
public sealed class ViewResources : Singleton<ViewResources>
{
    private const string RootFolder = "View";

    private readonly Dictionary<string, ViewAnim> dictViewInstance = [];
    private Action? actionOnSceneLoaded;

    public static ViewResources Instance => InstanceOrNull ?? Scenes.Persistent.Add(new SceneObject("View Resource")).Add<ViewResources>();

    protected override string DuplicateMessage => "Chỉ có một View Resource được tồn tại ---> Xóa";

    /// <summary>Returns the view if it exists already, otherwise null.</summary>
    public ViewAnim? GetView(string name) => Find(name, instantiateIfNotExist: false);

    /// <summary>Returns the view, and creates it if necessary. Null if it has no template.</summary>
    public ViewAnim? GetViewForce(string name) => Find(name, instantiateIfNotExist: true);

    /// <summary>Returns a component of a view. Throws if the view or the component does not exist.</summary>
    public T Require<T>(string name) where T : Component =>
        GetViewForce(name)?.Get<T>() ?? throw new InvalidOperationException($"There is no template \"{RootFolder}/{name}\" with a {typeof(T).Name}.");

    public void OpenView(string name) => GetView(name)?.Open();

    public void OpenViewForce(string name) => GetViewForce(name)?.Open();

    public void CloseView(string name) => GetView(name)?.Close();

    /// <summary>Creates the view without showing it, so that it opens without delay later.</summary>
    public void PreLoadViewForce(string viewName) => GetViewForce(viewName)?.HidePreloaded();

    /// <summary>Registers a view that is part of a scene. Returns false if the name is taken.</summary>
    public bool AddViewRuntime(string name, ViewAnim view)
    {
        if (IsHasViewInstance(name))
        {
            Log.Info("<color=red>View này đã tồn tại</color>");
            return false;
        }
        dictViewInstance[Key(name)] = view;
        return true;
    }

    public bool IsHasViewInstance(string name) => dictViewInstance.GetValueOrDefault(Key(name)).IsAlive();

    /// <summary>Opens the view after the next scene change. A later call replaces an earlier one.</summary>
    public void OpenViewWhenSceneLoaded(string name, float delay, bool instantiateIfNotExist) =>
        actionOnSceneLoaded = () => StartRoutine(OpenAfter(name, delay, instantiateIfNotExist));

    public int CountViewOpen() => CountViewOpen("");

    /// <summary>Returns the number of views that are open or opening, except <paramref name="ignoreView"/>.</summary>
    public int CountViewOpen(string ignoreView)
    {
        var count = 0;
        foreach (var (name, view) in dictViewInstance)
            if (name != Key(ignoreView) && view is { IsOpen: true }) count++;
        return count;
    }

    protected override void OnSingletonWake() => Scenes.Loaded += OnSceneLoaded;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Scenes.Loaded -= OnSceneLoaded;
    }

    private void OnSceneLoaded(Scene scene)
    {
        // Remove destroyed views, because a reference to one keeps its whole scene in memory.
        foreach (var (name, view) in dictViewInstance)
            if (!view.IsAlive()) dictViewInstance.Remove(name);
        EngineActionExtension.TakeAndClear(ref actionOnSceneLoaded)?.Invoke();
    }

    private IEnumerator OpenAfter(string name, float delay, bool instantiateIfNotExist)
    {
        if (delay > 0f) yield return new WaitRealSeconds(delay);
        if (instantiateIfNotExist) OpenViewForce(name);
        else OpenView(name);
    }

    private ViewAnim? Find(string name, bool instantiateIfNotExist)
    {
        var key = Key(name);
        if (dictViewInstance.TryGetValue(key, out var existing) && existing.IsAlive()) return existing;
        if (!instantiateIfNotExist)
        {
            Log.Info($"<color=red>Không tìm thấy View: {name}</color>");
            return null;
        }
        var path = $"{RootFolder}/{key}";
        if (Resources.Load<Template>(path)?.CreateObject().Get<ViewAnim>() is not { } view)
        {
            Log.Info($"<color=red>Không thể load view từ resource: {name}</color>\nPath: {path}");
            return null;
        }
        // The view may have registered itself when it woke.
        if (dictViewInstance.GetValueOrDefault(key) == view) Log.Info("Trên view vừa instant có AddToViewResourceRuntime");
        else dictViewInstance[key] = view;
        return view;
    }

    private static string Key(string name) => name.ToLowerInvariant();
}
