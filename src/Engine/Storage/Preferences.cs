using System.Text.Json;

namespace Nimbrel.Engine;

/// <summary>Key-value store for strings. Changes are only written to disk by <see cref="Flush"/>.</summary>
public static class Preferences
{
    private const string DeviceKey = "device_id";
    private static readonly Lock Gate = new();
    private static SortedDictionary<string, string>? values;

    /// <summary>Values read from the backup file. Not merged with those of the main file, because either file may be corrupt.</summary>
    private static SortedDictionary<string, string>? copyValues;

    static Preferences() => Statics.OnReset(() => values = copyValues = null);

    private static string FilePath => Path.Combine(App.DataFolder, "preferences.json");

    /// <summary>A random ID for this machine. It stays the same between runs.</summary>
    public static string DeviceId
    {
        get
        {
            lock (Gate)
            {
                if (Get(DeviceKey) is { } known) return known;
                var id = Guid.NewGuid().ToString("N");
                Set(DeviceKey, id);
                Flush();
                return id;
            }
        }
    }

    /// <summary>Reads the file, unless it has already been read. Throws an exception if it cannot be read.</summary>
    public static void InitializeIfNot()
    {
        lock (Gate) _ = Values;
    }

    public static string? Get(string key)
    {
        lock (Gate) return Values.GetValueOrDefault(key);
    }

    /// <summary>Returns a key's values in the file and in its backup, without duplicates.</summary>
    public static List<string> GetWithCopy(string key)
    {
        lock (Gate) return [.. new[] { Values, CopyValues }.Select(texts => texts.GetValueOrDefault(key)).OfType<string>().Distinct()];
    }

    public static void Set(string key, string value)
    {
        lock (Gate) Values[key] = CopyValues[key] = value;
    }

    public static bool Has(string key)
    {
        lock (Gate) return Values.ContainsKey(key);
    }

    public static void Delete(string key)
    {
        lock (Gate)
        {
            Values.Remove(key);
            CopyValues.Remove(key);
        }
    }

    /// <summary>Writes all values to disk. Returns false if that fails.</summary>
    public static bool Flush()
    {
        lock (Gate)
        {
            try
            {
                TwinFile.Write(FilePath, JsonSerializer.SerializeToUtf8Bytes(Values), JsonSerializer.SerializeToUtf8Bytes(CopyValues));
                return true;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Error($"Cannot save the preferences to {FilePath}: {error.Message}");
                return false;
            }
        }
    }

    private static SortedDictionary<string, string> Values => values ??= TwinFile.Read(FilePath, Load) ?? [];

    private static SortedDictionary<string, string> CopyValues => copyValues ??= LoadCopy() ?? new(Values);

    private static SortedDictionary<string, string>? LoadCopy()
    {
        // If neither the main file nor its backup can be read, this line throws. The exception must reach the caller.
        _ = Values;
        try
        {
            return Load(TwinFile.CopyOf(FilePath));
        }
        catch (UnreadableFileException)
        {
            return null;
        }
    }

    private static SortedDictionary<string, string>? Load(string path)
    {
        if (SafeFile.Read(path) is not { } content) return null;
        try
        {
            return JsonSerializer.Deserialize<SortedDictionary<string, string>>(content);
        }
        catch (JsonException error)
        {
            Log.Error($"{path} is damaged and was renamed to {SafeFile.RenameDamaged(path)}: {error.Message}");
            return null;
        }
    }
}
