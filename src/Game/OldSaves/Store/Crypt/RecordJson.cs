using System.Reflection;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>Reads and writes the fields of legacy records as JSON, but not their properties. Null strings are written as empty ones.</summary>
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

    /// <summary>Parses a record. Returns null for an empty string. Throws if the string is invalid.</summary>
    public static T? Read<T>(string? json) where T : class => string.IsNullOrWhiteSpace(json) ? null : JsonSerializer.Deserialize<T>(json, Options);

    /// <summary>Loads a record. If it is missing or unreadable, saves and returns the default.</summary>
    /// <param name="errorPrefix">Start of the error message.</param>
    /// <param name="keepUnreadable">Keeps the unreadable string under another name, and returns that name.</param>
    internal static T? ReadOrDefault<T>(
        string errorPrefix, Func<string?> read, Func<string> keepUnreadable, Func<T?>? createDefaultData, Action<T> save) where T : class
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

        var created = CreateDefault(createDefaultData);
        if (problem is not null)
            Log.Error($"{errorPrefix}{(created is null ? "" : $" (the old text is kept as {keepUnreadable()})")}: {problem}");
        if (created is not null) save(created);
        return created;
    }

    /// <summary>Returns an unused name under which an unreadable string can be kept.</summary>
    internal static string GetBackupName(string name, Func<string, bool> isTaken)
    {
        var backupName = name + ".damaged";
        for (var n = 2; isTaken(backupName); n++) backupName = $"{name}.damaged{n}";
        return backupName;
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
