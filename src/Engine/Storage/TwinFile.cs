namespace Nimbrel.Engine;

/// <summary>
/// The few files on which all others depend are kept twice. The copy is written first, so it is never older than the file
/// that it stands in for.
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

    /// <summary>What the file holds, or else its copy. One that cannot be read counts as missing while the other can.</summary>
    /// <param name="read">Answers none for a file that is missing or damaged.</param>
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
