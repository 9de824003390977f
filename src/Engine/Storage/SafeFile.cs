using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine;

/// <summary>
/// Thrown if a file can be neither read nor renamed. The game must then exit, since saving default values would overwrite the file.
/// </summary>
public sealed class UnreadableFileException(string path, Exception cause)
    : IOException($"{path} cannot be read: {cause.Message.TrimEnd('.')}. The game stops here, so that nothing in it is lost.", cause);

/// <summary>Writes a file completely or not at all: a new file is written to disk first and then replaces the old one.</summary>
public static partial class SafeFile
{
    private static readonly TimeSpan ReadRetryTime = TimeSpan.FromSeconds(1);

    /// <summary>Time for which replacing or deleting a file is retried while a virus scanner or backup program has it open.</summary>
    private static readonly TimeSpan LockRetryTime = TimeSpan.FromMilliseconds(250);

    /// <summary>True if another program has locked the file. These are the error codes of Linux, macOS and Windows.</summary>
    public static bool IsLocked(Exception error) => error.HResult is 11 or 35 or unchecked((int)0x80070020) or unchecked((int)0x80070021);

    /// <summary>
    /// True if the file itself is corrupt, or if there is a folder in its place. False if the file may be intact but cannot be opened: another
    /// program has locked it, too many files are open (error codes 23 and 24 on Unix), or the player has no permission.
    /// </summary>
    private static bool IsDamage(string path, Exception error) =>
        error is UnauthorizedAccessException ? Directory.Exists(path) : !IsLocked(error) && error.HResult is not (23 or 24);

    /// <summary>
    /// Returns the content, or null if the file does not exist. A corrupt file is renamed and treated as missing. If the file is locked or cannot be
    /// renamed, reading is retried for a second before an exception is thrown.
    /// </summary>
    /// <param name="canSetAside">False if other files depend on this one. A corrupt file then causes an exception instead of being renamed.</param>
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

    /// <summary>Replaces a file with a new one that has been written completely.</summary>
    public static void Replace(string path, string newPath)
    {
        RenameBlockingFolder(path);
        RetryWhileLocked(() => File.Move(newPath, path, overwrite: true));
    }

    public static void Delete(string path) => RetryWhileLocked(() => File.Delete(path));

    /// <summary>
    /// Performs a file operation. On Windows, replacing or deleting a file fails while another program has it open, so the operation is retried for a
    /// moment.
    /// </summary>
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

    /// <summary>
    /// Renames a corrupt file (or a folder that has the file's name) and returns the new path. If renaming fails, returns the old path, so that the
    /// game can still start.
    /// </summary>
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

    /// <summary>Renames a folder that blocks the path of a file, since every write to the file would fail.</summary>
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

    /// <summary>
    /// Flushes a folder to disk. On Unix, a new file may be lost in a power failure until this is done; Windows does it automatically.
    /// </summary>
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
