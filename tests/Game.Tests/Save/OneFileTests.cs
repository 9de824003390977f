using Nimbrel.SaveGameSystem;
using Nimbrel.SaveGameSystem.StorageServices;

namespace Game.Tests.Save;

/// <summary>The layouts that keep a whole tree in one file.</summary>
public sealed class OneFileTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("vantoria-merge-").FullName;

    public static TheoryData<Type> Layouts =>
        [typeof(StorageService_FileMerge), typeof(StorageService_FileMerge2), typeof(StorageService_FileMerge3), typeof(StorageService_FileMerge4)];

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>One run of the game with a tree of this layout.</summary>
    private void Live(Type layout, Action<Database, Host> life)
    {
        using var host = new Host(dataFolder: folder);
        var tree = new Database("test", (StorageService)Activator.CreateInstance(layout)!);
        tree.OpenDatabase();
        life(tree, host);
        tree.CloseDatabase();
    }

    private string FileOf(Type layout) => Path.Combine(folder, "SaveGame", layout.Name["StorageService_".Length..], "db.test", "db.dat");

    [Theory, MemberData(nameof(Layouts))]
    public void A_restart_finds_everything_in_one_file_that_tells_nothing(Type layout)
    {
        Live(layout, (tree, _) =>
        {
            tree["money"]["gold"].IntValue = 1234;
            tree["ship"]["names"].AddChildValueRange(["một, hai", "\"ba\""]);
            tree["passing"]["value"].IntValue = 1;
        });
        Assert.Equal(["db.dat", "db.dat.copy", "dbp.dat", "dbp.dat.copy"],
            Directory.GetFiles(Path.GetDirectoryName(FileOf(layout))!).Select(Path.GetFileName).Order(StringComparer.Ordinal));
        Assert.DoesNotContain("gold", File.ReadAllText(FileOf(layout)));
        Live(layout, (tree, host) =>
        {
            tree.InitializeAllChild();
            Assert.Equal(1234, tree["money"]["gold"].IntValue);
            Assert.Equal(["một, hai", "\"ba\""], tree["ship"]["names"].Select(name => name.StringValue));
            lock (tree)
            {
                tree.DeleteChild("passing");
                Assert.True(tree.HasChangesNeedWriteToStorage());
            }
            // By itself, without a word from anybody.
            Assert.True(host.RunUntilDone(() => !tree.HasChangesNeedWriteToStorage()));
            Assert.Empty(host.Errors);
        });
        Live(layout, (tree, _) => Assert.False(tree.HasChild("passing")));
    }

    [Theory, MemberData(nameof(Layouts))]
    public void A_damaged_file_comes_back_from_its_copy_and_an_empty_one_holds_nothing(Type layout)
    {
        Live(layout, (tree, _) => tree["money"]["gold"].IntValue = 70);
        var file = File.ReadAllBytes(FileOf(layout));
        // The end is always a record's; a damaged name between two records would look like a file without that record.
        file[^5] = (byte)'!';
        File.WriteAllBytes(FileOf(layout), file);
        Live(layout, (tree, host) =>
        {
            Assert.Equal(70, tree["money"]["gold"].IntValue);
            Assert.Contains("is damaged", Assert.Single(host.Errors));
        });
        Assert.True(File.Exists(FileOf(layout)) && File.Exists(FileOf(layout) + ".damaged"));

        foreach (var path in new[] { FileOf(layout), FileOf(layout) + ".copy" }) File.WriteAllBytes(path, []);
        Live(layout, (tree, host) =>
        {
            Assert.Equal(0, tree.ChildCount);
            tree["new"]["value"].IntValue = 1;
            Assert.Empty(host.Errors);
        });
    }

    [Fact]
    public void What_the_disk_refuses_is_written_when_it_takes_it_again() => Live(typeof(StorageService_FileMerge3), (tree, host) =>
    {
        var obstacle = Directory.CreateDirectory(FileOf(typeof(StorageService_FileMerge3)) + ".new");
        tree["money"]["gold"].IntValue = 71;
        tree.SaveAllChangesImmediately();
        Assert.Contains("trying again", Assert.Single(host.Errors));
        obstacle.Delete();
        Assert.True(host.RunUntilDone(() => !tree.HasChangesNeedWriteToStorage()));
    });
}
