using System.Text;
using Nimbrel.DBManagerSystem;
using Nimbrel.SaveGameSystem.Security;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>Stores each record in an encrypted file of its own, and caches it. Names are case-insensitive.</summary>
public sealed class FileCrypt
{
    private const string keyGetPassword = "file crypt";
    private const string extension = ".fc";

    private readonly string rootFolderPath = DBManager.GetAbsoluteFilePath(SaveGameObs.FolderPath);
    private readonly AesKey password = SaveGameObs.PassHolder.GetPassword(keyGetPassword);
    private readonly Dictionary<string, string> m_virtualDisk = new(StringComparer.OrdinalIgnoreCase);
    private readonly ChangeQueue<DataChange> changes;
    private readonly SaveOnLeave saveOnLeave;

    public FileCrypt()
    {
        changes = new("FileCrypt", millisecondsBetweenPasses: 17, Write);
        changes.Start();
        saveOnLeave = new("FileCrypt", "Write all changed to disk", WriteAllChangedToDisk);
    }

    public void Save(string shortFilePath, object data) => Save(shortFilePath, RecordJson.Write(data));

    /// <param name="dataJson">The record, already serialised as JSON.</param>
    public void Save(string shortFilePath, string dataJson)
    {
        shortFilePath = Normalize(shortFilePath);
        m_virtualDisk[shortFilePath] = dataJson;
        changes.Add(new(shortFilePath, dataJson));
    }

    /// <summary>Loads a record. If it is missing or unreadable, saves the default immediately and returns it.</summary>
    public T? Load<T>(string shortFilePath, Func<T?>? createDefaultData = null) where T : class
    {
        shortFilePath = Normalize(shortFilePath);
        var path = GetFullFilePath(shortFilePath);
        return RecordJson.ReadOrDefault(
            "FileCrypt.Load error with path -> replace with default data: " + shortFilePath,
            () => m_virtualDisk.TryGetValue(shortFilePath, out var dataJson) ? dataJson : Read(shortFilePath, path),
            () => SafeFile.RenameDamaged(path),
            createDefaultData,
            created => Save(shortFilePath, created));
    }

    /// <summary>Returns the full path of a file in the save folder. Uses the name of an existing file if only the case differs.</summary>
    public string GetFullFilePath(string filePath)
    {
        var path = rootFolderPath;
        foreach (var part in (Normalize(filePath) + extension).Split('/')) path = Find(path, part);
        return path;
    }

    public string EncryptDataJson(string dataJsonPlain) => AESEncrypt.EncryptText(dataJsonPlain, password);

    public string DecryptDataJson(string dataJsonCipher) => AESEncrypt.DecryptText(dataJsonCipher, password);

    public void WriteAllChangedToDisk() => changes.Flush();

    internal void Close()
    {
        saveOnLeave.Dispose();
        changes.Stop();
    }

    /// <summary>Returns the normalised path. Throws if it is invalid or points outside the folder.</summary>
    private static string Normalize(string filePath)
    {
        var parts = filePath.Split('/', '\\');
        return parts.All(SaveGameObs.IsFileName)
            ? string.Join('/', parts)
            : throw new ArgumentException($"\"{filePath}\" cannot name a file below \"{SaveGameObs.FolderPath}\".", nameof(filePath));
    }

    private static string Find(string folder, string name)
    {
        var exact = Path.Combine(folder, name);
        if (Path.Exists(exact) || !Directory.Exists(folder)) return exact;
        return Directory.EnumerateFileSystemEntries(folder).FirstOrDefault(IsSame) ?? exact;

        bool IsSame(string path) => Path.GetFileName(path).Equals(name, StringComparison.OrdinalIgnoreCase);
    }

    private string? Read(string shortFilePath, string path)
    {
        if (!File.Exists(path)) return null;
        var text = File.ReadAllText(path);
        try
        {
            return m_virtualDisk[shortFilePath] = DecryptDataJson(text);
        }
        catch (Exception error)
        {
            // The file may contain an unencrypted record, so its text is returned unchanged.
            Log.Exception(error);
            return text;
        }
    }

    private void Write(List<DataChange> batch, bool isLastTry)
    {
        Exception? failure = null;
        // Each record has its own file, so only its last state must be written.
        foreach (var record in batch.GroupBy(change => change.FilePath, StringComparer.OrdinalIgnoreCase).ToList())
        {
            try
            {
                SafeFile.Write(GetFullFilePath(record.Key), Encoding.UTF8.GetBytes(EncryptDataJson(record.Last().DataJson)));
            }
            catch (Exception error) when (!isLastTry)
            {
                failure = error;
                continue;
            }
            catch (Exception error)
            {
                Log.Error($"FileCrypt: {record.Key} is lost, because it cannot be saved: {error.Message}");
            }
            batch.RemoveAll(record.Contains);
        }
        if (failure is not null) throw failure;
    }

    private sealed record DataChange(string FilePath, string DataJson);
}
