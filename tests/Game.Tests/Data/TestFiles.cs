namespace Game.Tests.Data;

/// <summary>While this object exists, the game reads a test's own files instead of its resources.</summary>
internal sealed class TestFiles : IDisposable
{
    private readonly string previousRoot = Resources.Root;
    private readonly string folder = Directory.CreateTempSubdirectory("vantoria-files-").FullName;

    public TestFiles(params (string Path, string Content)[] files)
    {
        // A save that is still open reads its settings whenever it writes in the background, so the new root folder needs them, too.
        const string SaveSettings = "Settings/Save.json";
        if (File.Exists(Path.Combine(previousRoot, SaveSettings))) Write(SaveSettings, File.ReadAllBytes(Path.Combine(previousRoot, SaveSettings)));
        foreach (var (path, content) in files) Write(path + ".json", System.Text.Encoding.UTF8.GetBytes(content));
        Resources.Root = folder;
    }

    /// <summary>Adds files to the game's resources. Unlike the constructor, this keeps the game's own files.</summary>
    public static TestFiles AddToGameFiles(params (string Path, string Content)[] files)
    {
        var all = new TestFiles(files);
        // Later tests reuse the content that is cached now, so it must come from the game's real files.
        Link(all.previousRoot, all.folder, depth: 2);
        return all;
    }

    public void Add(string fileName, byte[] content)
    {
        Write(fileName, content);
        Resources.Root = folder;
    }

    public void Dispose()
    {
        Resources.Root = previousRoot;
        Directory.Delete(folder, recursive: true);
    }

    private static void Link(string from, string to, int depth)
    {
        foreach (var entry in Directory.EnumerateFileSystemEntries(from))
        {
            var target = Path.Combine(to, Path.GetFileName(entry));
            if (!Path.Exists(target)) File.CreateSymbolicLink(target, entry);
            else if (depth > 1 && Directory.Exists(target)) Link(entry, target, depth - 1);
        }
    }

    private void Write(string fileName, byte[] content)
    {
        var file = Path.Combine(folder, fileName);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, content);
    }
}
