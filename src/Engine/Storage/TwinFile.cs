namespace Nimbrel.Engine;

/// <summary>Stores a file with a backup, for the few files that all others depend on.</summary>
public static class TwinFile
{
    public static string CopyOf(string path) => path + ".copy";

    public static void Write(string path, ReadOnlySpan<byte> content) => Write(path, content, content);

    public static void Write(string path, ReadOnlySpan<byte> content, ReadOnlySpan<byte> copy)
    {
        // The backup comes first, so that it is never older than the main file.
        SafeFile.Write(CopyOf(path), copy);
        SafeFile.Write(path, content);
    }

    /// <summary>Reads the file or its backup. Returns null if both are missing or corrupt.</summary>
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
        // Throw instead of returning null, which would mean that there is no file. The file may only be temporarily unreadable.
        return problem is null ? default : throw problem;
    }
}
