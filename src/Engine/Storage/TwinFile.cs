namespace Nimbrel.Engine;

/// <summary>Stores a file with a backup.</summary>
public static class TwinFile
{
    public static string CopyOf(string path) => path + ".copy";

    /// <summary>True if the file or its backup exists.</summary>
    public static bool Exists(string path) => File.Exists(path) || File.Exists(CopyOf(path));

    /// <summary>True if both the file and its backup exist.</summary>
    public static bool IsComplete(string path) => File.Exists(path) && File.Exists(CopyOf(path));

    /// <inheritdoc cref="SafeFile.Write"/>
    public static void Write(string path, ReadOnlySpan<byte> content, bool flushFolder = true) => Write(path, content, content, flushFolder);

    /// <inheritdoc cref="SafeFile.Write"/>
    public static void Write(string path, ReadOnlySpan<byte> content, ReadOnlySpan<byte> copy, bool flushFolder = true)
    {
        // Write the backup first. It is then never older than the main file and can replace it without losing changes.
        SafeFile.Write(CopyOf(path), copy, flushFolder);
        SafeFile.Write(path, content, flushFolder);
    }

    public static void Delete(string path)
    {
        SafeFile.Delete(CopyOf(path));
        SafeFile.Delete(path);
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
        // If reading failed, throw an exception: null would mean that there is no file.
        return problem is null ? default : throw problem;
    }
}
