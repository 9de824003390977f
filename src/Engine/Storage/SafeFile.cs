using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine;

/// <summary>A file that the disk neither reads nor lets go. Whoever took defaults instead would write over what it holds.</summary>
public sealed class UnreadableFileException(string path, Exception why)
    : IOException($"{path} cannot be read: {why.Message.TrimEnd('.')}. The game stops here, so that nothing in it is lost.", why);

/// <summary>Writes whole files or none: beside the old one, through to the disk, then over it.</summary>
public static partial class SafeFile
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(1);

    /// <summary>A virus scanner or a backup looks at a file for less.</summary>
    private static readonly TimeSpan Glance = TimeSpan.FromMilliseconds(250);

    /// <summary>Whether another program has the file open and shares it with nobody: by the numbers of Linux, macOS and Windows.</summary>
    public static bool IsHeld(Exception error) => error.HResult is 11 or 35 or unchecked((int)0x80070020) or unchecked((int)0x80070021);

    /// <summary>
    /// Whether the file itself is at fault. It is not when the player may not read it, as after one start under another name, when another
    /// program holds it, nor when too many files are open, which Unix tells by these numbers. A folder in a file's place is refused like a
    /// file that he may not read.
    /// </summary>
    private static bool IsDamage(string path, Exception error) =>
        error is UnauthorizedAccessException ? Directory.Exists(path) : !IsHeld(error) && error.HResult is not (23 or 24);

    /// <summary>
    /// The content, or none when there is no such file. One that the disk cannot read is set aside and counts as missing; where
    /// that is impossible too, it may become readable within a second.
    /// </summary>
    /// <param name="canSetAside">Not for a file without which others are worth nothing.</param>
    public static byte[]? Read(string path, bool canSetAside = true)
    {
        var begin = Stopwatch.GetTimestamp();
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
                if (canSetAside && IsDamage(path, error) && SetAside(path) is var aside && aside != path)
                {
                    Log.Error($"{path} is damaged and is kept as {aside}. {error.Message}");
                    return null;
                }
                if (Stopwatch.GetElapsedTime(begin) > Patience) throw new UnreadableFileException(path, error);
            }
            Thread.Sleep(50);
        }
    }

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
            Replace(path, beside);
        }
        catch
        {
            // On a full disk, half a file would take what room is left.
            Delete(beside);
            throw;
        }
        if (flushFolder) FlushFolder(folder);
    }

    /// <summary>Gives a finished file the name of an old one, which is gone then.</summary>
    public static void Replace(string path, string beside)
    {
        SetFolderAside(path);
        OutlastGlance(() => File.Move(beside, path, overwrite: true));
    }

    public static void Delete(string path) => OutlastGlance(() => File.Delete(path));

    /// <summary>Windows neither replaces nor removes a file that somebody looks at, and calls it held or forbidden.</summary>
    private static void OutlastGlance(Action change)
    {
        var begin = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                change();
                return;
            }
            catch (Exception error) when (OperatingSystem.IsWindows() && (IsHeld(error) || error is UnauthorizedAccessException)
                && Stopwatch.GetElapsedTime(begin) < Glance)
            {
                Thread.Sleep(10);
            }
        }
    }

    /// <summary>
    /// Moves a damaged file or folder out of the way under a free name and answers where it is. On a disk that refuses that, it
    /// stays, so that the game can at least start.
    /// </summary>
    public static string SetAside(string path)
    {
        var aside = FreeName(path + ".damaged");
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

    /// <summary>A folder under the name of a file would stop every write for good.</summary>
    public static void SetFolderAside(string path)
    {
        if (Directory.Exists(path)) Log.Error($"{path} is damaged: a folder lies where a file belongs. It is kept as {SetAside(path)}");
    }

    /// <summary>The path itself, or with the first number behind it under which there is nothing yet.</summary>
    public static string FreeName(string path)
    {
        var free = path;
        for (var n = 2; Path.Exists(free); n++) free = path + n;
        return free;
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
