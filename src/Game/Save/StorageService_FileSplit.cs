using System.Globalization;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Unicode;
using Nimbrel.SaveGameSystem.Security;

namespace Nimbrel.SaveGameSystem.StorageServices;

/// <summary>One encrypted file for each record, in one folder for each database.</summary>
/// <remarks>
/// A pass of several records first goes into one file, which stays until all of them are written. After a crash that file
/// counts, so that a purchase never takes the money without giving the ship.
/// </remarks>
public sealed class StorageService_FileSplit() : StorageService_Files("SaveGame/FileSplit/db.{0}", 20, 20, 100)
{
    private const string changesFileName = "changes.dat";
    private const string nodeFileNameFormat = "n.{0}.dat";

    /// <summary>The records of the last pass before a crash, by id, until they are in their own files.</summary>
    private volatile Dictionary<long, JsonElement>? unfinished;

    private string FilePath_Changes => Path.Combine(rootFolderPath, changesFileName);

    protected override IEnumerable<string> Records =>
        [FilePath_Database, TwinFile.CopyOf(FilePath_Database), FilePath_Changes, .. NodeRecords()];

    public override JsonElement? LoadDatabaseDataJson(Database database)
    {
        var found = TwinFile.Read(FilePath_Database, path => path == FilePath_Database ? Load(SGConstant.defaultNodeId) : RestoreFrom(path));
        if (found is null && NodeRecords() is [_, ..])
        {
            Log.Error($"{FilePath_Database} and its copy are lost: everything starts from its defaults. The records beside it are kept");
            SaveGame.MarkPartLost();
        }
        return found;

        JsonElement? RestoreFrom(string copy)
        {
            if (ReadRecord(copy) is not { } record) return null;
            Log.Warning($"{FilePath_Database} is restored from its copy");
            SetDatabaseChanged(database);
            return record;
        }
    }

    public override JsonElement? LoadNodeDataJsonNoLock(long nodeId)
    {
        if (Load(nodeId) is { } record) return record;
        Log.Warning($"{GetFilePath_Node(nodeId)} is lost: what it held starts from its defaults");
        SaveGame.MarkPartLost();
        return null;
    }

    public override bool HasNodeRecord(long nodeId) => File.Exists(GetFilePath_Node(nodeId));
    public string GetFilePath_Node(long nodeId) =>
        Path.Combine(rootFolderPath, string.Format(CultureInfo.InvariantCulture, nodeFileNameFormat, nodeId));

    protected override bool Open()
    {
        if (!File.Exists(FilePath_Changes)) return false;
        unfinished = ReadRecord(FilePath_Changes)?.EnumerateObject()
            .ToDictionary(record => long.Parse(record.Name, CultureInfo.InvariantCulture), record => record.Value);
        if (unfinished is null) SaveGame.MarkPartLost();
        return unfinished is not null;
    }

    private string FilePathOf(long id) => id == SGConstant.defaultNodeId ? FilePath_Database : GetFilePath_Node(id);

    private string[] NodeRecords() => Directory.GetFiles(rootFolderPath, string.Format(nodeFileNameFormat, "*"));

    protected override Exception? Write(List<Change> changes, List<Change> failed)
    {
        Exception? problem = null;
        if (unfinished is not null) Try(changes, FinishLastPass);
        if (problem is null && changes.Count > 1) Try(changes, () => SafeFile.Write(FilePath_Changes, Encrypt(Together(changes))));
        foreach (var turn in changes.GroupBy(change => change.Turn).OrderBy(turn => turn.Key))
        {
            if (problem is not null) failed.AddRange(turn);
            else Parallel.ForEach(turn, change => Try([change], () => Store(change.Id, change.Record)));
        }
        if (problem is null && changes.Count > 0) Try(changes, EndPass);

        return problem;

        void Try(List<Change> concerned, Action write)
        {
            try
            {
                write();
            }
            catch (Exception error)
            {
                lock (failed) failed.AddRange(concerned);
                problem = error;
            }
        }
    }

    private void Store(long id, byte[]? record)
    {
        var path = FilePathOf(id);
        if (record is null) SafeFile.Delete(path);
        else if (path == FilePath_Database) TwinFile.Write(path, Encrypt(record));
        else SafeFile.Write(path, Encrypt(WithId(id, record)), flushFolder: false);
    }

    /// <summary>The record says whose it is, so that a file that lies under another's name is not taken for it.</summary>
    private static byte[] WithId(long id, byte[] record) =>
        [.. Encoding.ASCII.GetBytes(string.Create(CultureInfo.InvariantCulture, $"{{\"nId\":{id},")), .. record.AsSpan(1)];

    /// <summary>One object with all records by id; none stands for a record to be removed.</summary>
    private static byte[] Together(List<Change> changes)
    {
        using var all = new MemoryStream();
        foreach (var change in changes)
        {
            all.Write(Encoding.UTF8.GetBytes(string.Create(CultureInfo.InvariantCulture, $"{(all.Length == 0 ? '{' : ',')}\"{change.Id}\":")));
            all.Write(change.Record ?? "null"u8);
        }
        all.WriteByte((byte)'}');
        return all.ToArray();
    }

    /// <summary>The records must be on the disk before the file with all of them goes, and that before anything newer comes.</summary>
    private void EndPass()
    {
        SafeFile.FlushFolder(rootFolderPath);
        if (!File.Exists(FilePath_Changes)) return;
        SafeFile.Delete(FilePath_Changes);
        SafeFile.FlushFolder(rootFolderPath);
    }

    private void FinishLastPass()
    {
        foreach (var (id, record) in unfinished!)
            Store(id, record.ValueKind == JsonValueKind.Null ? null : JsonMarshal.GetRawUtf8Value(record).ToArray());
        EndPass();
        unfinished = null;
    }

    private JsonElement? Load(long id)
    {
        if (unfinished is not { } last || !last.TryGetValue(id, out var record)) return ReadRecord(FilePathOf(id));
        return record.ValueKind == JsonValueKind.Null ? null : record;
    }

    /// <summary>None when there is no file, or none that can be read as a record; that one is kept aside.</summary>
    private JsonElement? ReadRecord(string path)
    {
        if (SafeFile.Read(path) is not { } cipher) return null;
        try
        {
            var json = SGAesEncrypt.DecryptBytes(cipher, dbPassBytes);
            // The parser lets damaged letters inside a text pass.
            if (!Utf8.IsValid(json)) throw new InvalidDataException("Not UTF-8.");
            var record = JsonElement.Parse(json);
            if (record.ValueKind != JsonValueKind.Object) throw new InvalidDataException("No JSON object.");
            var isOfDatabase = record.TryGetProperty(KeyDefine.nodeIdSequence, out _);
            var isOther = isOfDatabase != path.StartsWith(FilePath_Database, StringComparison.Ordinal)
                // Older saves do not say whose their records are.
                || (record.TryGetProperty(KeyDefine.nodeId, out var id) && path != GetFilePath_Node(RecordReader.Long(id)));
            // Changes of several records stand under their ids.
            isOther |= path == FilePath_Changes && record.EnumerateObject().Any(member => !long.TryParse(member.Name, out _));
            return isOther ? throw new InvalidDataException("The record of something else.") : record;
        }
        catch (Exception error) when (error is CryptographicException or ArgumentException or JsonException or InvalidDataException)
        {
            Log.Error($"{path} is damaged and is kept as {SafeFile.SetAside(path)}. {error.Message}");
            return null;
        }
    }
}

/// <summary>Chooses how a database is stored.</summary>
public static class StorageServiceProvider
{
    public static StorageService Generate() => new StorageService_FileSplit();
}
