using System.Text.Json;
using Nimbrel.SaveGameSystem;
using Nimbrel.SaveGameSystem.Examples;

namespace Vantoria.Benchmarks;

/// <summary>Compares the speed of the game's save data with that of a plain dictionary stored in one JSON file.</summary>
public sealed class SaveTree : IBenchmark
{
    private const int Reads = 1_000_000;
    private const int Groups = 100;
    private const int InGroup = 100;

    public IEnumerable<Figure> Measure(int effort)
    {
        using var host = new Host();
        var file = Path.Combine(App.DataFolder, "plain.json");

        Dictionary<string, int> plain = [];
        var (ours, other) = Timing.Best(3 * effort, CreateTree, () =>
        {
            plain = [];
            for (var i = 0; i < Groups; i++)
                for (var k = 0; k < InGroup; k++) plain[$"group{i}/value{k}"] = k;
            SafeFile.Write(file, JsonSerializer.SerializeToUtf8Bytes(plain));
        });
        yield return new Figure("Save, 10000 nodes created and on disk", ours, other, "ms");

        void ReadPlain() => plain = JsonSerializer.Deserialize<Dictionary<string, int>>(File.ReadAllBytes(file))!;
        (ours, other) = Timing.Best(50 * effort, () => Reopen(), ReadPlain);
        yield return new Figure("Save, login to a tree of 10000 nodes", ours, other, "ms");
        (ours, other) = Timing.Best(50 * effort, () =>
        {
            foreach (var group in Reopen()) group.InitializeIfNot();
        }, ReadPlain);
        yield return new Figure("Save, the same with all nodes read", ours, other, "ms");

        var node = SaveGame.Default["group50"]["value50"];
        var sum = 0L;
        (ours, other) = Timing.Best(10 * effort, () =>
        {
            for (var i = 0; i < Reads; i++) sum += node.IntValue;
        }, () =>
        {
            for (var i = 0; i < Reads; i++) sum += plain["group50/value50"];
        });
        yield return new Figure("Save, a million reads of a value", ours, other, "ms");
        if (sum != 2L * 10 * effort * Reads * 50) throw new InvalidOperationException("The values read are not those written.");
    }

    private static Database Reopen()
    {
        SaveGame.Logout();
        return SaveGame.Login();
    }

    private static void CreateTree()
    {
        var tree = SaveGame.Default;
        tree.DeleteAllChild();
        TestSaveGame.WriteNodes(tree, "group", Groups, "value", InGroup, (node, value) => node.IntValue = value);
        tree.SaveAllChangesImmediately();
    }
}
