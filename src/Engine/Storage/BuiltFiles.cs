using System.Globalization;

namespace Nimbrel.Engine;

/// <summary>
/// Checks the files written by the asset builder. A stamp file beside each folder lists its files, so that missing and truncated ones can be
/// detected.
/// </summary>
public static class BuiltFiles
{
    /// <summary>Returns the path of the stamp file, which lists the files of a built folder such as "Art" or "Nimbrel/Database".</summary>
    public static string GetStampPath(string root, string folder) => Path.Combine(root, $".{folder.Replace('/', '.')}.stamp");

    /// <summary>
    /// Lists all files in the folder and its subfolders, one per line: the relative path, with "/" on all systems, and the length in bytes.
    /// </summary>
    public static string ListFiles(string folder) => !Directory.Exists(folder) ? "" : string.Concat(
        new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories).OrderBy(file => file.FullName, StringComparer.Ordinal)
            .Select(file => $"\n{Path.GetRelativePath(folder, file.FullName).Replace('\\', '/')} {file.Length}"));

    /// <summary>Returns the files that are listed in a stamp file, but are missing or have a different length.</summary>
    public static List<string> FindDamaged(string root)
    {
        var damaged = new List<string>();
        foreach (var stamp in Directory.EnumerateFiles(root, "*.stamp"))
        {
            var folder = Path.GetFileNameWithoutExtension(stamp)[1..].Replace('.', '/');
            foreach (var line in File.ReadLines(stamp).Skip(1))
            {
                // If the stamp file itself is truncated, the file size may be missing from its last line.
                var space = Math.Max(0, line.LastIndexOf(' '));
                var file = new FileInfo(Path.Combine(root, folder, line[..space]));
                var isComplete = file.Exists && long.TryParse(line[space..], CultureInfo.InvariantCulture, out var length) && file.Length == length;
                if (!isComplete) damaged.Add($"{folder}/{line[..space]}");
            }
        }
        return damaged;
    }
}
