using System.Text.Json;

namespace Nimbrel.Engine;

/// <summary>Small texts by key that outlive the game, beside the save. Written to disk on <see cref="Flush"/>.</summary>
public static class Preferences
{
    private const string DeviceKey = "device_id";
    private static readonly Lock Gate = new();
    private static SortedDictionary<string, string>? values;

    static Preferences() => Statics.OnReset(() => values = null);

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

    public static string? Get(string key)
    {
        lock (Gate) return Values.GetValueOrDefault(key);
    }

    public static void Set(string key, string value)
    {
        lock (Gate) Values[key] = value;
    }

    public static bool Has(string key)
    {
        lock (Gate) return Values.ContainsKey(key);
    }

    public static void Delete(string key)
    {
        lock (Gate) Values.Remove(key);
    }

    /// <summary>Whether all of them are on the disk now.</summary>
    public static bool Flush()
    {
        lock (Gate)
        {
            try
            {
                TwinFile.Write(FilePath, JsonSerializer.SerializeToUtf8Bytes(Values));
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
