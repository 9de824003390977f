using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine;

/// <summary>Thrown if an existing file cannot be read. The game must exit instead of overwriting it.</summary>
public sealed class UnreadableFileException(string path, Exception cause)
    : IOException($"{path} cannot be read: {cause.Message.TrimEnd('.')}. The game stops here, so that nothing in it is lost.", cause);

/// <summary>Reads and writes files. A crash never leaves a half-written file.</summary>
public static partial class SafeFile
{
    private static readonly TimeSpan ReadRetryTime = TimeSpan.FromSeconds(1);

    /// <summary>Time for which a write, move or deletion is retried while another program has the file open.</summary>
    private static readonly TimeSpan LockRetryTime = TimeSpan.FromMilliseconds(250);

    /// <summary>True if another program has locked the file. The codes cover Linux, macOS and Windows.</summary>
    public static bool IsLocked(Exception error) => error.HResult is 11 or 35 or unchecked((int)0x80070020) or unchecked((int)0x80070021);

    /// <summary>True if the file is corrupt or a folder has its name, false if it merely cannot be opened at the moment.</summary>
    private static bool IsDamage(string path, Exception error) =>
        // Error codes 23 and 24 mean too many open files on Unix, so this file is not necessarily corrupt.
        error is UnauthorizedAccessException ? Directory.Exists(path) : !IsLocked(error) && error.HResult is not (23 or 24);

    /// <summary>Returns the content. Null if the file does not exist, or was corrupt and has been renamed.</summary>
    /// <param name="canSetAside">False if a corrupt file must not be renamed. An exception is thrown instead.</param>
    public static byte[]? Read(string path, bool canSetAside = true)
    {
        var start = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                return File.ReadAllBytes(path);
            }
            catch (Exception error) when (error is FileNotFoundException or DirectoryNotFoundException)
            {
                return null;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                if (canSetAside && IsDamage(path, error) && RenameDamaged(path) is var renamedPath && renamedPath != path)
                {
                    Log.Error($"{path} is damaged and was renamed to {renamedPath}: {error.Message}");
                    return null;
                }
                if (Stopwatch.GetElapsedTime(start) > ReadRetryTime) throw new UnreadableFileException(path, error);
            }
            Thread.Sleep(50);
        }
    }

    /// <param name="flushFolder">False if the caller writes many files and calls <see cref="FlushFolder"/> once at the end.</param>
    public static void Write(string path, ReadOnlySpan<byte> content, bool flushFolder = true)
    {
        var folder = Path.GetDirectoryName(path)!;
        Directory.CreateDirectory(folder);
        var newPath = path + ".new";
        try
        {
            using (var file = new FileStream(newPath, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0))
            {
                file.Write(content);
                file.Flush(flushToDisk: true);
            }
            Replace(path, newPath);
        }
        catch
        {
            // On a full disk, an incomplete file would use up the remaining space.
            Delete(newPath);
            throw;
        }
        if (flushFolder) FlushFolder(folder);
    }

    /// <summary>Replaces a file with the one at <paramref name="newPath"/>, which must already be complete.</summary>
    public static void Replace(string path, string newPath)
    {
        RenameBlockingFolder(path);
        RetryWhileLocked(() => File.Move(newPath, path, overwrite: true));
    }

    public static void Delete(string path) => RetryWhileLocked(() => File.Delete(path));

    /// <summary>Retries a change for a moment, since on Windows another program may have the file open.</summary>
    private static void RetryWhileLocked(Action change)
    {
        var start = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                change();
                return;
            }
            catch (Exception error) when (OperatingSystem.IsWindows() && (IsLocked(error) || error is UnauthorizedAccessException)
                && Stopwatch.GetElapsedTime(start) < LockRetryTime)
            {
                Thread.Sleep(10);
            }
        }
    }

    /// <summary>Renames a corrupt file and returns the new path, or the old one if that fails.</summary>
    public static string RenameDamaged(string path)
    {
        var renamedPath = GetFreePath(path + ".damaged");
        try
        {
            Directory.Move(path, renamedPath);
            return renamedPath;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return path;
        }
    }

    /// <summary>Renames a folder that occupies the file's path, because no file could be written there.</summary>
    public static void RenameBlockingFolder(string path)
    {
        if (Directory.Exists(path)) Log.Error($"{path} is damaged: it is a folder instead of a file. It was renamed to {RenameDamaged(path)}");
    }

    /// <summary>Returns the path or, if it is taken, the path with the lowest free number appended.</summary>
    public static string GetFreePath(string path)
    {
        var free = path;
        for (var n = 2; Path.Exists(free); n++) free = path + n;
        return free;
    }

    /// <summary>Flushes a folder to disk. On Unix, a power failure could otherwise remove new files.</summary>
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
