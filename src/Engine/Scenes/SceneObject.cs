using System.Collections;
using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>One thing in a scene: a name, a layer, a tag, a place, components and children.</summary>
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

    /// <summary>0 to 31. It decides which other layers' colliders this object's colliders meet.</summary>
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

    /// <summary>The scene this object lives in; none while it is only built.</summary>
    public Scene? Scene { get; private set; }

    public IReadOnlyList<Component> Components => components;
    public IReadOnlyList<SceneObject> Children => ChildList ?? (IReadOnlyList<SceneObject>)[];

    internal List<SceneObject>? ChildList
    {
        get => Transform.Children;
        private set => Transform.Children = value;
    }

    /// <summary>Every callback that some component here overrides, or once did.</summary>
    internal Callbacks ImplementedCallbacks { get; private set; }

    internal List<Component> ComponentList => components;

    /// <summary>The object's rectangle, when it is an interface element.</summary>
    public UiRect? Rect { get; private set; }

    /// <summary>Every interface element has a rectangle; one that was given none stands in the middle of its parent and fits its content.</summary>
    internal UiRect RequireRect()
    {
        if (Rect is null) Add(new UiRect());
        return Rect!;
    }

    /// <summary>The object's own flag; it is at work only when every parent's flag is set too.</summary>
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

    /// <summary>Shorthand for the place at build time, in the parent's space.</summary>
    public Vector2 At
    {
        get => Transform.LocalPosition;
        set => Transform.LocalPosition = value;
    }

    /// <summary>Adds a component; on a living object it wakes before this returns.</summary>
    public void Add(Component component)
    {
        if (IsDestroyed) throw new InvalidOperationException($"Cannot add {component.GetType().Name} to \"{Name}\": the object is destroyed.");
        if (component.HasObject) throw new InvalidOperationException($"{component.GetType().Name} already sits on \"{component.Object.Name}\".");
        if (component is UiRect && Rect is not null) throw new InvalidOperationException($"\"{Name}\" already has a rectangle.");
        component.Object = this;
        components.Add(component);
        if (component is UiRect rect)
        {
            Rect = rect;
            rect.Attach();
        }
        ImplementedCallbacks |= component.Has;
        if (ActiveInHierarchy) Bring(component);
    }

    /// <summary>Adds a component of this class and answers it.</summary>
    public T Add<T>() where T : Component, new()
    {
        var component = new T();
        Add(component);
        return component;
    }

    /// <summary>Adds a child that keeps its local place.</summary>
    public void Add(SceneObject child) => child.SetParent(this, keepWorldPlace: false);

    /// <summary>Moves the object below another one, or to the top of its scene. It stays where it is seen unless told otherwise.</summary>
    public void SetParent(SceneObject? parent, bool keepWorldPlace = true)
    {
        if (IsDestroyed || parent is { IsDestroyed: true })
            throw new InvalidOperationException($"Cannot put \"{Name}\" below \"{parent?.Name}\": one of them is destroyed.");
        if (parent == Parent) return;
        for (var above = parent; above is not null; above = above.Parent)
            if (above == this) throw new InvalidOperationException($"Cannot put \"{Name}\" below itself.");

        var (position, rotation, scale) = (Transform.Position, Transform.Rotation, Transform.WorldScale);
        var oldScene = Scene;
        var wasOnStage = WorldView.Contains(this);
        Rect?.LeaveParent();
        Detach();
        Parent = parent;
        if (parent is not null) (parent.ChildList ??= []).Add(this);
        else oldScene?.RootList.Add(this);
        Transform.MarkDirty();
        if (keepWorldPlace)
        {
            Transform.Position = position;
            Transform.Rotation = rotation;
            var above = parent?.Transform.WorldScale ?? Vector2.One;
            Transform.LocalScale = new Vector2(
                above.X == 0f ? scale.X : scale.X / above.X,
                above.Y == 0f ? scale.Y : scale.Y / above.Y);
        }
        Rect?.ParentChanged(keepWorldPlace);

        var scene = parent is not null ? parent.Scene : oldScene;
        if (scene != Scene) SetScene(scene);
        if (ActiveInHierarchy)
        {
            Collider.FindCarriers(this);
            if (WorldView.Contains(this) != wasOnStage) FrameRenderer.OnWorldViewChanged(this);
        }
        if (active && (parent?.ActiveInHierarchy ?? true)) Activate();
        else Deactivate();
    }

    /// <summary>The place among the brothers; later ones are drawn above earlier ones in the interface.</summary>
    public int SiblingIndex
    {
        get => Siblings?.IndexOf(this) ?? 0;
        set
        {
            if (Siblings is not { } brothers) return;
            brothers.Remove(this);
            brothers.Insert(Math.Clamp(value, 0, brothers.Count), this);
            Parent?.Transform.MarkDirty();
            Parent?.Rect?.MarkLayout();
        }
    }

    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    private List<SceneObject>? Siblings => Parent is not null ? Parent.ChildList : Scene?.RootList;

    /// <summary>The first component of this kind on the object itself, or none. T may be an interface.</summary>
    public T? Get<T>() where T : class
    {
        for (var i = 0; i < components.Count; i++)
            if (components[i] is T found && !components[i].IsDestroyed) return found;
        return null;
    }

    /// <summary>As <see cref="Get{T}"/>, but a missing component is an error that names the object.</summary>
    public T Require<T>() where T : class =>
        Get<T>() ?? throw new InvalidOperationException($"\"{Name}\" has no {typeof(T).Name}.");

    /// <summary>The component on the object or on its nearest parent that has one.</summary>
    public T? GetInParents<T>() where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>The first component on the object or below it, depth first.</summary>
    public T? GetInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActiveForSearch) return null;
        if (Get<T>() is { } own) return own;
        if (ChildList is null) return null;
        for (var i = 0; i < ChildList.Count; i++)
            if (ChildList[i].GetInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }

    /// <summary>Collects every component of a kind on the object and below it, depth first, in component order.</summary>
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

    // An object that is only built has no hierarchy state yet; its own flag stands in.
    private bool IsActiveForSearch => Scene is null ? active : ActiveInHierarchy;

    /// <summary>The child with this name, or the one at a path such as "body/arm".</summary>
    public SceneObject? Find(string path)
    {
        var slash = path.IndexOf('/');
        var head = slash < 0 ? path : path[..slash];
        foreach (var child in Children)
            if (child.Name == head) return slash < 0 ? child : child.Find(path[(slash + 1)..]);
        return null;
    }

    /// <summary>The object or one above it is marked to be destroyed.</summary>
    internal bool IsDoomedFromAbove => IsDoomed || Parent is { IsDoomedFromAbove: true };

    /// <summary>Destroys the object and all below it when the frame's work is done.</summary>
    public void Destroy() => Destruction.Mark(this);

    /// <summary>Destroys it after so much game time.</summary>
    public void Destroy(float afterSeconds) => Destruction.MarkLater(this, afterSeconds);

    /// <summary>Destroys it before this returns.</summary>
    public void DestroyNow() => End();

    /// <summary>Lets the object live on when another scene is loaded. It becomes a root object.</summary>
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
        if (Scene is not null) throw new InvalidOperationException($"\"{Name}\" already lives in scene \"{Scene.Name}\".");
        scene.RootList.Add(this);
        SetScene(scene);
    }

    internal void Activate()
    {
        if (Scene is null || Scene.IsAsleep || !active || IsEnding) return;
        if (Parent is { ActiveInHierarchy: false }) return;
        ActiveInHierarchy = true;

        // A callback may add, remove or switch anything here, so both walks look at the lists anew each time;
        // what already runs is passed over.
        for (var i = 0; i < components.Count && ActiveInHierarchy; i++) Bring(components[i]);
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
            if (component.Running) Switch(component, on: false);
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

    private void Bring(Component component)
    {
        if (!component.WakeBegan)
        {
            component.WakeBegan = true;
            if ((component.Has & Callbacks.Wake) != 0) SafeCall.Run(component, static c => c.OnWake());
            component.Woken = true;
        }
        if (component.Enabled && ActiveInHierarchy) Switch(component, on: true);
    }

    internal static void Switch(Component component, bool on)
    {
        // A component that switches itself on within its wake is enabled right after it.
        if (component.Running == on || !component.Woken || (on && component.IsEnding)) return;
        component.Running = on;
        if (on)
        {
            GameLoop.Register(component);
            if ((component.Has & Callbacks.Enabled) != 0) SafeCall.Run(component, static c => c.OnEnabled());
        }
        else
        {
            GameLoop.Unregister(component);
            if ((component.Has & Callbacks.Disabled) != 0) SafeCall.Run(component, static c => c.OnDisabled());
        }
    }

    /// <summary>Ends the whole branch: disabled, destroyed, gone from its parent.</summary>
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
        // A last callback may have added some.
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
            // Moving away in the last callback comes too late.
            if (child.Parent != this) child.Detach();
            if (i >= ChildList.Count || ChildList[i] != child) i = -1;
        }
    }

    internal void EndComponentAlone(Component component)
    {
        EndComponent(component);
        components.Remove(component);
    }

    private static void EndComponent(Component component)
    {
        if (component.IsEnding) return;
        component.IsEnding = true;
        if (component.Routines is not null) RoutineRunner.StopAll(component);
        if (component.Running) Switch(component, on: false);
        if (component.WakeBegan && (component.Has & Callbacks.Destroyed) != 0) SafeCall.Run(component, static c => c.OnDestroyed());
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
