using System.Runtime.InteropServices;

namespace Nimbrel.Engine;

/// <summary>Writes whole files or none: beside the old one, through to the disk, then over it.</summary>
public static partial class SafeFile
{
    /// <param name="flushFolder">Who writes many files into one folder may call <see cref="FlushFolder"/> once, after the last.</param>
    public static void Write(string path, ReadOnlySpan<byte> content, bool flushFolder = true)
    {
        var folder = Path.GetDirectoryName(path)!;
        Directory.CreateDirectory(folder);
        var beside = path + ".new";
        try
        {
            using (var file = new FileStream(beside, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0))
            {
                file.Write(content);
                file.Flush(flushToDisk: true);
            }
            File.Move(beside, path, overwrite: true);
        }
        catch
        {
            // On a full disk, half a file would take what room is left.
            File.Delete(beside);
            throw;
        }
        if (flushFolder) FlushFolder(folder);
    }

    /// <summary>
    /// Moves a damaged file or folder out of the way under a free name and answers where it is. On a disk that refuses that, it
    /// stays, so that the game can at least start.
    /// </summary>
    public static string SetAside(string path)
    {
        var aside = path + ".damaged";
        for (var n = 2; Path.Exists(aside); n++) aside = path + ".damaged" + n;
        try
        {
            Directory.Move(path, aside);
            return aside;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return path;
        }
    }

    /// <summary>On Unix a new name is on the disk only once its folder is; Windows sees to it by itself.</summary>
    public static void FlushFolder(string folder)
    {
        if (OperatingSystem.IsWindows()) return;
        var handle = Open(folder, flags: 0);
        if (handle < 0) return;
        _ = Flush(handle);
        _ = Close(handle);
    }

    [LibraryImport("libc", EntryPoint = "open", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Open(string path, int flags);

    [LibraryImport("libc", EntryPoint = "fsync")]
    private static partial int Flush(int handle);

    [LibraryImport("libc", EntryPoint = "close")]
    private static partial int Close(int handle);
}
