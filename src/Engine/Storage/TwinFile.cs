namespace Nimbrel.Engine;

/// <summary>
/// Stores a file together with a backup, for the few files that all others depend on. The backup is written first, so it is never older than the main
/// file.
/// </summary>
public static class TwinFile
{
    public static string CopyOf(string path) => path + ".copy";

    public static void Write(string path, ReadOnlySpan<byte> content) => Write(path, content, content);

    public static void Write(string path, ReadOnlySpan<byte> content, ReadOnlySpan<byte> copy)
    {
        SafeFile.Write(CopyOf(path), copy);
        SafeFile.Write(path, content);
    }

    /// <summary>
    /// Returns the content of the main file or, if that cannot be used, of the backup. Returns null if both are missing or corrupt. If neither can be
    /// used, but one of them is only locked, throws an exception, since that file may be intact.
    /// </summary>
    /// <param name="read">Reads one of the two files. Returns null if it is missing or corrupt.</param>
    public static T? Read<T>(string path, Func<string, T?> read)
    {
        UnreadableFileException? problem = null;
        foreach (var file in new[] { path, CopyOf(path) })
        {
            try
            {
                if (read(file) is { } found) return found;
            }
            catch (UnreadableFileException error)
            {
                problem ??= error;
            }
        }
        return problem is null ? default : throw problem;
    }
}
