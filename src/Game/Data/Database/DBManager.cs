namespace Nimbrel.DBManagerSystem;

/// <summary>Opens an encrypted database file, and creates it from a template if it is missing.</summary>
#pragma warning disable CA1001 // CloseConnection disposes of the connection.
public sealed class DBManager
#pragma warning restore CA1001
{
    // Number of open managers for each file. Also used as the lock.
    private static readonly Dictionary<string, int> m_dictListConnecting = [];

    private readonly string m_fileSetupPath;
    private readonly string m_absoluteFilePath;
    private SqliteConnection? m_sqlCon;

    /// <param name="fileSetupPath">Resource path of the file from which the database is installed. Only used for <see cref="FileSetupName"/>.</param>
    /// <param name="absoluteFilePath">Path of the database file. It is not opened yet.</param>
    public DBManager(string fileSetupPath = "", string absoluteFilePath = "")
    {
        m_fileSetupPath = fileSetupPath;
        m_absoluteFilePath = absoluteFilePath;
    }

    public string? FileSetupName => m_fileSetupPath.Length == 0 ? null : Path.GetFileName(m_fileSetupPath);
    public string? FileName => m_absoluteFilePath.Length == 0 ? null : Path.GetFileName(m_absoluteFilePath);
    public bool IsConnected => m_sqlCon is not null;
    public SqliteConnection? Connection => m_sqlCon;

    /// <summary>True while a transaction is open.</summary>
    public bool IsBusy => Open.IsInTransaction;

    private SqliteConnection Open => m_sqlCon ?? throw new InvalidOperationException($"The database {m_absoluteFilePath} is closed.");

    public static string GetAbsoluteFilePath(string relativePath) => Path.Combine(App.DataFolder, relativePath);

    /// <summary>Opens the database file. If it is missing, creates it first from the template at <paramref name="fileSetupPath"/>.</summary>
    public static DBManager Create(string fileSetupPath, string absoluteFilePath, string passwordSetup, string password)
    {
        // An empty file counts as missing, because SQLite would open it as a new database.
        if (new FileInfo(absoluteFilePath) is not { Exists: true, Length: > 0 }) SetupDB(fileSetupPath, absoluteFilePath, passwordSetup, password);
        var manager = new DBManager(fileSetupPath, absoluteFilePath);
        manager.OpenConnection(password);
        return manager;
    }

    /// <summary>Like <see cref="Create"/>, but renames a corrupt file and replaces it with the template.</summary>
    public static DBManager CreateForce(string fileSetupPath, string absoluteFilePath, string passwordSetup, string password)
    {
        try
        {
            return Create(fileSetupPath, absoluteFilePath, passwordSetup, password);
        }
        catch (SqliteException error) when (error.IsUnreadable)
        {
            Log.Error("OpenConnection thất bại, có thể sai password -> trying setup...");
        }
        return CreateFromTemplate(fileSetupPath, absoluteFilePath, passwordSetup, password);
    }

    /// <summary>Replaces an unreadable database file with the template, and opens the new file. The old file is renamed and kept.</summary>
    public static DBManager CreateFromTemplate(string fileSetupPath, string absoluteFilePath, string passwordSetup, string password)
    {
        var template = LoadDatabaseFromResource(fileSetupPath);
        Log.Warning(
            $"Cannot read {absoluteFilePath}. It was renamed to {DatabaseFile.RenameWithTimestamp(absoluteFilePath)}, and the template replaces it");
        SetupDB(template, absoluteFilePath, passwordSetup, password);
        try
        {
            var manager = Create(fileSetupPath, absoluteFilePath, passwordSetup, password);
            Log.Info("<color=green>Try setup success -> OpenConnection success!</color>");
            return manager;
        }
        catch
        {
            Log.Error("Try setup failed -> Hết cách");
            throw;
        }
    }

    public static WaitToken<DBManager> CreateAsync(string fileSetupPath, string absoluteFilePath, string passwordSetup, string password) =>
        RunOnWorker(() => Create(fileSetupPath, absoluteFilePath, passwordSetup, password));

    public static WaitToken<DBManager> CreateForceAsync(string fileSetupPath, string absoluteFilePath, string passwordSetup, string password) =>
        RunOnWorker(() => CreateForce(fileSetupPath, absoluteFilePath, passwordSetup, password));

    /// <summary>Replaces the database file with the template from the resources. Does not open the database.</summary>
    public static void SetupDB(string fileSetupPath, string absoluteFilePath, string passwordSetup, string password) =>
        SetupDB(LoadDatabaseFromResource(fileSetupPath), absoluteFilePath, passwordSetup, password);

    public static void SetupDB(byte[] template, string absoluteFilePath, string passwordSetup, string password)
    {
        if (CountConnecting(absoluteFilePath) > 0)
            throw new InvalidOperationException("Không thể setup vì database đang được sử dụng: " + absoluteFilePath);
        DatabaseFile.Install(template, absoluteFilePath, passwordSetup, password);
    }

    public static byte[] LoadDatabaseFromResource(string fileSetupPath) =>
        Resources.Load<byte[]>(fileSetupPath) is { Length: > 0 } template
            ? template
            : throw new FileNotFoundException("File database to setup empty!", fileSetupPath);

    public static void DeleteDB(string absoluteFilePath)
    {
        if (CountConnecting(absoluteFilePath) > 0)
            throw new InvalidOperationException("Không thể xóa vì database đang được sử dụng: " + absoluteFilePath);
        DatabaseFile.Delete(absoluteFilePath);
    }

    public static int CountConnecting(string filePath)
    {
        lock (m_dictListConnecting) return m_dictListConnecting.GetValueOrDefault(AdjustFilePath(filePath));
    }

    /// <summary>Normalises case and slashes, so that different spellings of a path compare as equal.</summary>
    public static string AdjustFilePath(string filePath) => filePath.ToLowerInvariant().Replace('\\', '/');

    /// <summary>Opens the database file, or creates it if it is missing.</summary>
    /// <param name="allowsTruncatedFile">True to read what is left of a truncated file. Never write to such a file.</param>
    public void OpenConnection(string password, bool allowsTruncatedFile = false)
    {
        if (m_sqlCon is not null)
        {
            Log.Info("<color=green>Connection opened!</color>");
            return;
        }
        if (m_absoluteFilePath.Length == 0) throw new InvalidOperationException("Cannot open connection beacause file path null!");
        m_sqlCon = new SqliteConnection(m_absoluteFilePath, password, allowsTruncatedFile);
        RegisterIsConnecting(m_absoluteFilePath);
    }

    public void CloseConnection()
    {
        if (m_sqlCon is not { } connection)
        {
            Log.Info("<color=green>Connection closed!</color>");
            return;
        }
        m_sqlCon = null;
        UnregisterIsConnecting(m_absoluteFilePath);
        connection.Dispose();
    }

    public long GetVersion() => GetObject<long>("PRAGMA user_version");

    /// <summary>Returns all rows of a query. Question marks in the query stand for the arguments.</summary>
    public ResultTable GetData(string query, params ReadOnlySpan<object?> arguments)
    {
        using var statement = Open.Prepare(query, arguments);
        var table = new ResultTable(statement.Columns);
        while (statement.Next()) table.Rows.Add(ReadRow(statement));
        return table;
    }

    /// <summary>Like <see cref="GetData"/>, but returns the rows read so far if the file is corrupt.</summary>
    public ResultTable GetReadableData(string query, out SqliteException? damage)
    {
        damage = null;
        var table = new ResultTable([]);
        try
        {
            using var statement = Open.Prepare(query);
            table = new ResultTable(statement.Columns);
            while (statement.Next()) table.Rows.Add(ReadRow(statement));
        }
        catch (SqliteException error) when (!error.IsTransient)
        {
            // The connection cannot be used any more, so stop reading and report the damage to the caller.
            damage = error;
        }
        return table;
    }

    public ResultRow? GetFirstRow(string query, params ReadOnlySpan<object?> arguments)
    {
        using var statement = Open.Prepare(query, arguments);
        return statement.Next() ? ReadRow(statement) : null;
    }

    /// <summary>Returns the first cell of the first row. Null if there is no row or no value.</summary>
    public object? GetObject(string query, params ReadOnlySpan<object?> arguments)
    {
        using var statement = Open.Prepare(query, arguments);
        return statement.Next() && statement[0] is var value and not DBNull ? value : null;
    }

    /// <summary>Returns the first cell of the first row. Numbers are converted to long or float, so T cannot be int or double.</summary>
    public T GetObject<T>(string query, params ReadOnlySpan<object?> arguments) => (T)GetObject(query, arguments)!;

    /// <summary>Runs a statement and returns the number of changed rows.</summary>
    public int SetData(string query, params ReadOnlySpan<object?> arguments)
    {
        Open.Run(query, arguments);
        return Open.Changes;
    }

    public static void SetPrimaryKey(ResultTable table, params string[] columns)
    {
        if (Array.Find(columns, column => !table.Columns.Contains(column)) is { } unknown)
            throw new ArgumentException($"The result has no column \"{unknown}\", only {string.Join(", ", table.Columns)}.");
        table.PrimaryKey = columns;
    }

    private static ResultRow ReadRow(SqliteStatement statement)
    {
        var cells = new object[statement.Columns.Count];
        for (var i = 0; i < cells.Length; i++) cells[i] = statement[i];
        return new ResultRow(statement.Columns, cells);
    }

    private static void RegisterIsConnecting(string filePath)
    {
        lock (m_dictListConnecting)
        {
            var key = AdjustFilePath(filePath);
            m_dictListConnecting[key] = m_dictListConnecting.GetValueOrDefault(key) + 1;
        }
    }

    private static void UnregisterIsConnecting(string filePath)
    {
        lock (m_dictListConnecting) m_dictListConnecting[AdjustFilePath(filePath)]--;
    }

    internal static WaitToken<DBManager> RunOnWorker(Func<DBManager> create)
    {
        var token = new WaitToken<DBManager>();
        Task.Run(() =>
        {
            try
            {
                token.SetResult(create());
            }
            catch (Exception error)
            {
                token.SetFault(error);
            }
        });
        return token;
    }
}
