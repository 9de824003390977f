using Nimbrel.SaveGameSystem;
using Nimbrel.SaveGameSystem.StorageServices;

namespace Game.Tests.Save;

/// <summary>Tests the storage services that keep the whole save in one file.</summary>
public sealed class OneFileTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("vantoria-merge-").FullName;

    public static TheoryData<Type> Layouts =>
        [typeof(StorageService_FileMerge), typeof(StorageService_FileMerge2), typeof(StorageService_FileMerge3), typeof(StorageService_FileMerge4)];

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Runs the game once, with the save stored by the given type of storage service.</summary>
    private void RunGame(Type layout, Action<Database, Host> play)
    {
        using var host = new Host(dataFolder: folder);
        var tree = new Database("test", (StorageService)Activator.CreateInstance(layout)!);
        tree.OpenDatabase();
        play(tree, host);
        tree.CloseDatabase();
    }

    private string FileOf(Type layout) => Path.Combine(folder, "SaveGame", layout.Name["StorageService_".Length..], "db.test", "db.dat");

    [Theory, MemberData(nameof(Layouts))]
    public void Save_data_in_a_single_encrypted_file_survives_a_restart(Type layout)
    {
        RunGame(layout, (tree, _) =>
        {
            tree["money"]["gold"].IntValue = 1234;
            tree["ship"]["names"].AddChildValueRange(["một, hai", "\"ba\""]);
            tree["passing"]["value"].IntValue = 1;
        });
        Assert.Equal(["db.dat", "db.dat.copy", "dbp.dat", "dbp.dat.copy"],
            Directory.GetFiles(Path.GetDirectoryName(FileOf(layout))!).Select(Path.GetFileName).Order(StringComparer.Ordinal));
        Assert.DoesNotContain("gold", File.ReadAllText(FileOf(layout)));
        RunGame(layout, (tree, host) =>
        {
            tree.InitializeAllChild();
            Assert.Equal(1234, tree["money"]["gold"].IntValue);
            Assert.Equal(["một, hai", "\"ba\""], tree["ship"]["names"].Select(name => name.StringValue));
            lock (tree)
            {
                tree.DeleteChild("passing");
                Assert.True(tree.HasChangesNeedWriteToStorage());
            }
            // The change is written automatically, without an explicit save.
            Assert.True(host.RunUntilDone(() => !tree.HasChangesNeedWriteToStorage()));
            Assert.Empty(host.Errors);
        });
        RunGame(layout, (tree, _) => Assert.False(tree.HasChild("passing")));
    }

    [Theory, MemberData(nameof(Layouts))]
    public void A_corrupt_single_file_save_is_restored_from_its_backup(Type layout)
    {
        RunGame(layout, (tree, _) => tree["money"]["gold"].IntValue = 70);
        var file = File.ReadAllBytes(FileOf(layout));
        // Corrupt the record's content, not its name. Otherwise, the record would appear to be missing.
        file[^5] = (byte)'!';
        File.WriteAllBytes(FileOf(layout), file);
        RunGame(layout, (tree, host) =>
        {
            Assert.Equal(70, tree["money"]["gold"].IntValue);
            Assert.Contains("is damaged", Assert.Single(host.Errors));
        });
        Assert.True(File.Exists(FileOf(layout)) && File.Exists(FileOf(layout) + ".damaged"));

        foreach (var path in new[] { FileOf(layout), FileOf(layout) + ".copy" }) File.WriteAllBytes(path, []);
        RunGame(layout, (tree, host) =>
        {
            Assert.Equal(0, tree.ChildCount);
            tree["new"]["value"].IntValue = 1;
            Assert.Empty(host.Errors);
        });
    }

    [Fact]
    public void A_save_in_a_single_file_retries_failed_writes_until_they_succeed() => RunGame(typeof(StorageService_FileMerge3), (tree, host) =>
    {
        var obstacle = Directory.CreateDirectory(FileOf(typeof(StorageService_FileMerge3)) + ".new");
        tree["money"]["gold"].IntValue = 71;
        tree.SaveAllChangesImmediately();
        Assert.Contains("retrying", Assert.Single(host.Errors));
        obstacle.Delete();
        Assert.True(host.RunUntilDone(() => !tree.HasChangesNeedWriteToStorage()));
    });
}
