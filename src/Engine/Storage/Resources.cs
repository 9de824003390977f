using System.Text.Json;

namespace Nimbrel.Engine;

/// <summary>
/// The game's built assets, found by exact path without extension, as in "Database/Ship Table", and by type.
/// A missing one answers none. Each loads once, except for texts and bytes: whoever asks for them makes something of them and keeps that.
/// </summary>
public static class Resources
{
    private static readonly Dictionary<Type, Func<string, object?>> Loaders = new()
    {
        [typeof(string)] = path => Read(path, ".json", ".txt") is { } file ? File.ReadAllText(file) : null,
        [typeof(byte[])] = path => Read(path, ".bytes", ".db", ".json", ".txt") is { } file ? File.ReadAllBytes(file) : null,
        [typeof(Template)] = Templates.Find,
        [typeof(Sprite)] = Art.Find,
        [typeof(Font)] = Font.Read,
        [typeof(SoundClip)] = SoundClip.Open,
        [typeof(SoundDatabase)] = SoundDatabase.Open,
    };

    private static readonly Dictionary<(Type, string), object> Cache = [];

    /// <summary>By top folder, which is read when something in it is asked for: the game starts without its thousands of battle files.</summary>
    private static readonly Dictionary<string, Dictionary<string, List<string>>> Index = [];

    /// <summary>For data files: fields count, names are as in the file, and comments are welcome.</summary>
    public static JsonSerializerOptions Json { get; } = new()
    {
        IncludeFields = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
    };

    /// <summary>Reads a JSON text that stands inside a data file, by the same rules as the file.</summary>
    public static JsonElement ParseJson(string text) => JsonElement.Parse(text, JsonText.DataFile);

    /// <summary>The folder that the asset builder filled.</summary>
    public static string Root
    {
        get;
        set
        {
            lock (Cache)
            {
                field = value;
                Index.Clear();
                Cache.Clear();
            }
        }
    } = FindRoot();

    public static T? Load<T>(string path) where T : class
    {
        lock (Cache)
        {
            if (Cache.TryGetValue((typeof(T), path), out var known)) return (T)known;
            var loaded = Loaders.TryGetValue(typeof(T), out var load) ? (T?)load(path) : LoadJson<T>(path);
            if (loaded is not (null or string or byte[])) Cache[(typeof(T), path)] = loaded;
            return loaded;
        }
    }

    /// <summary>The paths of all files below a folder such as "Database".</summary>
    public static IEnumerable<string> List(string folder)
    {
        lock (Cache)
        {
            var start = folder.TrimEnd('/') + "/";
            return FilesBeside(start).Keys.Where(path => path.StartsWith(start, StringComparison.Ordinal)).Order(StringComparer.Ordinal).ToList();
        }
    }

    /// <summary>The file behind a resource path, with the first of these extensions that exists.</summary>
    public static string? FileOf(string path, params ReadOnlySpan<string> extensions)
    {
        lock (Cache) return Read(path, extensions);
    }

    /// <summary>Beside the program when it was published, else where the build puts it.</summary>
    private static string FindRoot()
    {
        var beside = Path.Combine(AppContext.BaseDirectory, "assets");
        if (Directory.Exists(beside)) return beside;
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
            if (Path.Combine(at.FullName, "build", "assets") is var built && Directory.Exists(built)) return built;
        return beside;
    }

    private static T? LoadJson<T>(string path) where T : class
    {
        if (Read(path, ".json") is not { } file) return null;
        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllText(file), Json);
        }
        catch (JsonException error)
        {
            throw new InvalidDataException($"\"{path}\" is no valid {typeof(T).Name}: {error.Explain()}", error);
        }
    }

    private static string? Read(string path, params ReadOnlySpan<string> extensions)
    {
        if (!FilesBeside(path).TryGetValue(path, out var files)) return null;
        foreach (var extension in extensions)
            foreach (var file in files)
                if (file.EndsWith(extension, StringComparison.Ordinal)) return file;
        return null;
    }

    /// <summary>All files in the top folder of this path, by their own paths.</summary>
    private static Dictionary<string, List<string>> FilesBeside(string path)
    {
        var folder = path.IndexOf('/') is > 0 and var end ? path[..end] : "";
        if (!Index.TryGetValue(folder, out var files)) Index[folder] = files = ReadFolder(folder);
        return files;
    }

    private static Dictionary<string, List<string>> ReadFolder(string name)
    {
        var found = new Dictionary<string, List<string>>(StringComparer.Ordinal);
        var folder = Path.Combine(Root, name);
        if (!Directory.Exists(folder)) return found;
        var depth = name.Length > 0 ? SearchOption.AllDirectories : SearchOption.TopDirectoryOnly;
        foreach (var file in Directory.EnumerateFiles(folder, "*", depth))
        {
            var path = Path.ChangeExtension(Path.GetRelativePath(Root, file), null).Replace('\\', '/');
            if (!found.TryGetValue(path, out var files)) found[path] = files = [];
            files.Add(file);
        }
        return found;
    }
}
