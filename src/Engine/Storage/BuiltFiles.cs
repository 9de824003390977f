using System.Globalization;

namespace Nimbrel.Engine;

/// <summary>
/// What the asset builder made, as it notes it in a stamp beside each folder: by that it and the game see what went missing or was cut short.
/// </summary>
public static class BuiltFiles
{
    /// <summary>The stamp of a folder such as "Art" or "Nimbrel/Database".</summary>
    public static string StampOf(string root, string folder) => Path.Combine(root, $".{folder.Replace('/', '.')}.stamp");

    /// <summary>A line for each file below the folder: its path there, the same on every system, and its length.</summary>
    public static string ListOf(string folder) => !Directory.Exists(folder) ? "" : string.Concat(
        new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories).OrderBy(file => file.FullName, StringComparer.Ordinal)
            .Select(file => $"\n{Path.GetRelativePath(folder, file.FullName).Replace('\\', '/')} {file.Length}"));

    /// <summary>The noted files that are not as they were made.</summary>
    public static List<string> FindDamaged(string root)
    {
        var damaged = new List<string>();
        foreach (var stamp in Directory.EnumerateFiles(root, "*.stamp"))
        {
            var folder = Path.GetFileNameWithoutExtension(stamp)[1..].Replace('.', '/');
            foreach (var line in File.ReadLines(stamp).Skip(1))
            {
                // The stamp itself may be cut short, too.
                var space = Math.Max(0, line.LastIndexOf(' '));
                var file = new FileInfo(Path.Combine(root, folder, line[..space]));
                var isWhole = file.Exists && long.TryParse(line[space..], CultureInfo.InvariantCulture, out var length) && file.Length == length;
                if (!isWhole) damaged.Add($"{folder}/{line[..space]}");
            }
        }
        return damaged;
    }
}
