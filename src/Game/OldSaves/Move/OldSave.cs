using Nimbrel.DBManagerSystem;
using Nimbrel.SaveGameObsSystem;

namespace Vantoria.OldSaves;

/// <summary>One thing that the player owned.</summary>
/// <param name="id">As today's tables write it.</param>
internal sealed record OldThing(string id, ResultRow row)
{
    public float? Amount => OldSave.AmountOf(row);

    /// <summary>An error when its text is no record.</summary>
    public OldRecord Record => OldRecord.Parse(row["data_json"] as string);
}

/// <summary>
/// What an earlier version of the game kept of its player. Its file is only read, and renamed once everything has moved.
/// </summary>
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

    /// <summary>An empty file is none.</summary>
    public static bool IsThere => new FileInfo(guestDbPath) is { Exists: true, Length: > 0 };

    /// <summary>Tells this file from another one that somebody puts there later.</summary>
    public string Identity { get; }

    /// <summary>Some pages of the file could not be read; the rows that lie in them are missing.</summary>
    public bool IsDamaged { get; private set; }

    /// <summary>
    /// Reads everything on a worker, since opening the file alone takes seconds on a slow machine. An error when the file cannot be read at all,
    /// or not now.
    /// </summary>
    public static Task<OldSave> Read()
    {
        var path = guestDbPath;
        return Task.Run(() => Read(path, SaveGameObs.FindAutoPasswords(Player)));
    }

    /// <summary>Under a name that is free, with whatever belongs to it.</summary>
    public static void SetAside() => DatabaseFile.Rename(guestDbPath, SafeFile.FreeName(guestDbBackupPath));

    /// <summary>Things of a category, without those that the player deleted. Of two of one kind the first one counts.</summary>
    public List<OldThing> Things(string category) => [.. Live("UserResource")
        .Where(row => IsSame(row["category"], category) && row["resource_id"] is string)
        .Select(row => new OldThing(((string)row["resource_id"]).Trim().ToLowerInvariant(), row))
        .Where(thing => thing.id.Length > 0).DistinctBy(thing => thing.id)];

    /// <summary>An amount of money, whichever category it lies in; none when there never was any.</summary>
    public float? Money(string id) => Live("UserResource").FirstOrDefault(row => IsSame(row["resource_id"], id)) is { } row ? AmountOf(row) : null;

    /// <summary>Nobody owns less than nothing, or without end.</summary>
    internal static float? AmountOf(ResultRow row) => row.GetAmount() is var amount && float.IsFinite(amount) ? Math.Max(0f, amount) : null;

    /// <summary>The text of a document; none when there is none.</summary>
    public string? Document(string id) => Live("UserData").FirstOrDefault(row => IsSame(row["id"], id))?["data_json"] as string;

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
                var found = (file ??= Open()).GetReadableData("SELECT * FROM " + table, out var damage).Rows;
                save.rows[table] = found;
                if (damage is null) continue;
                save.IsDamaged = true;
                Log.Error($"{table} of the earlier game is damaged: {damage.Message}");
                // What lies behind the damage can be reached from the other end.
                file.CloseConnection();
                file = Open();
                var rest = file.GetReadableData($"SELECT * FROM {table} ORDER BY rowid DESC", out _).Rows;
                found.AddRange(Enumerable.Reverse(rest));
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
                    Log.Warning($"The earlier game does not open with the first password that was found: {error.Message}");
                }
            }
            // Nobody can have written a file under a password that was never made.
            manager.OpenConnection(passwords.LastOrDefault(""), allowsTruncatedFile: true);
            return manager;
        }
    }

    /// <summary>
    /// Undoes the transaction in which the earlier game was killed. Its SQLite library, SQLCipher, took the checksums in the journal from the
    /// encrypted pages, so they only match while SQLite has no password. With one, it would delete the journal and keep half of the transaction.
    /// </summary>
    private static void RollBackJournal(string path)
    {
        if (!File.Exists(path + "-journal")) return;
        try
        {
            new SqliteConnection(path, password: "").Dispose();
        }
        catch (SqliteException error) when (error.IsUnreadable)
        {
            // The journal is applied by now; the rest needs the password.
        }
    }

    private IEnumerable<ResultRow> Live(string table) => rows[table].Where(row => !row.GetWaitDelete());

    /// <summary>The older store did not care for the case of its texts.</summary>
    private static bool IsSame(object cell, string text) => cell is string found && found.Trim().Equals(text, StringComparison.OrdinalIgnoreCase);
}
