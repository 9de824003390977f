using System.Collections;
using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A node of the scene tree. Its components define its appearance and behaviour.</summary>
public sealed class SceneObject : EngineObject, IEnumerable
{
    private readonly List<Component> components = [];
    private bool active = true;

    public SceneObject(string name, int layer = 0, string tag = "")
    {
        Name = name;
        Layer = layer;
        Tag = tag;
        Transform = new Transform(this);
    }

    public string Name { get; set; }

    /// <summary>Layer from 0 to 31. It decides which colliders this object's colliders can touch.</summary>
    public int Layer
    {
        get;
        set
        {
            if (value is < 0 or > 31) throw new ArgumentOutOfRangeException(nameof(value), value, $"The layer of \"{Name}\" must be from 0 to 31.");
            if (field == value) return;
            field = value;
            for (var i = 0; i < components.Count; i++)
                if (components[i] is Collider { Running: true } collider) Contacts.ChangeLayer(collider);
        }
    }

    public string Tag { get; set; }
    public Transform Transform { get; }

    public SceneObject? Parent
    {
        get;
        private set
        {
            field = value;
            Transform.Parent = value?.Transform;
        }
    }

    /// <summary>The scene that contains this object. Null until it is added to one.</summary>
    public Scene? Scene { get; private set; }

    public IReadOnlyList<Component> Components => components;
    public IReadOnlyList<SceneObject> Children => ChildList ?? (IReadOnlyList<SceneObject>)[];

    internal List<SceneObject>? ChildList
    {
        get => Transform.Children;
        private set => Transform.Children = value;
    }

    /// <summary>Callbacks that at least one component implements. All others can be skipped without checking each component.</summary>
    internal Callbacks ImplementedCallbacks { get; private set; }

    internal List<Component> ComponentList => components;

    /// <summary>The object's rectangle. Null if it is not a UI element.</summary>
    public UiRect? Rect { get; private set; }

    /// <summary>Returns the object's rectangle. Adds one if there is none.</summary>
    internal UiRect RequireRect()
    {
        if (Rect is null) Add(new UiRect());
        return Rect!;
    }

