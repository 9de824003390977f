using System.Numerics;
using System.Reflection;

namespace Nimbrel.Engine;

/// <summary>Builds scene objects of one kind. To load a template by path, mark its field with <see cref="TemplateAttribute"/>.</summary>
public abstract class Template
{
    private readonly Func<SceneObject> build;
    private SceneObject? prototype;

    private protected Template(Func<SceneObject> build) => this.build = build;

    /// <summary>Resource path. Null until <see cref="Templates.Find"/> has returned the template.</summary>
    public string? Path { get; internal set; }

    /// <summary>An instance for reading this template's properties. It is built once and never added to a scene.</summary>
    public SceneObject PrototypeObject => prototype ??= build();

    /// <summary>Builds a new object without adding it to a scene.</summary>
    public SceneObject Build() => build();

    /// <summary>Builds an object in the current scene. Position and rotation are in world space.</summary>
    public SceneObject CreateObject(Vector2? position = null, float? rotation = null, SceneObject? parent = null)
    {
        var created = build();
        if (parent is not null)
        {
            if (position is { } worldPosition)
            {
                created.Transform.LocalPosition = parent.Transform.InverseTransformPoint(worldPosition);
                // parent.Add moves a UI element by the position of its anchors, so subtract that position first.
                if (created.Rect is { } rect && parent.Rect is { } parentRect) created.Transform.LocalPosition -= rect.OriginIn(parentRect);
            }
            if (rotation is { } worldRotation) created.Transform.LocalRotation = parent.Transform.InverseTransformRotation(worldRotation);
            // If the parent is not in a scene yet, the new object wakes together with the parent.
            parent.Add(created);
            return created;
        }
        if (position is { } newPosition) created.Transform.LocalPosition = newPosition;
        if (rotation is { } newRotation) created.Transform.LocalRotation = newRotation;
        Scenes.Current.Add(created);
        return created;
    }

    public override string ToString() => Path ?? PrototypeObject.Name;
}

/// <summary>A template whose root object has a component of type T. <see cref="Create"/> returns this component.</summary>
public sealed class Template<T>(Func<SceneObject> build) : Template(build) where T : class
{
    public T Prototype => PrototypeObject.Require<T>();

    public T Create(Vector2? position = null, float? rotation = null, SceneObject? parent = null) =>
        CreateObject(position, rotation, parent).Require<T>();
}

/// <summary>Marks a static field that holds a template. The path is its resource path, such as "Enemy/scout".</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TemplateAttribute(string path) : Attribute
{
    public string Path { get; } = path;
}

/// <summary>Finds templates and scenes by name in all registered assemblies.</summary>
public static class Templates
{
    private static readonly Dictionary<string, FieldInfo> ByPath = new(StringComparer.Ordinal);
    private static readonly Dictionary<string, FieldInfo> ScenesByName = new(StringComparer.Ordinal);
    private static readonly Dictionary<string, Func<string, Template?>> Families = new(StringComparer.Ordinal);
    private static readonly HashSet<Assembly> Known = [];

    public static IEnumerable<string> Paths => ByPath.Keys;

    internal static IReadOnlyDictionary<string, FieldInfo> SceneFields => ScenesByName;

    /// <summary>Registers an assembly's [Template] and [Scene] fields. Their objects are built later.</summary>
    public static void AddFrom(Assembly assembly)
    {
        if (!Known.Add(assembly)) return;
        foreach (var type in assembly.GetTypes())
            foreach (var field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (!field.FieldType.IsSubclassOf(typeof(Template)) && field.FieldType != typeof(SceneTemplate)) continue;
                if (field.GetCustomAttribute<TemplateAttribute>() is { } template) Register(ByPath, template.Path, field);
                if (field.GetCustomAttribute<SceneAttribute>() is { } scene) Register(ScenesByName, scene.Name, field);
            }
    }

    /// <summary>Registers a function that creates any template in a folder from the last part of its path.</summary>
    public static void AddFamily(string folder, Func<string, Template?> create) => Families[folder] = create;

    /// <summary>Returns the registered templates of an assembly.</summary>
    public static IEnumerable<Template> FromAssembly(Assembly assembly) =>
        ByPath.Where(x => x.Value.DeclaringType!.Assembly == assembly).Select(x => Require(x.Key));

    /// <summary>Returns the template at a resource path, or null if there is none.</summary>
    public static Template? Find(string path)
    {
        var template = ByPath.TryGetValue(path, out var field) ? (Template)field.GetValue(null)! : CreateFromFamily(path);
        template?.Path ??= path;
        return template;
    }

    /// <summary>Returns the template at a resource path. Throws an exception if there is none.</summary>
    public static Template Require(string path) =>
        Find(path) ?? throw new InvalidOperationException(
            $"There is no template \"{path}\": a static Template field must carry the attribute [Template(\"{path}\")].");

    private static Template? CreateFromFamily(string path)
    {
        var end = path.LastIndexOf('/');
        return end > 0 && Families.TryGetValue(path[..end], out var create) ? create(path[(end + 1)..]) : null;
    }

    private static void Register(Dictionary<string, FieldInfo> into, string name, FieldInfo field)
    {
        if (!into.TryAdd(name, field))
            throw new InvalidOperationException(
                $"\"{name}\" names both {into[name].DeclaringType}.{into[name].Name} and {field.DeclaringType}.{field.Name}.");
    }
}
