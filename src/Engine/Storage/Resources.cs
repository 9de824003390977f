using System.Text.Json;

namespace Nimbrel.Engine;

/// <summary>Loads the game's built assets. Paths have no extension, for example "Database/Ship Table".</summary>
public static class Resources
{
    private static readonly Dictionary<Type, Func<string, object?>> Loaders = new()
    {
        [typeof(string)] = path => FindFile(path, ".json", ".txt") is { } file ? File.ReadAllText(file) : null,
        [typeof(byte[])] = path => FindFile(path, ".bytes", ".db", ".json", ".txt") is { } file ? File.ReadAllBytes(file) : null,
        [typeof(Template)] = Templates.Find,
        [typeof(Sprite)] = Art.Find,
        [typeof(Font)] = Font.Read,
        [typeof(SoundClip)] = SoundClip.Open,
        [typeof(SoundDatabase)] = SoundDatabase.Open,
    };

    private static readonly Dictionary<(Type, string), object> Cache = [];

    /// <summary>Files by top-level folder, then by resource path. Folders are listed on first use, since listing all is slow.</summary>
    private static readonly Dictionary<string, Dictionary<string, List<string>>> Index = [];

    /// <summary>Options for data files: fields are included, and comments and trailing commas are allowed.</summary>
    public static JsonSerializerOptions Json { get; } = new()
    {
        IncludeFields = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
    };

    /// <summary>Parses JSON that is stored as a string inside a data file.</summary>
    public static JsonElement ParseJson(string text) => JsonElement.Parse(text, JsonText.DataFile);

    /// <summary>Folder from which the assets are loaded.</summary>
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

    /// <summary>Returns the resource paths of all files in a folder such as "Database" and its subfolders.</summary>
    public static IEnumerable<string> List(string folder)
    {
        lock (Cache)
        {
            var start = folder.TrimEnd('/') + "/";
            return ListTopFolder(start).Keys.Where(path => path.StartsWith(start, StringComparison.Ordinal)).Order(StringComparer.Ordinal).ToList();
        }
    }

    /// <summary>Returns the file for a resource path, or null if there is none. The extensions are tried in the given order.</summary>
    public static string? FileOf(string path, params ReadOnlySpan<string> extensions)
    {
        lock (Cache) return FindFile(path, extensions);
    }

    /// <summary>Returns the assets folder of the published program or, during development, of the build.</summary>
    private static string FindRoot()
    {
        var publishedFolder = Path.Combine(AppContext.BaseDirectory, "assets");
        if (Directory.Exists(publishedFolder)) return publishedFolder;
        for (var parent = new DirectoryInfo(AppContext.BaseDirectory); parent is not null; parent = parent.Parent)
            if (Path.Combine(parent.FullName, "build", "assets") is var built && Directory.Exists(built)) return built;
        return publishedFolder;
    }

    private static T? LoadJson<T>(string path) where T : class
    {
        if (FindFile(path, ".json") is not { } file) return null;
        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllText(file), Json);
        }
        catch (JsonException error)
        {
            throw new InvalidDataException($"\"{path}\" is not a valid {typeof(T).Name}: {error.Explain()}", error);
        }
    }

    private static string? FindFile(string path, params ReadOnlySpan<string> extensions)
    {
        if (!ListTopFolder(path).TryGetValue(path, out var files)) return null;
        foreach (var extension in extensions)
            foreach (var file in files)
                if (file.EndsWith(extension, StringComparison.Ordinal)) return file;
        return null;
    }

    /// <summary>Returns all files in the path's top-level folder, grouped by resource path, which has no extension.</summary>
    private static Dictionary<string, List<string>> ListTopFolder(string path)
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
