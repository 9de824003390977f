using System.Globalization;

namespace Nimbrel.Engine;

/// <summary>Detects missing and truncated files in the folders written by the asset builder.</summary>
public static class BuiltFiles
{
    /// <summary>Returns the path of a folder's stamp file, which lists the folder's files.</summary>
    public static string GetStampPath(string root, string folder) => Path.Combine(root, $".{folder.Replace('/', '.')}.stamp");

    /// <summary>Returns one line for each file in a folder, with its relative path and length.</summary>
    public static string ListFiles(string folder) => !Directory.Exists(folder) ? "" : string.Concat(
        new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories).OrderBy(file => file.FullName, StringComparer.Ordinal)
            .Select(file => $"\n{Path.GetRelativePath(folder, file.FullName).Replace('\\', '/')} {file.Length}"));

    /// <summary>Returns the asset builder's output files that are missing or incomplete.</summary>
    public static List<string> FindDamaged(string root)
    {
        var damaged = new List<string>();
        foreach (var stamp in Directory.EnumerateFiles(root, "*.stamp"))
        {
            var folder = Path.GetFileNameWithoutExtension(stamp)[1..].Replace('.', '/');
            foreach (var line in File.ReadLines(stamp).Skip(1))
            {
                // Each line is a path and its file's size. If the stamp file is truncated, the last line may lack the size.
                var space = Math.Max(0, line.LastIndexOf(' '));
                var file = new FileInfo(Path.Combine(root, folder, line[..space]));
                var isComplete = file.Exists && long.TryParse(line[space..], CultureInfo.InvariantCulture, out var length) && file.Length == length;
                if (!isComplete) damaged.Add($"{folder}/{line[..space]}");
            }
        }
        return damaged;
    }
}
