namespace Game.Tests.Data;

/// <summary>Resources of a test's own, in the place of the game's, until disposed.</summary>
internal sealed class TestFiles : IDisposable
{
    private readonly string before = Resources.Root;
    private readonly string folder = Directory.CreateTempSubdirectory("vantoria-files-").FullName;

    public TestFiles(params (string Path, string Content)[] files)
    {
        // An open save goes on writing in the background.
        const string SaveSettings = "Settings/Save.json";
        if (File.Exists(Path.Combine(before, SaveSettings))) Write(SaveSettings, File.ReadAllBytes(Path.Combine(before, SaveSettings)));
        foreach (var (path, content) in files) Write(path + ".json", System.Text.Encoding.UTF8.GetBytes(content));
        Resources.Root = folder;
    }

    /// <summary>These files among those of the game, for tests that let content be made meanwhile: what is loaded once stays for all.</summary>
    public static TestFiles AmongTheGames(params (string Path, string Content)[] files)
    {
        var all = new TestFiles(files);
        Link(all.before, all.folder, depth: 2);
        return all;
    }

    public void Add(string fileName, byte[] content)
    {
        Write(fileName, content);
        Resources.Root = folder;
    }

    public void Dispose()
    {
        Resources.Root = before;
        Directory.Delete(folder, recursive: true);
    }

    private static void Link(string from, string to, int depth)
    {
        foreach (var entry in Directory.EnumerateFileSystemEntries(from))
        {
            var mine = Path.Combine(to, Path.GetFileName(entry));
            if (!Path.Exists(mine)) File.CreateSymbolicLink(mine, entry);
            else if (depth > 1 && Directory.Exists(mine)) Link(entry, mine, depth - 1);
        }
    }

    private void Write(string fileName, byte[] content)
    {
        var file = Path.Combine(folder, fileName);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, content);
    }
}
