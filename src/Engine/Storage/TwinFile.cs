namespace Nimbrel.Engine;

/// <summary>
/// Stores the few files on which all others depend, each with a copy. The copy is written first, so it is never older than the file that it may have
/// to replace.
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
    /// Returns the content of the file, else that of its copy, or null if both are missing or damaged. Throws an exception if one of them cannot be
    /// read and the other has no content.
    /// </summary>
    /// <param name="read">Returns null for a file that is missing or damaged.</param>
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
