namespace Nimbrel.Engine;

/// <summary>A set of root objects that live and end together.</summary>
public sealed class Scene(string name)
{
    internal readonly List<SceneObject> RootList = [];

    /// <summary>Built but not woken yet, or at its end: what is put into it stays asleep.</summary>
    internal bool IsAsleep;

    public string Name { get; } = name;
    public IReadOnlyList<SceneObject> Roots => RootList;

    /// <summary>Puts an object into the scene; it wakes before this returns.</summary>
    public SceneObject Add(SceneObject x)
    {
        x.EnterScene(this);
        x.Activate();
        return x;
    }

    internal void End()
    {
        IsAsleep = true;
        // From the end, so that taking a root out of the list costs nothing.
        while (RootList.Count > 0) RootList[^1].End();
    }

    /// <summary>The first component of a kind in the whole scene.</summary>
    public T? Find<T>(bool includeInactive = false) where T : class
    {
        for (var i = 0; i < RootList.Count; i++)
            if (RootList[i].GetInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }
}

/// <summary>A function that builds the root objects of a scene.</summary>
public sealed class SceneTemplate(Func<IEnumerable<SceneObject>> build)
{
    internal IEnumerable<SceneObject> Build() => build();
}

/// <summary>Makes a static scene field loadable by its name.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SceneAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}

public sealed class SceneLoadException(string scene, string why, Exception? inner = null)
    : Exception($"Cannot load scene \"{scene}\": {why}", inner)
{
    public string SceneName { get; } = scene;
}

/// <summary>A scene change under way. The new scene is built; it takes over between two frames.</summary>
public sealed class SceneLoad
{
    internal SceneLoad(Scene scene) => Scene = scene;

    internal Scene Scene { get; }
    public string SceneName => Scene.Name;

    /// <summary>Hold the new scene back until you are ready to show it.</summary>
    public bool AllowActivation { get; set; } = true;

    public bool IsDone { get; internal set; }

    /// <summary>0.9 while the new scene waits, 1 once it is active.</summary>
    public float Progress => IsDone ? 1f : 0.9f;
}

/// <summary>The running scene, and the change to another one.</summary>
public static class Scenes
{
    private static readonly List<SceneLoad> Pending = [];

    public static Scene Current { get; private set; } = new("empty");

    /// <summary>Home of the objects that outlive scene changes.</summary>
    public static Scene Persistent { get; private set; } = new("kept");

    /// <summary>After the new scene's objects woke, before any of them started.</summary>
    public static event Action<Scene>? Loaded;

    /// <summary>
    /// Builds the named scene now and switches to it between two frames. A scene that is unknown or fails to build leaves the old one
    /// running.
    /// </summary>
    public static SceneLoad Load(string name)
    {
        if (!Templates.SceneFields.TryGetValue(name, out var field))
            throw new SceneLoadException(name, $"there is no scene of that name. Known: {string.Join(", ", Templates.SceneFields.Keys)}.");
        return Load(name, new SceneTemplate(() => ((SceneTemplate)field.GetValue(null)!).Build()));
    }

    public static IEnumerable<string> Names => Templates.SceneFields.Keys.Order(StringComparer.Ordinal);

    public static bool Exists(string name) => Templates.SceneFields.ContainsKey(name);

    public static SceneLoad Load(string name, SceneTemplate template)
    {
        var scene = new Scene(name) { IsAsleep = true };
        try
        {
            foreach (var root in template.Build()) root.EnterScene(scene);
        }
        catch (Exception error)
        {
            // The first use of a class wraps what went wrong in it.
            throw new SceneLoadException(name, error.GetBaseException().Message, error);
        }
        var load = new SceneLoad(scene);
        Pending.Add(load);
        return load;
    }

    /// <summary>An object anywhere: in the running scene, or among the kept ones.</summary>
    public static T? Find<T>(bool includeInactive = false) where T : class =>
        Current.Find<T>(includeInactive) ?? Persistent.Find<T>(includeInactive);

    /// <summary>All that are active: those of the running scene first, then the kept ones.</summary>
    public static List<T> FindAll<T>() where T : class
    {
        var found = new List<T>();
        foreach (var root in Current.Roots) root.GetAllInChildren(found);
        foreach (var root in Persistent.Roots) root.GetAllInChildren(found);
        return found;
    }

    internal static void SwitchIfDue()
    {
        // What the new scene asks for as it wakes comes after its first frame.
        foreach (var load in Pending.ToArray())
        {
            if (!load.AllowActivation) continue;
            Pending.Remove(load);
            Switch(load);
        }
    }

    private static void Switch(SceneLoad load)
    {
        Current.End();
        Input.DropWaiting();
        Current = load.Scene;
        Current.IsAsleep = false;
        foreach (var root in Current.RootList.ToArray())
            if (root.IsAlive()) root.Activate();
        load.IsDone = true;
        App.RunLoadHooks();
        SafeCall.RunEach(Loaded, Current);
    }

    internal static void Reset()
    {
        Pending.Clear();
        Current.End();
        Persistent.End();
        Current = new Scene("empty");
        Persistent = new Scene("kept");
        Loaded = null;
    }
}
