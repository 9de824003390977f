using SQLitePCL;

namespace Nimbrel.DBManagerSystem;

/// <summary>What SQLite refused to do, and with which file.</summary>
public sealed class SqliteException(int code, string message, string file) : Exception($"{message} ({file})")
{
    public int Code { get; } = code;

    /// <summary>The file is damaged, no database, or its key is another one. SQLite cannot tell these apart.</summary>
    public bool IsUnreadable => (Code & 0xff) is raw.SQLITE_NOTADB or raw.SQLITE_CORRUPT;
}

/// <summary>An open SQLite file, encrypted when it has a password. One thread at a time.</summary>
public sealed class SqliteConnection : IDisposable
{
    private readonly sqlite3 database;
    private readonly string path;

    static SqliteConnection() => Batteries_V2.Init();

    /// <summary>Opens the file or creates it. A wrong password shows at the first query.</summary>
    public SqliteConnection(string path, string password)
    {
        this.path = path;
        var code = raw.sqlite3_open_v2(path, out database, raw.SQLITE_OPEN_READWRITE | raw.SQLITE_OPEN_CREATE, null);
        try
        {
            Check(code);
            if (password.Length > 0) Check(raw.sqlite3_key(database, System.Text.Encoding.UTF8.GetBytes(password)));
        }
        catch
        {
            database.Dispose();
            throw;
        }
    }

    public bool IsInTransaction => raw.sqlite3_get_autocommit(database) == 0;

    public void ChangePassword(string password) => Check(raw.sqlite3_rekey(database, System.Text.Encoding.UTF8.GetBytes(password)));

    /// <summary>Rows that the last statement changed.</summary>
    public int Changes => raw.sqlite3_changes(database);

    /// <summary>Runs one statement and hands over each row of its result. Arguments take the places of its question marks, in order.</summary>
    public void Run(string query, ReadOnlySpan<object?> arguments, Action<sqlite3_stmt>? onColumns = null, Func<sqlite3_stmt, bool>? onRow = null)
    {
        Check(raw.sqlite3_prepare_v2(database, query, out var statement));
        using (statement)
        {
            for (var i = 0; i < arguments.Length; i++) Check(Bind(statement, i + 1, arguments[i]));
            onColumns?.Invoke(statement);
            int code;
            while ((code = raw.sqlite3_step(statement)) == raw.SQLITE_ROW)
                if (onRow?.Invoke(statement) == false) return;
            if (code != raw.SQLITE_DONE) Check(code);
        }
    }

    public void Dispose()
    {
        var code = raw.sqlite3_close_v2(database);
        if (code != raw.SQLITE_OK) throw new SqliteException(code, raw.sqlite3_errstr(code).utf8_to_string(), path);
    }

    private static int Bind(sqlite3_stmt statement, int place, object? value) => value switch
    {
        null or DBNull => raw.sqlite3_bind_null(statement, place),
        string text => raw.sqlite3_bind_text(statement, place, text),
        bool flag => raw.sqlite3_bind_int(statement, place, flag ? 1 : 0),
        int number => raw.sqlite3_bind_int(statement, place, number),
        long number => raw.sqlite3_bind_int64(statement, place, number),
        float number => raw.sqlite3_bind_double(statement, place, number),
        double number => raw.sqlite3_bind_double(statement, place, number),
        byte[] bytes => raw.sqlite3_bind_blob(statement, place, bytes),
        _ => throw new ArgumentException($"SQLite stores texts, numbers and bytes, not {value.GetType().Name}."),
    };

    private void Check(int code)
    {
        if (code != raw.SQLITE_OK) throw new SqliteException(code, raw.sqlite3_errmsg(database).utf8_to_string(), path);
    }
}
