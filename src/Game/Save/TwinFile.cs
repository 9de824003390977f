namespace Nimbrel.SaveGameSystem;

/// <summary>
/// The few files on which all others depend are kept twice. The copy is written first, so it is never older than the file
/// that it stands in for.
/// </summary>
internal static class TwinFile
{
    public static string CopyOf(string path) => path + ".copy";

    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        SafeFile.Write(CopyOf(path), content);
        SafeFile.Write(path, content);
    }
}
