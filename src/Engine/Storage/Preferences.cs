using System.Text.Json;

namespace Nimbrel.Engine;

/// <summary>Small texts by key that outlive the game, beside the save. Written to disk on <see cref="Flush"/>.</summary>
public static class Preferences
{
    private const string DeviceKey = "device_id";
    private static readonly Lock Gate = new();
    private static SortedDictionary<string, string>? values;

    /// <summary>
    /// What the copy of the file holds. The two differ where a letter was damaged, and nobody can tell in which of them: so each keeps
    /// its own text until the key is written anew.
    /// </summary>
    private static SortedDictionary<string, string>? copied;

    static Preferences() => Statics.OnReset(() => values = copied = null);

    private static string FilePath => Path.Combine(App.DataFolder, "preferences.json");

    /// <summary>The same text on every start on this machine, and on no other one.</summary>
    public static string DeviceId
    {
        get
        {
            lock (Gate)
            {
                if (Get(DeviceKey) is { } known) return known;
                var made = Guid.NewGuid().ToString("N");
                Set(DeviceKey, made);
                Flush();
                return made;
            }
        }
    }

    /// <summary>Reads them now, which is an error when the disk refuses it.</summary>
    public static void InitializeIfNot()
    {
        lock (Gate) _ = Values;
    }

    public static string? Get(string key)
    {
        lock (Gate) return Values.GetValueOrDefault(key);
    }

    /// <summary>The text and, where its copy differs, that of the copy: for what can be tried.</summary>
    public static List<string> GetWithCopy(string key)
    {
        lock (Gate) return [.. new[] { Values, Copied }.Select(texts => texts.GetValueOrDefault(key)).OfType<string>().Distinct()];
    }

    public static void Set(string key, string value)
    {
        lock (Gate) Values[key] = Copied[key] = value;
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
            Copied.Remove(key);
        }
    }

    /// <summary>Whether all of them are on the disk now.</summary>
    public static bool Flush()
    {
        lock (Gate)
        {
            try
            {
                TwinFile.Write(FilePath, JsonSerializer.SerializeToUtf8Bytes(Values), JsonSerializer.SerializeToUtf8Bytes(Copied));
                return true;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Error($"Preferences not saved to {FilePath}: {error.Message}");
                return false;
            }
        }
    }

    private static SortedDictionary<string, string> Values => values ??= TwinFile.Read(FilePath, Load) ?? [];

    private static SortedDictionary<string, string> Copied => copied ??= LoadCopy() ?? new(Values);

    private static SortedDictionary<string, string>? LoadCopy()
    {
        // First the file, whose copy may be all that there is.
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
            Log.Error($"{path} is damaged and was set aside as {SafeFile.SetAside(path)}: {error.Message}");
            return null;
        }
    }
}
