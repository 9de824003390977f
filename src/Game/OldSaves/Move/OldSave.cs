using Nimbrel.DBManagerSystem;
using Nimbrel.SaveGameObsSystem;

namespace Vantoria.OldSaves;

/// <summary>An item, ship or other possession from the legacy save.</summary>
/// <param name="id">Id, trimmed and in lower case.</param>
internal sealed record OldItem(string id, ResultRow row)
{
    public float? Amount => OldSave.AmountOf(row);

    /// <summary>The data of the row. Throws if it is not a JSON object.</summary>
    public OldRecord Record => OldRecord.Parse(row["data_json"] as string);
}

/// <summary>The player's legacy save. Its content is never changed, but the file is renamed after the migration.</summary>
internal sealed class OldSave
{
    private const string Player = "guest";

    private static readonly string[] Tables = ["UserResource", "UserData", "UserEventDate", "UserEventTotal"];
    private readonly Dictionary<string, List<ResultRow>> rows = [];

    private OldSave(string path)
    {
        var file = new FileInfo(path);
        Identity = FormattableString.Invariant($"{file.Length} {file.LastWriteTimeUtc.Ticks}");
    }

    public static string guestDbPath => DBManager.GetAbsoluteFilePath(SaveGameObs.GetFilePathWithUserID(Player));

    public static string guestDbBackupPath => guestDbPath + ".bak";

    /// <summary>True if there is a legacy save. An empty file does not count.</summary>
    public static bool IsThere => new FileInfo(guestDbPath) is { Exists: true, Length: > 0 };

    /// <summary>Size and modification time of the file. Used to detect that another file has replaced it.</summary>
    public string Identity { get; }

    /// <summary>True if some pages of the file could not be read, so that their rows are missing.</summary>
    public bool IsDamaged { get; private set; }

    /// <summary>Reads the legacy save on a worker thread, because opening it can take seconds.</summary>
    public static Task<OldSave> Read()
    {
        var path = guestDbPath;
        return Task.Run(() => Read(path, SaveGameObs.FindAutoPasswords(Player)));
    }

    /// <summary>Renames the legacy save and its auxiliary files to an unused name.</summary>
    public static void SetAside() => DatabaseFile.Rename(guestDbPath, SafeFile.GetFreePath(guestDbBackupPath));

    /// <summary>Returns a category's items, except those that the player has deleted.</summary>
    public List<OldItem> GetItems(string category) => [.. GetExistingRows("UserResource")
        .Where(row => IsSame(row["category"], category) && row["resource_id"] is string)
        .Select(row => new OldItem(((string)row["resource_id"]).Trim().ToLowerInvariant(), row))
        .Where(item => item.id.Length > 0).DistinctBy(item => item.id)];

    /// <summary>Returns the balance of a currency, ignoring the category column. Null if the save has no such currency.</summary>
    public float? GetMoney(string id) =>
        GetExistingRows("UserResource").FirstOrDefault(row => IsSame(row["resource_id"], id)) is { } row ? AmountOf(row) : null;

    /// <summary>Returns the amount of a row, at least 0. Null if the amount is infinite or NaN.</summary>
    internal static float? AmountOf(ResultRow row) => row.GetAmount() is var amount && float.IsFinite(amount) ? Math.Max(0f, amount) : null;

    /// <summary>Returns the text of a document. Null if there is no such document.</summary>
    public string? GetDocument(string id) => GetExistingRows("UserData").FirstOrDefault(row => IsSame(row["id"], id))?["data_json"] as string;

    public List<ResultRow> EventsByDay => rows["UserEventDate"];

    public List<ResultRow> EventTotals => rows["UserEventTotal"];

    private static OldSave Read(string path, List<string> passwords)
    {
        RollBackJournal(path);
        DBManager? file = null;
        try
        {
            file = Open();
            var save = new OldSave(path);
            foreach (var table in Tables)
            {
                var loadedRows = (file ??= Open()).GetReadableData("SELECT * FROM " + table, out var damage).Rows;
                save.rows[table] = loadedRows;
                if (damage is null) continue;
                save.IsDamaged = true;
                Log.Error($"The table {table} of the legacy save is damaged: {damage.Message}");
                // Reading in reverse order returns the rows after the corrupt part.
                file.CloseConnection();
                file = Open();
                var rowsAfterDamage = file.GetReadableData($"SELECT * FROM {table} ORDER BY rowid DESC", out _).Rows;
                loadedRows.AddRange(Enumerable.Reverse(rowsAfterDamage));
                file.CloseConnection();
                file = null;
            }
            return save;
        }
        finally
        {
            file?.CloseConnection();
        }

        DBManager Open()
        {
            var manager = new DBManager(absoluteFilePath: path);
            for (var i = 0; i < passwords.Count - 1; i++)
            {
                try
                {
                    manager.OpenConnection(passwords[i], allowsTruncatedFile: true);
                    return manager;
                }
                catch (SqliteException error) when (error.IsUnreadable)
                {
                    Log.Warning($"A stored password does not open the legacy save, trying the next one: {error.Message}");
                }
            }
            // The last password is tried without a catch, so that its error reaches the caller.
            manager.OpenConnection(passwords.LastOrDefault(""), allowsTruncatedFile: true);
            return manager;
        }
    }

    /// <summary>Rolls back a transaction that was interrupted when an earlier version of the game was killed.</summary>
    private static void RollBackJournal(string path)
    {
        if (!File.Exists(path + "-journal")) return;
        try
        {
            // Opening the file makes SQLite roll back an interrupted write.
            // Pass no password: the journal's checksums were calculated from encrypted pages, so they would not match decrypted ones.
            new SqliteConnection(path, password: "").Dispose();
        }
        catch (SqliteException error) when (error.IsUnreadable)
        {
            // Expected, because the file cannot be read without its password. The rollback is already complete.
        }
    }

    private IEnumerable<ResultRow> GetExistingRows(string table) => rows[table].Where(row => !row.GetWaitDelete());

    /// <summary>Compares a stored string with an id. Ignores case and surrounding spaces.</summary>
    private static bool IsSame(object cell, string text) => cell is string found && found.Trim().Equals(text, StringComparison.OrdinalIgnoreCase);
}
