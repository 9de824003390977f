using System.Collections;
using System.Diagnostics;
using System.Globalization;
using System.Text;
using System.Text.Json;
using Nimbrel.SaveGameSystem.Security;
using Nimbrel.SaveGameSystem.StorageServices;

namespace Nimbrel.SaveGameSystem.Examples;

/// <summary>Benchmarks of the save system. They use a separate save, and delete it afterwards.</summary>
public sealed class TestSaveGame : Component
{
    public const string TenThousandFiles = "10k key trong 10k file";
    private const string TreeId = "save speed";
    private const string Text = "hello các bạn nhé";
    private const string LevelText = "hello các bạn";
    private const string LongKeyPrefix = "ancaskcnjksanjkfjsaknfjsankjcnkasjcnkjsankfas";
    private const string ShortKey = "a", LongKey = "a123456789123456789123456789";
    private const string CipherKey = "470915382661", FileKey = "90817263";
    private const int Repetitions = 10_000, FirstNodeId = 101;
    private static readonly string[] Sizes = ["Small", "Big", "Huge"];

    /// <summary>Latest duration of each measurement in milliseconds, by name. Unnamed measurements use their log text as the name.</summary>
    public Dictionary<string, long> Times { get; } = [];

    private static Database Tree => SaveGame.GetDatabaseLoggedIn(TreeId) ?? SaveGame.Login(TreeId);
    private static string Folder => Path.Combine(App.DataFolder, "Examples", "SaveSpeed");

    protected override void OnStart()
    {
        Directory.CreateDirectory(Folder);
        Login();
        Tree["cmn"]["cc"].IntValue = 2;
        Log.Info($"{Tree["cmn"]["cc"].IntValue}");
    }

    protected override void OnDestroyed()
    {
        // Deleting the nodes cancels their pending writes, so there is no need to wait for them.
        Tree.DeleteAllChild();
        var tree = Path.GetDirectoryName(FileOf(FirstNodeId))!;
        Logout();
        Directory.Delete(tree, recursive: true);
        Directory.Delete(Folder, recursive: true);
    }

    /// <summary>Writes test nodes in several groups. Each group is stored in its own record.</summary>
    public static void WriteNodes(NodeHolder tree, string group, int groups, string child, int children, Action<SGNode, int> write)
    {
        for (var i = 0; i < groups; i++)
        {
            var node = tree[group + i];
            for (var k = 0; k < children; k++) write(node[child + k], k);
        }
    }

    public void Login() => Measure("Login time: ", () => SaveGame.Login(TreeId));

    public void Logout() => SaveGame.Logout(TreeId);

    public void TestEncryptTypePerformance() =>
        Measure("AES: ", () => Repeat(Repetitions, _ => SGAesEncrypt.EncryptString("hello các bạn nhé, dài chút nào", CipherKey)));

    public void TestSaveGame10kKey_1File() =>
        Measure("Save 10k key trong 1 file: ", () => Repeat(Repetitions, i => Tree["hello"]["key_" + i].StringValue = Text));

    public void TestSaveGame100kKey_10kFile() =>
        Measure("Save 100k key trong 10k file: ", () => WriteNodes(Tree, "A_", Repetitions, "B_", 10, (node, _) => node.StringValue = Text));

    public void TestSaveGame10kKey_10kFile() =>
        // This result needs its own key, because another benchmark logs the same text.
        Measure("Save 100k key trong 10k file: ", () => Repeat(Repetitions, i => Tree["A_" + i]["B_1"].StringValue = Text), key: TenThousandFiles);

    public void TestSet100Level() => Measure("Set 100 level: ", () => SetLevels(100));

    public void TestGet100Level() => Measure("Get 100 level: ", () => GetLevels(100));

    public void TestSet1000Level() => Measure("Set 10000 level: ", () => SetLevels(Repetitions));

    public void TestGet1000Level() => Measure("Get 10000 level: ", () => GetLevels(Repetitions));

