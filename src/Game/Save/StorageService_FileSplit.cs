using System.Globalization;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Unicode;
using Nimbrel.SaveGameSystem.Security;

namespace Nimbrel.SaveGameSystem.StorageServices;

/// <summary>Stores each record in its own encrypted file, which has a copy. Each database has a folder.</summary>
public sealed class StorageService_FileSplit() : StorageService_Files("SaveGame/FileSplit/db.{0}", 20, 20, 100)
{
    private const string changesFileName = "changes.dat";
    private const string nodeFileNameFormat = "n.{0}.dat";

    /// <summary>Leftover records of an interrupted write, by id. Null if there are none.</summary>
    private volatile Dictionary<long, JsonElement>? interruptedRecords;

    private string FilePath_Changes => Path.Combine(rootFolderPath, changesFileName);

    protected override IEnumerable<string> Records =>
        [FilePath_Database, TwinFile.CopyOf(FilePath_Database), FilePath_Changes, .. NodeRecords()];

    public override JsonElement? LoadDatabaseDataJson(Database database)
    {
        var databaseRecord = TwinFile.Read(FilePath_Database, path => path == FilePath_Database ? Load(SGConstant.defaultNodeId) : RestoreFrom(path));
        if (databaseRecord is null && NodeRecords() is [_, ..])
        {
            Log.Error($"{FilePath_Database} and its copy are missing or damaged, so the save starts from its defaults. The other records are kept");
            SaveGame.MarkDataLost();
        }
        return databaseRecord;

        JsonElement? RestoreFrom(string copy)
        {
            if (ReadRecord(copy) is not { } record) return null;
            Log.Warning($"{FilePath_Database} was restored from its copy");
            SetDatabaseChanged(database);
            return record;
        }
    }

    public override JsonElement? LoadNodeDataJsonNoLock(long nodeId)
    {
        var path = GetFilePath_Node(nodeId);
        if (TwinFile.Read(path, file => file == path ? Load(nodeId) : ReadRecord(file)) is { } record) return record;
        Log.Warning($"{path} and its copy are missing or damaged, so its values start from their defaults");
        SaveGame.MarkDataLost();
        return null;
    }

    public override bool HasNodeRecord(long nodeId) => TwinFile.Exists(GetFilePath_Node(nodeId));
    public string GetFilePath_Node(long nodeId) =>
        Path.Combine(rootFolderPath, string.Format(CultureInfo.InvariantCulture, nodeFileNameFormat, nodeId));

    protected override bool HasNodeRecordAndCopy(long nodeId) => TwinFile.IsComplete(GetFilePath_Node(nodeId));

    protected override bool Open()
    {
        if (!File.Exists(FilePath_Changes)) return false;
        interruptedRecords = ReadRecord(FilePath_Changes)?.EnumerateObject()
            .ToDictionary(record => long.Parse(record.Name, CultureInfo.InvariantCulture), record => record.Value);
        if (interruptedRecords is null) SaveGame.MarkDataLost();
        return interruptedRecords is not null;
    }

    private string FilePathOf(long id) => id == SGConstant.defaultNodeId ? FilePath_Database : GetFilePath_Node(id);

    private string[] NodeRecords() => Directory.GetFiles(rootFolderPath, string.Format(nodeFileNameFormat, "*"));

    protected override Exception? Write(List<Change> changes, List<Change> failed)
    {
        Exception? failure = null;
        if (interruptedRecords is not null) Try(changes, FinishInterruptedWrite);
        // Write all changes to one file first. Otherwise, a crash between two files could take money without granting the goods.
        if (failure is null && changes.Count > 1) Try(changes, () => SafeFile.Write(FilePath_Changes, Encrypt(Combine(changes))));
        foreach (var phase in changes.GroupBy(change => change.WriteOrder).OrderBy(phase => phase.Key))
        {
            if (failure is not null) failed.AddRange(phase);
            else Parallel.ForEach(phase, change => Try([change], () => Store(change.Id, change.Record)));
        }
        if (failure is null && changes.Count > 0) Try(changes, FinishWrite);

        return failure;

        void Try(List<Change> affected, Action write)
        {
            try
            {
                write();
            }
            catch (Exception error)
            {
                lock (failed) failed.AddRange(affected);
                failure = error;
            }
        }
    }

    private void Store(long id, byte[]? record)
    {
        var path = FilePathOf(id);
        if (record is null) TwinFile.Delete(path);
        else TwinFile.Write(path, Encrypt(record), flushFolder: path == FilePath_Database);
    }

    /// <summary>Combines the changed records into one JSON object, keyed by id. Removed records are written as null.</summary>
    private static byte[] Combine(List<Change> changes)
    {
        using var json = new MemoryStream();
        foreach (var change in changes)
        {
            json.Write(Encoding.UTF8.GetBytes(string.Create(CultureInfo.InvariantCulture, $"{(json.Length == 0 ? '{' : ',')}\"{change.Id}\":")));
            json.Write(change.Record ?? "null"u8);
        }
        json.WriteByte((byte)'}');
        return json.ToArray();
    }

    /// <summary>Flushes the records to the disk, so that the journal (<see cref="FilePath_Changes"/>) can be deleted, and deletes it.</summary>
    private void FinishWrite()
    {
        SafeFile.FlushFolder(rootFolderPath);
        if (!File.Exists(FilePath_Changes)) return;
        SafeFile.Delete(FilePath_Changes);
        // Without this flush, the old changes could reappear after a power failure and overwrite newer records.
        SafeFile.FlushFolder(rootFolderPath);
    }

    private void FinishInterruptedWrite()
    {
        foreach (var (id, record) in interruptedRecords!)
            Store(id, record.ValueKind == JsonValueKind.Null ? null : JsonMarshal.GetRawUtf8Value(record).ToArray());
        FinishWrite();
        interruptedRecords = null;
    }

    private JsonElement? Load(long id)
    {
        if (interruptedRecords is not { } last || !last.TryGetValue(id, out var record)) return ReadRecord(FilePathOf(id));
        return record.ValueKind == JsonValueKind.Null ? null : record;
    }

    /// <summary>Reads a record. Null if the file is missing or invalid. An invalid file is renamed.</summary>
    private JsonElement? ReadRecord(string path)
    {
        if (SafeFile.Read(path) is not { } cipher) return null;
        try
        {
            var json = SGAesEncrypt.DecryptBytes(cipher, dbPassBytes);
            // Checked separately, because the JSON parser accepts invalid UTF-8 inside strings.
            if (!Utf8.IsValid(json)) throw new InvalidDataException("Not UTF-8.");
            var record = JsonElement.Parse(json);
            if (record.ValueKind != JsonValueKind.Object) throw new InvalidDataException("Not a JSON object.");
            var isDatabaseRecord = record.TryGetProperty(KeyDefine.nodeIdSequence, out _);
            var isForeign = isDatabaseRecord != path.StartsWith(FilePath_Database, StringComparison.Ordinal);
            // The file with the changes is only valid if all its keys are record ids.
            isForeign |= path == FilePath_Changes && record.EnumerateObject().Any(member => !long.TryParse(member.Name, out _));
            return isForeign ? throw new InvalidDataException("The record belongs to another file.") : record;
        }
        catch (Exception error) when (error is CryptographicException or ArgumentException or JsonException or InvalidDataException)
        {
            Log.Error($"{path} is damaged and was renamed to {SafeFile.RenameDamaged(path)}. {error.Message}");
            return null;
        }
    }
}

/// <summary>Creates the storage service for each save that is opened.</summary>
public static class StorageServiceProvider
{
    public static StorageService Generate() => new StorageService_FileSplit();
}