    /// <summary>The object's own active flag. Has no effect while an ancestor is inactive.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value || IsDestroyed) return;
            active = value;
            if (value) Activate();
            else Deactivate();
        }
    }

    public bool ActiveInHierarchy { get; private set; }

    /// <summary>Position relative to the parent. Shorthand for object initialisers.</summary>
    public Vector2 At
    {
        get => Transform.LocalPosition;
        set => Transform.LocalPosition = value;
    }

    /// <summary>Adds a component. If the object is active, the component wakes before this method returns.</summary>
    public void Add(Component component)
    {
        if (IsDestroyed) throw new InvalidOperationException($"Cannot add {component.GetType().Name} to \"{Name}\": the object is destroyed.");
        if (component.HasObject) throw new InvalidOperationException($"{component.GetType().Name} already belongs to \"{component.Object.Name}\".");
        if (component is UiRect && Rect is not null) throw new InvalidOperationException($"\"{Name}\" already has a rectangle.");
        component.Object = this;
        components.Add(component);
        if (component is UiRect rect)
        {
            Rect = rect;
            rect.Attach();
        }
        ImplementedCallbacks |= component.ImplementedCallbacks;
        if (ActiveInHierarchy) WakeAndEnable(component);
    }

    /// <summary>Creates a component of type T, adds it and returns it.</summary>
    public T Add<T>() where T : Component, new()
    {
        var component = new T();
        Add(component);
        return component;
    }

    /// <summary>Adds a child that keeps its local position.</summary>
    public void Add(SceneObject child) => child.SetParent(this, keepWorldPlace: false);

    /// <summary>Moves the object to another parent. Null moves it to the top level of its scene.</summary>
    /// <param name="keepWorldPlace">False to keep the local position, rotation and scale instead.</param>
    public void SetParent(SceneObject? parent, bool keepWorldPlace = true)
    {
        if (IsDestroyed || parent is { IsDestroyed: true })
            throw new InvalidOperationException($"Cannot make \"{Name}\" a child of \"{parent?.Name}\": one of them is destroyed.");
        if (parent == Parent) return;
        for (var ancestor = parent; ancestor is not null; ancestor = ancestor.Parent)
            if (ancestor == this) throw new InvalidOperationException($"Cannot make \"{Name}\" a descendant of itself.");

        var (position, rotation, scale) = (Transform.Position, Transform.Rotation, Transform.WorldScale);
        var oldScene = Scene;
        var wasInWorldView = WorldView.Contains(this);
        Rect?.OnLeavingParent();
        Detach();
        Parent = parent;
        if (parent is not null) (parent.ChildList ??= []).Add(this);
        else oldScene?.RootList.Add(this);
        Transform.MarkDirty();
        if (keepWorldPlace)
        {
            Transform.Position = position;
            Transform.Rotation = rotation;
            var parentScale = parent?.Transform.WorldScale ?? Vector2.One;
            Transform.LocalScale = new Vector2(
                parentScale.X == 0f ? scale.X : scale.X / parentScale.X,
                parentScale.Y == 0f ? scale.Y : scale.Y / parentScale.Y);
        }
        Rect?.OnParentChanged(keepWorldPlace);

        var scene = parent is not null ? parent.Scene : oldScene;
        if (scene != Scene) SetScene(scene);
        if (ActiveInHierarchy)
        {
            Collider.UpdateBodies(this);
            if (WorldView.Contains(this) != wasInWorldView) FrameRenderer.OnWorldViewChanged(this);
        }
        if (active && (parent?.ActiveInHierarchy ?? true)) Activate();
        else Deactivate();
    }

    /// <summary>Index among its siblings. In the UI, later siblings are drawn in front of earlier ones.</summary>
    public int SiblingIndex
    {
        get => Siblings?.IndexOf(this) ?? 0;
        set
        {
            if (Siblings is not { } siblings) return;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Parent?.Transform.MarkDirty();
            Parent?.Rect?.MarkLayout();
        }
    }

    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    private List<SceneObject>? Siblings => Parent is not null ? Parent.ChildList : Scene?.RootList;

    /// <summary>Returns the first component of type T on the object, or null. T may be an interface.</summary>
    public T? Get<T>() where T : class
    {
        for (var i = 0; i < components.Count; i++)
            if (components[i] is T found && !components[i].IsDestroyed) return found;
        return null;
    }

    /// <summary>Like <see cref="Get{T}"/>, but throws an exception that names the object if there is no such component.</summary>
    public T Require<T>() where T : class =>
        Get<T>() ?? throw new InvalidOperationException($"\"{Name}\" has no {typeof(T).Name}.");

    /// <summary>Returns the component of type T on the object or its nearest ancestor that has one. Null if there is none.</summary>
    public T? GetInParents<T>() where T : class
    {
        for (var ancestor = this; ancestor is not null; ancestor = ancestor.Parent)
            if (ancestor.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>Finds the first component of a type on the object or its descendants, depth first.</summary>
    public T? GetInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActiveForSearch) return null;
        if (Get<T>() is { } own) return own;
        if (ChildList is null) return null;
        for (var i = 0; i < ChildList.Count; i++)
            if (ChildList[i].GetInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }

    /// <summary>Collects all components of a type on the object and its descendants, depth first, in component order.</summary>
    public void GetAllInChildren<T>(List<T> into, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActiveForSearch) return;
        GetAll(into);
        if (ChildList is null) return;
        for (var i = 0; i < ChildList.Count; i++) ChildList[i].GetAllInChildren(into, includeInactive);
    }

    public List<T> GetAllInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        GetAllInChildren(found, includeInactive);
        return found;
    }

    public void GetAll<T>(List<T> into) where T : class
    {
        for (var i = 0; i < components.Count; i++)
            if (components[i] is T found && !components[i].IsDestroyed) into.Add(found);
    }

    // Outside a scene, ActiveInHierarchy is always false, so use the object's own active flag.
    private bool IsActiveForSearch => Scene is null ? active : ActiveInHierarchy;

    /// <summary>Returns the child with the given name, or the descendant at a path such as "body/arm".</summary>
    public SceneObject? Find(string path)
    {
        var slash = path.IndexOf('/');
        var firstName = slash < 0 ? path : path[..slash];
        foreach (var child in Children)
            if (child.Name == firstName) return slash < 0 ? child : child.Find(path[(slash + 1)..]);
        return null;
    }

    /// <summary>True if the object or one of its ancestors is marked for destruction.</summary>
    internal bool IsBranchMarkedForDestruction => IsMarkedForDestruction || Parent is { IsBranchMarkedForDestruction: true };

    /// <summary>Destroys the object and its descendants at the end of the frame.</summary>
    public void Destroy() => Destruction.Mark(this);

    /// <summary>Destroys the object after the given number of seconds in game time.</summary>
    public void Destroy(float afterSeconds) => Destruction.MarkLater(this, afterSeconds);

    /// <summary>Destroys the object immediately instead of at the end of the frame.</summary>
    public void DestroyNow() => End();

    /// <summary>Keeps the object when another scene is loaded. It becomes a root object.</summary>
    public void KeepAcrossScenes()
    {
        if (Parent is not null) SetParent(null);
        if (Scene == Scenes.Persistent || IsDestroyed) return;
        Scene?.RootList.Remove(this);
        Scenes.Persistent.RootList.Add(this);
        SetScene(Scenes.Persistent);
        if (!ActiveInHierarchy) Activate();
    }

    public override string ToString() => Name;

    IEnumerator IEnumerable.GetEnumerator() => components.GetEnumerator();

    internal void EnterScene(Scene scene)
    {
        if (Scene is not null) throw new InvalidOperationException($"\"{Name}\" already belongs to scene \"{Scene.Name}\".");
        scene.RootList.Add(this);
        SetScene(scene);
    }

    internal void Activate()
    {
        if (Scene is null || Scene.IsAsleep || !active || IsEnding) return;
        if (Parent is { ActiveInHierarchy: false }) return;
        ActiveInHierarchy = true;

        // A callback may add, remove or deactivate anything, so check the count and ActiveInHierarchy before each step.
        for (var i = 0; i < components.Count && ActiveInHierarchy; i++) WakeAndEnable(components[i]);
        if (ChildList is null) return;
        for (var i = 0; i < ChildList.Count && ActiveInHierarchy; i++)
        {
            var child = ChildList[i];
            if (child.ActiveInHierarchy || !child.active) continue;
            child.Activate();
            if (i >= ChildList.Count || ChildList[i] != child) i = -1;
        }
    }

    private void Deactivate()
    {
        if (!ActiveInHierarchy) return;
        ActiveInHierarchy = false;
        for (var i = 0; i < components.Count && !ActiveInHierarchy; i++)
        {
            var component = components[i];
            if (component.Routines is not null) RoutineRunner.StopAll(component);
            if (component.Running) SetRunning(component, on: false);
        }
        if (ChildList is null) return;
        for (var i = 0; i < ChildList.Count && !ActiveInHierarchy; i++)
        {
            var child = ChildList[i];
            if (!child.ActiveInHierarchy) continue;
            child.Deactivate();
            if (i >= ChildList.Count || ChildList[i] != child) i = -1;
        }
    }

    private void WakeAndEnable(Component component)
    {
        if (!component.WakeBegan)
        {
            component.WakeBegan = true;
            if ((component.ImplementedCallbacks & Callbacks.Wake) != 0) SafeCall.Run(component, static c => c.OnWake());
            component.Woken = true;
        }
        if (component.Enabled && ActiveInHierarchy) SetRunning(component, on: true);
    }

    internal static void SetRunning(Component component, bool on)
    {
        // Ignore calls from OnWake, during which Woken is still false. The caller of OnWake enables the component afterwards.
        if (component.Running == on || !component.Woken || (on && component.IsEnding)) return;
        component.Running = on;
        if (on)
        {
            GameLoop.Register(component);
            if ((component.ImplementedCallbacks & Callbacks.Enabled) != 0) SafeCall.Run(component, static c => c.OnEnabled());
        }
        else
        {
            GameLoop.Unregister(component);
            if ((component.ImplementedCallbacks & Callbacks.Disabled) != 0) SafeCall.Run(component, static c => c.OnDisabled());
        }
    }

    /// <summary>Destroys the object and its descendants and removes it from its parent.</summary>
    internal void End()
    {
        if (IsEnding) return;
        IsEnding = true;
        Deactivate();
        EndBranch();
        Detach();
        Parent = null;
    }

    private void EndBranch()
    {
        IsEnding = true;
        EndChildren();
        for (var i = 0; i < components.Count; i++) EndComponent(components[i]);
        // OnDestroyed callbacks may have added children.
        EndChildren();
        IsDestroyed = true;
    }

    private void EndChildren()
    {
        if (ChildList is null) return;
        for (var i = 0; i < ChildList.Count; i++)
        {
            var child = ChildList[i];
            if (child.IsEnding) continue;
            child.EndBranch();
            // OnDestroyed may have moved the child to another parent. Remove it from there, because it is destroyed.
            if (child.Parent != this) child.Detach();
            // If OnDestroyed has changed the list, start again with the first child.
            if (i >= ChildList.Count || ChildList[i] != child) i = -1;
        }
    }

    internal void EndSingleComponent(Component component)
    {
        EndComponent(component);
        components.Remove(component);
    }

    private static void EndComponent(Component component)
    {
        if (component.IsEnding) return;
        component.IsEnding = true;
        if (component.Routines is not null) RoutineRunner.StopAll(component);
        if (component.Running) SetRunning(component, on: false);
        if (component.WakeBegan && (component.ImplementedCallbacks & Callbacks.Destroyed) != 0) SafeCall.Run(component, static c => c.OnDestroyed());
        component.IsDestroyed = true;
    }

    private void Detach()
    {
        if (Parent is not null) Parent.ChildList!.Remove(this);
        else Scene?.RootList.Remove(this);
    }

    private void SetScene(Scene? scene)
    {
        Scene = scene;
        if (ChildList is null) return;
        foreach (var child in ChildList) child.SetScene(scene);
    }
}