    public void TestInitialize1000Level() => Measure("Initialize 10000 level: ", () => Tree["campaign_level"].InitializeAllChild());

    public void TestSimpleJson()
    {
        const int Levels = 120;
        var level = new Dictionary<string, string> { ["isCompleted"] = "1", ["starReached"] = "3" };
        for (var i = 1; i <= 6; i++) level["data_" + i] = LevelText;
        var text = JsonSerializer.Serialize(Enumerable.Range(0, Levels).ToDictionary(i => "level_" + i, _ => level));
        var json = JsonElement.Parse(text);
        Measure("To Json: ", () => Repeat(Levels, _ => JsonSerializer.Serialize(json)));
        Measure("From Json: ", () => Repeat(Levels, _ => JsonElement.Parse(text)));
    }

    public void TestWriteFile() => WithTexts(texts =>
        EachSize((size, i) => Measure($"Write {size}: ", () => File.WriteAllText(FileOf(size), texts[i]))));

    public void TestReadFile() => EachSize((size, _) => Measure($"Read {size}: ", () => Read(FileOf(size))));

    public void TestWriteFileWithEncrypt() => WithTexts(texts =>
        EachSize((size, i) =>
            Measure($"Write {size} Encrypt: ", () => File.WriteAllText(FileOf(size + "Encrypt"), SGAesEncrypt.EncryptString(texts[i], FileKey)))));

    public void TestReadFileWithDecrypt() =>
        EachSize((size, _) => Measure($"Read {size} Decrypt: ", () => SGAesEncrypt.DecryptString(Read(FileOf(size + "Encrypt")), FileKey)));

    public void TestBase64Performance() =>
        WithTexts(texts => Measure("To Base 64: ", () => Convert.ToBase64String(Encoding.UTF8.GetBytes(texts[^1]))));

    public void TestReadFileNormal() => Measure("Read file normal: ", () => Repeat(Repetitions + 1, i => Read(FileOf((long)FirstNodeId + i))));

    public void TestReadFileParallel() =>
        Measure("Read file parallel: ", () => Parallel.For(FirstNodeId, FirstNodeId + Repetitions, id => Read(FileOf(id))));

    public void TestReadBinaryVsBase64()
    {
        const int Times = 1000;
        var (base64, binary, text) = (Path.Combine(Folder, "base64.dat"), Path.Combine(Folder, "binary.dat"), GenerateSmallString());
        File.WriteAllText(base64, SGAesEncrypt.EncryptString(text, FileKey));
        File.WriteAllBytes(binary, SGAesEncrypt.EncryptStringToBytes(text, FileKey));
        Measure("Base64: ", () => Repeat(Times, _ => SGAesEncrypt.DecryptString(File.ReadAllText(base64), FileKey)));
        Measure("Binary: ", () => Repeat(Times, _ => SGAesEncrypt.DecryptBytesToString(File.ReadAllBytes(binary), FileKey)));
    }

    /// <summary>Compares the speed of dictionary lookups with a short and with a long key, among 3,000 others.</summary>
    public void TestKeyDaiNgan()
    {
        var map = new Dictionary<string, int>();
        AddOthers(0);
        map.Add(LongKey, 1000);
        AddOthers(1000);
        map.Add(ShortKey, 999);
        AddOthers(2000);
        Measure("Key ngắn: ", () => Repeat(100 * Repetitions, _ => map.GetValueOrDefault(ShortKey)));
        Measure("Key dài: ", () => Repeat(100 * Repetitions, _ => map.GetValueOrDefault(LongKey)));

        void AddOthers(int from) => Repeat(1000, i => map.Add("linh_tinh_" + (from + i), Rng.Range(0, Repetitions)));
    }

    public void TestKeyDaiNgan2() => SetAndGet("", i => ShortKey + i, i => LongKeyPrefix + i);

