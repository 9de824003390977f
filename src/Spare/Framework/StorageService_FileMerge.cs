using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Nimbrel.SaveGameSystem.Security;

namespace Nimbrel.SaveGameSystem.StorageServices;

/// <summary>Stores a whole database in one file. Every save rewrites the whole file.</summary>
public abstract class StorageService_OneFile(string folder, int checkPerMillisecond, int quietMilliseconds, int maxMillisecondIgnoreSave)
    : StorageService_Files($"SaveGame/{folder}/db.{{0}}", checkPerMillisecond, quietMilliseconds, maxMillisecondIgnoreSave)
{
    private const string dbFileNameNoExtension = "db";
    private const string nodeFileNameFormatNoExtension = "n.{0}";

    /// <summary>Encoded records by name. Locked during access, because several threads may load at once.</summary>
    private Dictionary<string, string> dictFileContent = [];

    public override JsonElement? LoadDatabaseDataJson(Database database) => Load(SGConstant.defaultNodeId);

    public override JsonElement? LoadNodeDataJsonNoLock(long nodeId) => Load(nodeId);

    public override bool HasNodeRecord(long nodeId)
    {
        lock (dictFileContent) return dictFileContent.ContainsKey(GetRecordName(nodeId));
    }

    /// <summary>Converts a record to the form in which the file stores it.</summary>
    protected abstract string Encode(string record);

    protected abstract string Decode(string value);

    protected abstract string ToText(Dictionary<string, string> content);

    /// <summary>Reads the records from the file's text. Throws if the text is invalid.</summary>
    protected abstract Dictionary<string, string> ParseText(string text);

    protected override bool Open()
    {
        var isRestored = false;
        dictFileContent = TwinFile.Read(FilePath_Database, path =>
        {
            var content = Read(path);
            isRestored = content is not null && path != FilePath_Database;
            return content;
        }) ?? [];
        if (isRestored) Log.Warning($"{FilePath_Database} is restored from its copy");
        return isRestored;
    }

    protected override Exception? Write(List<Change> changes, List<Change> failed)
    {
        // If the file is missing, the data came from its backup, so write the file even without changes.
        if (changes.Count == 0 && File.Exists(FilePath_Database)) return null;
        string text;
        lock (dictFileContent)
        {
            foreach (var change in changes)
            {
                if (change.Record is null) dictFileContent.Remove(GetRecordName(change.Id));
                else dictFileContent[GetRecordName(change.Id)] = Encode(Encoding.UTF8.GetString(change.Record));
            }
            text = ToText(dictFileContent);
        }
        try
        {
            TwinFile.Write(FilePath_Database, Encoding.UTF8.GetBytes(text));
            return null;
        }
        catch (Exception error)
        {
            failed.AddRange(changes);
            return error;
        }
    }

    protected string EncryptText(string text) => SGAesEncrypt.EncryptString(text, dbPassBytes);

    protected string DecryptText(string text) => SGAesEncrypt.DecryptString(text, dbPassBytes);

    private static string GetRecordName(long id) => id == SGConstant.defaultNodeId
        ? dbFileNameNoExtension
        : string.Format(CultureInfo.InvariantCulture, nodeFileNameFormatNoExtension, id);

    private JsonElement? Load(long id)
    {
        lock (dictFileContent) return dictFileContent.TryGetValue(GetRecordName(id), out var value) ? JsonElement.Parse(Decode(value)) : null;
    }

    /// <summary>Reads all records from a file. Returns null if the file is missing or corrupt.</summary>
    private Dictionary<string, string>? Read(string path)
    {
        if (SafeFile.Read(path) is not { } bytes) return null;
        try
        {
            var content = bytes.Length == 0 ? [] : ParseText(Encoding.UTF8.GetString(bytes));
            // Decode every record now, while the backup can still replace a corrupt file.
            foreach (var value in content.Values) JsonElement.Parse(Decode(value));
            return content;
        }
        catch (Exception error)
            when (error is FormatException or CryptographicException or ArgumentException or JsonException or InvalidDataException)
        {
            Log.Error($"{path} is damaged and is kept as {SafeFile.RenameDamaged(path)}. {error.Message}");
            return null;
        }
    }
}

/// <summary>Converts records to and from the text formats of <see cref="StorageService_OneFile"/>.</summary>
internal static class FileContent
{
    /// <summary>Returns a JSON object with one string per record.</summary>
    public static string ToJson(Dictionary<string, string> content) =>
        new JsonObject(content.Select(record => KeyValuePair.Create(record.Key, (JsonNode?)record.Value))).ToJsonString();

    public static Dictionary<string, string> ParseJson(string json) => JsonSerializer.Deserialize<Dictionary<string, string>>(json) ?? [];

    /// <summary>Returns a comma-separated list of alternating names and values. No value may contain a comma.</summary>
    public static string ToList(Dictionary<string, string> content) => string.Join(',', content.Select(record => $"{record.Key},{record.Value}"));

    public static Dictionary<string, string> ParseTextToDictionary(string text)
    {
        if (text.Length == 0) return [];
        var pieces = text.Split(',');
        return pieces.Length % 2 == 0
            ? pieces.Chunk(2).ToDictionary(pair => pair[0], pair => pair[1])
            : throw new InvalidDataException("Số lượng phần tử không chẵn -> check lại");
    }

    public static string ToBase64(string text) => Convert.ToBase64String(Encoding.UTF8.GetBytes(text));

    public static string FromBase64(string text) => Encoding.UTF8.GetString(Convert.FromBase64String(text));
}

/// <summary>Stores all records in one JSON object, which is encrypted as a whole.</summary>
public sealed class StorageService_FileMerge() : StorageService_OneFile("FileMerge", 20, 20, 100)
{
    protected override string Encode(string record) => record;
    protected override string Decode(string value) => value;
    protected override string ToText(Dictionary<string, string> content) => EncryptText(FileContent.ToJson(content));
    protected override Dictionary<string, string> ParseText(string text) => FileContent.ParseJson(DecryptText(text));
}

/// <summary>Stores a comma-separated list of records, each encrypted separately.</summary>
public sealed class StorageService_FileMerge2() : StorageService_OneFile("FileMerge2", 16, 15, 159)
{
    protected override string Encode(string record) => EncryptText(record);
    protected override string Decode(string value) => DecryptText(value);
    protected override string ToText(Dictionary<string, string> content) => FileContent.ToList(content);
    protected override Dictionary<string, string> ParseText(string text) => FileContent.ParseTextToDictionary(text);
}

/// <summary>Stores a comma-separated list of Base64 records, and encrypts the whole list.</summary>
public sealed class StorageService_FileMerge3() : StorageService_OneFile("FileMerge3", 16, 15, 159)
{
    protected override string Encode(string record) => FileContent.ToBase64(record);
    protected override string Decode(string value) => FileContent.FromBase64(value);
    protected override string ToText(Dictionary<string, string> content) => EncryptText(FileContent.ToList(content));
    protected override Dictionary<string, string> ParseText(string text) => FileContent.ParseTextToDictionary(DecryptText(text));
}

/// <summary>Stores a JSON object of records, each encrypted separately.</summary>
public sealed class StorageService_FileMerge4() : StorageService_OneFile("FileMerge4", 16, 15, 159)
{
    protected override string Encode(string record) => EncryptText(record);
    protected override string Decode(string value) => DecryptText(value);
    protected override string ToText(Dictionary<string, string> content) => FileContent.ToJson(content);
    protected override Dictionary<string, string> ParseText(string text) => FileContent.ParseJson(text);
}
