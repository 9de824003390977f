using System.Reflection;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>
/// The form of all records in the older saves: the public fields of an object in the order of their declaration, without blanks,
/// and a missing text as an empty one.
/// </summary>
public static class RecordJson
{
    private static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyFields = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { KeepOnlyFields } },
    };

    public static string Write(object? record) => record is null ? "" : JsonSerializer.Serialize(record, record.GetType(), Options);

    /// <summary>None when the text is empty; an error when it is no such record.</summary>
    public static T? Read<T>(string? json) where T : class => string.IsNullOrWhiteSpace(json) ? null : JsonSerializer.Deserialize<T>(json, Options);

    /// <summary>
    /// Reads a record. Where there is none, the default takes its place and is saved at once; a text that cannot be read is first
    /// kept aside.
    /// </summary>
    /// <param name="complaint">For the log when the text cannot be read.</param>
    /// <param name="keepAside">Answers where the text is now.</param>
    internal static T? ReadOrDefault<T>(
        string complaint, Func<string?> read, Func<string> keepAside, Func<T?>? createDefaultData, Action<T> save) where T : class
    {
        string? problem = null;
        try
        {
            if (Read<T>(read()) is { } record) return record;
        }
        catch (Exception error)
        {
            problem = error.Message;
        }

        var made = CreateDefault(createDefaultData);
        if (problem is not null)
            Log.Error($"{complaint}{(made is null ? "" : $" (the old text is kept as {keepAside()})")}: {problem}");
        if (made is not null) save(made);
        return made;
    }

    /// <summary>A free name for a text that is kept aside.</summary>
    internal static string NameAside(string name, Func<string, bool> isTaken)
    {
        var aside = name + ".damaged";
        for (var n = 2; isTaken(aside); n++) aside = $"{name}.damaged{n}";
        return aside;
    }

    private static T? CreateDefault<T>(Func<T?>? createDefaultData) where T : class
    {
        try
        {
            return createDefaultData?.Invoke();
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return null;
        }
    }

    private static void KeepOnlyFields(JsonTypeInfo type)
    {
        if (type.Kind != JsonTypeInfoKind.Object) return;
        for (var i = type.Properties.Count - 1; i >= 0; i--)
        {
            var member = type.Properties[i];
            if (member.AttributeProvider is not FieldInfo) type.Properties.RemoveAt(i);
            else if (member.PropertyType == typeof(string) && member.Get is { } get) member.Get = record => get(record) ?? "";
        }
    }
}