    public void TestKeyDaiNgan3()
    {
        string[] shortKeys = [.. Enumerable.Range(0, Repetitions).Select(i => ShortKey + i)],
            longKeys = [.. Enumerable.Range(0, Repetitions).Select(i => LongKeyPrefix + i)];
        SetAndGet(" cached", i => shortKeys[i], i => longKeys[i]);
    }

    /// <summary>Two threads read and write the same nodes. The test passes if both finish.</summary>
    public Task TestMultiThreadReadWrite() => Task.WhenAll(Enumerable.Range(1, 2).Select(n => Task.Run(() => Repeat(Repetitions, i =>
    {
        var node = Tree["test_multi_thread"]["i" + i]["value nhe"];
        if (i % 2 == 0) node.StringValue = $"task_{n} write: {i}";
        else _ = node.StringValue;
    })).ContinueWith(task =>
    {
        if (task.Exception is { } error) Log.Exception(error);
        else Log.Info($"Task {n} completed");
    }, TaskScheduler.Default)));

    public IEnumerator WaitTask()
    {
        var wait = new WaitForTaskEnd(() =>
        {
            Thread.Sleep(1000);
            throw new InvalidOperationException("nonono");
        });
        yield return wait;
        Log.Info("Task end: " + wait.task.IsFaulted);
    }

    private static string GenerateSmallString() => GenerateString(100, 10);

    private static string GenerateBigString() => GenerateString(1000, 100);

    private static string GenerateHugeString() => GenerateString(1000, 1000);

    private static string GenerateString(int outer, int inner)
    {
        var values = Enumerable.Range(0, inner).ToDictionary(i => "key_" + i, _ => "hello các bạn nhé ahihihihi");
        return JsonSerializer.Serialize(Enumerable.Range(0, outer).ToDictionary(i => "key_" + i, _ => values));
    }

    /// <summary>
    /// Generates test strings on another thread, so that the window does not freeze, then calls <paramref name="measure"/> with them.
    /// </summary>
    private void WithTexts(Action<string[]> measure)
    {
        StartRoutine(Run());

        IEnumerator Run()
        {
            var texts = Task.Run(() => new[] { GenerateSmallString(), GenerateBigString(), GenerateHugeString() });
            yield return texts;
            measure(texts.Result);
        }
    }

    private void SetAndGet(string cached, Func<int, string> shortKey, Func<int, string> longKey)
    {
        foreach (var (name, key) in new[] { ("Ngắn", shortKey), ("Dài", longKey) })
        {
            var map = new Dictionary<string, int>();
            Measure($"Set Key {name}{cached}: ", () => Repeat(Repetitions, i => map[key(i)] = i));
            Measure($"Get Key {name}{cached}: ", () => Repeat(Repetitions, i => _ = map[key(i)]));
        }
    }

    private static void SetLevels(int count) => Repeat(count, i =>
    {
        var level = Tree["campaign_level"][i + 1];
        level["isCompleted"].IntValue = 1;
        level["starReached"].IntValue = 3;
        for (var k = 1; k <= 6; k++) level["data_" + k].StringValue = LevelText;
    });

    private static void GetLevels(int count) => Repeat(count, i => _ = Tree["campaign_level"][i + 1]["starReached"].IntValue);

    private static void EachSize(Action<string, int> act) => Repeat(Sizes.Length, i => act(Sizes[i], i));

    private static string FileOf(string size) => Path.Combine(Folder, size.ToLowerInvariant() + "Json.dat");

    private static string FileOf(long id) => ((StorageService_FileSplit)Tree.StorageService).GetFilePath_Node(id);

    private static string Read(string path) => File.Exists(path) ? File.ReadAllText(path) : "";

    private static void Repeat(int times, Action<int> act)
    {
        for (var i = 0; i < times; i++) act(i);
    }

    private void Measure(string label, Action work, string? key = null)
    {
        var watch = Stopwatch.StartNew();
        work();
        Times[key ?? label] = watch.ElapsedMilliseconds;
        Log.Info(label + watch.ElapsedMilliseconds.ToString(CultureInfo.InvariantCulture));
    }
}
