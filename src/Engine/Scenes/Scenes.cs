namespace Nimbrel.Engine;

/// <summary>A set of root objects that are loaded and destroyed together.</summary>
public sealed class Scene(string name)
{
    internal readonly List<SceneObject> RootList = [];

    /// <summary>True before the scene is activated, which wakes its objects, and while it is destroyed. Added objects do not wake then.</summary>
    internal bool IsAsleep;

    public string Name { get; } = name;
    public IReadOnlyList<SceneObject> Roots => RootList;

    /// <summary>Adds a root object. It wakes before this method returns.</summary>
    public SceneObject Add(SceneObject x)
    {
        x.EnterScene(this);
        x.Activate();
        return x;
    }

    internal void End()
    {
        IsAsleep = true;
        // Destroys the last root first, since removing it from the end of the list is cheap.
        while (RootList.Count > 0) RootList[^1].End();
    }

    /// <summary>Returns the first component of a type in the whole scene, or null.</summary>
    public T? Find<T>(bool includeInactive = false) where T : class
    {
        for (var i = 0; i < RootList.Count; i++)
            if (RootList[i].GetInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }
}

/// <summary>Builds the root objects of a scene.</summary>
public sealed class SceneTemplate(Func<IEnumerable<SceneObject>> build)
{
    internal IEnumerable<SceneObject> Build() => build();
}

/// <summary>Marks a static <see cref="SceneTemplate"/> field, so that <see cref="Scenes.Load(string)"/> finds the scene by name.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SceneAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}

public sealed class SceneLoadException(string scene, string reason, Exception? inner = null)
    : Exception($"Cannot load scene \"{scene}\": {reason}", inner)
{
    public string SceneName { get; } = scene;
}

/// <summary>A pending scene change. The new scene is already built and becomes active between two frames.</summary>
public sealed class SceneLoad
{
    internal SceneLoad(Scene scene) => Scene = scene;

    internal Scene Scene { get; }
    public string SceneName => Scene.Name;

    /// <summary>False to delay the scene change, for example until a loading animation has ended.</summary>
    public bool AllowActivation { get; set; } = true;

    public bool IsDone { get; internal set; }

    /// <summary>1 once the new scene is active. Before that 0.9, because the scene has been built and only its activation is missing.</summary>
    public float Progress => IsDone ? 1f : 0.9f;
}

/// <summary>Holds the current scene and switches to other scenes.</summary>
public static class Scenes
{
    private static readonly List<SceneLoad> Pending = [];

    public static Scene Current { get; private set; } = new("empty");

    /// <summary>Holds the objects that survive scene changes.</summary>
    public static Scene Persistent { get; private set; } = new("kept");

    /// <summary>Raised after the new scene's objects have woken, before any of them starts.</summary>
    public static event Action<Scene>? Loaded;

    /// <summary>Builds a scene and schedules the switch to it. Throws an exception if the scene cannot be built.</summary>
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
            // An exception in a static constructor is wrapped, so the innermost one has the useful message.
            throw new SceneLoadException(name, error.GetBaseException().Message, error);
        }
        var load = new SceneLoad(scene);
        Pending.Add(load);
        return load;
    }

    /// <summary>Returns the first component of a type. The current scene is searched before the persistent objects.</summary>
    public static T? Find<T>(bool includeInactive = false) where T : class =>
        Current.Find<T>(includeInactive) ?? Persistent.Find<T>(includeInactive);

    /// <summary>Returns all active components of a type, first those in the current scene, then the persistent ones.</summary>
    public static List<T> FindAll<T>() where T : class
    {
        var found = new List<T>();
        foreach (var root in Current.Roots) root.GetAllInChildren(found);
        foreach (var root in Persistent.Roots) root.GetAllInChildren(found);
        return found;
    }

    internal static void SwitchIfDue()
    {
        // Iterate over a copy, because callbacks may request more scene changes, which must wait for the next frame.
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
        Input.DiscardPending();
        Time.CancelHitStop();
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
