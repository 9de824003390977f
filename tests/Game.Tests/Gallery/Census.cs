using System.Reflection;
using Nimbrel.SaveGameSystem;

namespace Game.Tests.Gallery;

/// <summary>Counts all objects reachable from static fields, by type. Growing counts reveal leaks.</summary>
internal sealed class Census
{
    private static readonly Dictionary<Type, FieldInfo[]> Fields = [];

    private readonly Dictionary<object, (object? Holder, FieldInfo? Field)> holders = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<Type, (int Count, object Last)> kinds = [];
    private readonly Stack<object> pending = new();

    public Census()
    {
        foreach (var field in StaticFields()) Visit(field.GetValue(null), null, field);
        while (pending.TryPop(out var next))
        {
            if (next is Array array)
            {
                foreach (var item in array) Visit(item, next, null);
                continue;
            }
            foreach (var field in FieldsOf(next.GetType())) Visit(field.GetValue(next), next, field);
        }
    }

    /// <summary>Returns the types with more objects than in an earlier census.</summary>
    public IEnumerable<Type> GrownSince(Census before) =>
        from kind in kinds
        where kind.Value.Count > before.kinds.GetValueOrDefault(kind.Key).Count
        select kind.Key;

    /// <summary>Returns the number of objects of a type, and the reference path to one of them.</summary>
    public string Describe(Type kind) => $"{kind}: {kinds[kind].Count}, such as {PathTo(kinds[kind].Last)}";

    private void Visit(object? x, object? holder, FieldInfo? field)
    {
        // Of these, saved nodes stay in memory on purpose, and the number of CancellationTokenSources depends on thread timing.
        if (x is null or CancellationTokenSource or string or MemberInfo or Assembly or Module or Pointer or Thread or LogEntry or SGNode) return;
        var type = x.GetType();
        if (!HoldsObjects(type.IsArray ? type.GetElementType()! : type) || !holders.TryAdd(x, (holder, field))) return;
        pending.Push(x);
        if (IsOurs(type.Assembly) && !type.IsValueType) kinds[type] = (kinds.GetValueOrDefault(type).Count + 1, x);
    }

    private string PathTo(object x)
    {
        var path = "";
        for (object? current = x; current is not null; current = holders[current].Holder)
            if (holders[current].Field is { } field) path = $"{(field.IsStatic ? field.DeclaringType!.Name : "")}.{field.Name}{path}";
        return path;
    }

    private static IEnumerable<FieldInfo> StaticFields() =>
        from assembly in AppDomain.CurrentDomain.GetAssemblies()
        where IsOurs(assembly)
        from type in assembly.GetTypes()
        where !type.ContainsGenericParameters
        from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        where !field.IsLiteral && HoldsObjects(field.FieldType)
        select field;

    private static bool IsOurs(Assembly assembly) =>
        assembly.GetName().Name is { } name && (name.StartsWith("Nimbrel.") || name.StartsWith("Vantoria."));

    private static FieldInfo[] FieldsOf(Type type)
    {
        if (Fields.TryGetValue(type, out var known)) return known;
        var all = new List<FieldInfo>();
        for (var current = type; current is not null; current = current.BaseType)
            all.AddRange(current.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                .Where(x => HoldsObjects(x.FieldType)));
        return Fields[type] = [.. all];
    }

    private static bool HoldsObjects(Type type) =>
        !type.IsPrimitive && !type.IsEnum && !type.IsPointer && !type.IsFunctionPointer && !type.IsByRefLike && type != typeof(string)
        && (!type.IsValueType || FieldsOf(type).Length > 0);
}
