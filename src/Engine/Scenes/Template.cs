using System.Numerics;
using System.Reflection;

namespace Nimbrel.Engine;

/// <summary>A function that builds a scene object. The static field that holds it is its identity.</summary>
public abstract class Template
{
    private readonly Func<SceneObject> build;
    private SceneObject? prototype;

    private protected Template(Func<SceneObject> build) => this.build = build;

    /// <summary>The resource path, when the template was found by one.</summary>
    public string? Path { get; internal set; }

    /// <summary>One object built once for looking inside; it never enters a scene.</summary>
    public SceneObject PrototypeObject => prototype ??= build();

    /// <summary>Builds a new object that is in no scene yet.</summary>
    public SceneObject Build() => build();

    /// <summary>Builds a new object and places it, by its place in the world, before it wakes in the running scene or below a parent.</summary>
    public SceneObject CreateObject(Vector2? position = null, float? rotation = null, SceneObject? parent = null)
    {
        var made = build();
        if (parent is not null)
        {
            // Below a parent that is only built, the object waits with it.
            made.Transform.MarkDirty();
            if (position is { } at)
            {
                made.Transform.LocalPosition = parent.Transform.InverseTransformPoint(at);
                // An interface element's place will count from its anchors.
                if (made.Rect is { } rect && parent.Rect is { } above) made.Transform.LocalPosition -= rect.OriginIn(above);
            }
            if (rotation is { } turn) made.Transform.LocalRotation = parent.Transform.InverseTransformRotation(turn);
            parent.Add(made);
            return made;
        }
        if (position is { } place) made.Transform.LocalPosition = place;
        if (rotation is { } angle) made.Transform.LocalRotation = angle;
        Scenes.Current.Add(made);
        return made;
    }

    public override string ToString() => Path ?? PrototypeObject.Name;
}

/// <summary>A template whose root carries a T, which is what creating one answers.</summary>
public sealed class Template<T>(Func<SceneObject> build) : Template(build) where T : class
{
    public T Prototype => PrototypeObject.Require<T>();

    public T Create(Vector2? position = null, float? rotation = null, SceneObject? parent = null) =>
        CreateObject(position, rotation, parent).Require<T>();
}

/// <summary>Makes a static template field reachable by a resource path such as "Enemy/scout".</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TemplateAttribute(string path) : Attribute
{
    public string Path { get; } = path;
}

/// <summary>Finds templates and scenes by name in the assemblies that the program hands over.</summary>
public static class Templates
{
    private static readonly Dictionary<string, FieldInfo> ByPath = new(StringComparer.Ordinal);
    private static readonly Dictionary<string, FieldInfo> ScenesByName = new(StringComparer.Ordinal);
    private static readonly Dictionary<string, Func<string, Template?>> Families = new(StringComparer.Ordinal);
    private static readonly HashSet<Assembly> Known = [];

    public static IEnumerable<string> Paths => ByPath.Keys;

    internal static IReadOnlyDictionary<string, FieldInfo> SceneFields => ScenesByName;

    /// <summary>Registers every [Template] and [Scene] field of an assembly; nothing is built yet.</summary>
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

    /// <summary>Templates that are made from data: the function gets the name behind the folder. Resources.Load keeps what it made.</summary>
    public static void AddFamily(string folder, Func<string, Template?> make) => Families[folder] = make;

    /// <summary>The registered templates of one assembly.</summary>
    public static IEnumerable<Template> In(Assembly assembly) =>
        ByPath.Where(x => x.Value.DeclaringType!.Assembly == assembly).Select(x => Require(x.Key));

    /// <summary>The template at exactly this path, or none.</summary>
    public static Template? Find(string path)
    {
        var template = ByPath.TryGetValue(path, out var field) ? (Template)field.GetValue(null)! : MakeOfFamily(path);
        template?.Path ??= path;
        return template;
    }

    /// <summary>The template at this path, which the game cannot do without.</summary>
    public static Template Require(string path) =>
        Find(path) ?? throw new InvalidOperationException(
            $"There is no template \"{path}\": a static Template field must carry the attribute [Template(\"{path}\")].");

    private static Template? MakeOfFamily(string path)
    {
        var end = path.LastIndexOf('/');
        return end > 0 && Families.TryGetValue(path[..end], out var make) ? make(path[(end + 1)..]) : null;
    }

    private static void Register(Dictionary<string, FieldInfo> into, string name, FieldInfo field)
    {
        if (!into.TryAdd(name, field))
            throw new InvalidOperationException(
                $"\"{name}\" names both {into[name].DeclaringType}.{into[name].Name} and {field.DeclaringType}.{field.Name}.");
    }
}
