namespace Vantoria.Framework;

/// <summary>Keeps an object's additional components, such as a ship's boosters, on separate child objects.</summary>
public sealed class ComponentManager : Component
{
    /// <summary>Parent of the child objects that hold the additional components. Null if there are none.</summary>
    public SceneObject? childComponentsManagedParent;

    /// <summary>Returns this object's own component, or else the first one on a child of <see cref="childComponentsManagedParent"/>.</summary>
    public T? GetComponentManaged<T>() where T : class => Get<T>() ?? GetComponentManagedOnChildComponentsManagedParent<T>();

    public T? GetComponentManagedOnChildComponentsManagedParent<T>() where T : class
    {
        if (childComponentsManagedParent is null) return null;
        foreach (var child in childComponentsManagedParent.Children)
            if (child.Get<T>() is { } component) return component;
        return null;
    }

    /// <summary>Adds a component to a new child of <see cref="childComponentsManagedParent"/>, or to this object if that is null.</summary>
    public T AddComponentToManaged<T>() where T : Component, new()
    {
        if (childComponentsManagedParent is null) return Object.Add<T>();
        var child = new SceneObject(typeof(T).Name);
        childComponentsManagedParent.Add(child);
        return child.Add<T>();
    }

    /// <summary>Moves the component's object under childComponentsManagedParent, so that <see cref="GetComponentManaged{T}"/> finds it.</summary>
    public void MoveComponentToManaged(Component component) =>
        component.Object.SetParent(childComponentsManagedParent
            ?? throw new InvalidOperationException("Cannot move component to managed because childComponentsManagedParent is null"));
}

public static class ComponentManagedExtension
{
    extension(SceneObject sceneObject)
    {
        /// <summary>Returns the object's own component, or else the first one managed by its <see cref="ComponentManager"/>.</summary>
        public T? GetComponentManaged<T>() where T : class =>
            sceneObject.Get<T>() ?? sceneObject.Get<ComponentManager>()?.GetComponentManagedOnChildComponentsManagedParent<T>();

        public T AddComponentToManaged<T>() where T : Component, new() =>
            sceneObject.Get<ComponentManager>() is { } manager ? manager.AddComponentToManaged<T>() : sceneObject.Add<T>();

        public void MoveComponentToManaged(Component component)
        {
            var manager = sceneObject.Get<ComponentManager>()
                ?? throw new InvalidOperationException("Cannot move component to managed because sceneObject not has ComponentManager");
            manager.MoveComponentToManaged(component);
        }
    }
}
