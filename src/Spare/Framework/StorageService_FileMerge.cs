using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Nimbrel.SaveGameSystem.Security;

namespace Nimbrel.SaveGameSystem.StorageServices;

/// <summary>
/// A whole database in one file, which every pass writes anew: quick to open, and slower to write the more there is. Whoever opens such
/// a tree closes it himself.
/// </summary>
public abstract class StorageService_OneFile(string folder, int checkPerMillisecond, int quietMilliseconds, int maxMillisecondIgnoreSave)
    : StorageService_Files($"SaveGame/{folder}/db.{{0}}", checkPerMillisecond, quietMilliseconds, maxMillisecondIgnoreSave)
{
    private const string dbFileNameNoExtension = "db";
    private const string nodeFileNameFormatNoExtension = "n.{0}";

    /// <summary>The records by their names, as they stand in the file. It is the lock of itself: several threads may load at once.</summary>
    private Dictionary<string, string> dictFileContent = [];

    public override JsonElement? LoadDatabaseDataJson(Database database) => Load(SGConstant.defaultNodeId);

    public override JsonElement? LoadNodeDataJsonNoLock(long nodeId) => Load(nodeId);

    public override bool HasNodeRecord(long nodeId)
    {
        lock (dictFileContent) return dictFileContent.ContainsKey(NameOf(nodeId));
    }

    /// <summary>A record as it stands in the file.</summary>
    protected abstract string Encode(string record);

    protected abstract string Decode(string value);

    protected abstract string ToText(Dictionary<string, string> content);

    /// <summary>An error when the text is no such file.</summary>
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
        // A pass without changes only comes after a restart from the copy.
        if (changes.Count == 0 && File.Exists(FilePath_Database)) return null;
        string text;
        lock (dictFileContent)
        {
            foreach (var change in changes)
            {
                if (change.Record is null) dictFileContent.Remove(NameOf(change.Id));
                else dictFileContent[NameOf(change.Id)] = Encode(Encoding.UTF8.GetString(change.Record));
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

    private static string NameOf(long id) => id == SGConstant.defaultNodeId
        ? dbFileNameNoExtension
        : string.Format(CultureInfo.InvariantCulture, nodeFileNameFormatNoExtension, id);

    private JsonElement? Load(long id)
    {
        lock (dictFileContent) return dictFileContent.TryGetValue(NameOf(id), out var value) ? JsonElement.Parse(Decode(value)) : null;
    }

    /// <summary>None for a file that is missing or damaged. An empty one holds nothing.</summary>
    private Dictionary<string, string>? Read(string path)
    {
        if (SafeFile.Read(path) is not { } bytes) return null;
        try
        {
            var content = bytes.Length == 0 ? [] : ParseText(Encoding.UTF8.GetString(bytes));
            // Now the copy can still help.
            foreach (var value in content.Values) JsonElement.Parse(Decode(value));
            return content;
        }
        catch (Exception error) when (error is FormatException or CryptographicException or ArgumentException or JsonException or InvalidDataException)
        {
            Log.Error($"{path} is damaged and is kept as {SafeFile.SetAside(path)}. {error.Message}");
            return null;
        }
    }
}

/// <summary>The forms that the one file can have.</summary>
internal static class FileContent
{
    /// <summary>An object with a text for each record.</summary>
    public static string ToJson(Dictionary<string, string> content) =>
        new JsonObject(content.Select(record => KeyValuePair.Create(record.Key, (JsonNode?)record.Value))).ToJsonString();

    public static Dictionary<string, string> ParseJson(string json) => JsonSerializer.Deserialize<Dictionary<string, string>>(json) ?? [];

    /// <summary>Names and values in turn. No value holds a comma.</summary>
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

/// <summary>Plain records, encrypted together.</summary>
public sealed class StorageService_FileMerge() : StorageService_OneFile("FileMerge", 20, 20, 100)
{
    protected override string Encode(string record) => record;
    protected override string Decode(string value) => value;
    protected override string ToText(Dictionary<string, string> content) => EncryptText(FileContent.ToJson(content));
    protected override Dictionary<string, string> ParseText(string text) => FileContent.ParseJson(DecryptText(text));
}

/// <summary>A list of records, each encrypted by itself.</summary>
public sealed class StorageService_FileMerge2() : StorageService_OneFile("FileMerge2", 16, 15, 159)
{
    protected override string Encode(string record) => EncryptText(record);
    protected override string Decode(string value) => DecryptText(value);
    protected override string ToText(Dictionary<string, string> content) => FileContent.ToList(content);
    protected override Dictionary<string, string> ParseText(string text) => FileContent.ParseTextToDictionary(text);
}

/// <summary>A list of plain records, encrypted together.</summary>
public sealed class StorageService_FileMerge3() : StorageService_OneFile("FileMerge3", 16, 15, 159)
{
    protected override string Encode(string record) => FileContent.ToBase64(record);
    protected override string Decode(string value) => FileContent.FromBase64(value);
    protected override string ToText(Dictionary<string, string> content) => EncryptText(FileContent.ToList(content));
    protected override Dictionary<string, string> ParseText(string text) => FileContent.ParseTextToDictionary(DecryptText(text));
}

/// <summary>An object of records, each encrypted by itself.</summary>
public sealed class StorageService_FileMerge4() : StorageService_OneFile("FileMerge4", 16, 15, 159)
{
    protected override string Encode(string record) => EncryptText(record);
    protected override string Decode(string value) => DecryptText(value);
    protected override string ToText(Dictionary<string, string> content) => FileContent.ToJson(content);
    protected override Dictionary<string, string> ParseText(string text) => FileContent.ParseJson(text);
}
