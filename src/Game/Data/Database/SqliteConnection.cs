using System.Security.Cryptography;
using System.Text;
using SQLitePCL;

namespace Nimbrel.DBManagerSystem;

/// <summary>An error that SQLite reported, with the name of the database file.</summary>
public sealed class SqliteException(int code, string message, string file) : Exception($"{message} ({file})")
{
    public int Code { get; } = code;

    /// <summary>True if the file is corrupt, is not a database or has a different password.</summary>
    public bool IsUnreadable => (Code & 0xff) is raw.SQLITE_NOTADB or raw.SQLITE_CORRUPT;

    /// <summary>True if a retry may succeed, for example because the file was locked.</summary>
    public bool IsTransient => (Code & 0xff) is raw.SQLITE_BUSY or raw.SQLITE_LOCKED or raw.SQLITE_FULL or raw.SQLITE_IOERR
        or raw.SQLITE_READONLY or raw.SQLITE_CANTOPEN or raw.SQLITE_NOMEM;
}

/// <summary>An open SQLite file, encrypted if it has a password. Not thread-safe.</summary>
public sealed class SqliteConnection : IDisposable
{
    private readonly sqlite3 database;
    private readonly string path;

    static SqliteConnection() => Batteries_V2.Init();

    /// <summary>Opens the file, or creates it if it is missing. Throws if the password is wrong.</summary>
    /// <param name="allowsTruncatedFile">True to open a truncated file and read what is left of it. Never write to such a file.</param>
    public SqliteConnection(string path, string password, bool allowsTruncatedFile = false)
    {
        this.path = path;
        var code = raw.sqlite3_open_v2(path, out database, raw.SQLITE_OPEN_READWRITE | raw.SQLITE_OPEN_CREATE, null);
        try
        {
            Check(code);
            if (password.Length > 0)
            {
                // All existing files use the SQLCipher 4 format, but the library's default is another cipher.
                Run("PRAGMA cipher = 'sqlcipher'");
                Run("PRAGMA legacy = 4");
                Check(raw.sqlite3_key(database, Encoding.UTF8.GetBytes(password)));
            }
            // Lets SQLite read corrupt files. Without this setting, a file with missing pages could not be opened.
            if (allowsTruncatedFile) Run("PRAGMA writable_schema = ON");
            // SQLite checks the password only when it reads from the file, so read something now.
            using var version = Prepare("PRAGMA user_version");
            version.Next();
        }
        catch
        {
            database.Dispose();
            throw;
        }
    }

    /// <summary>Derives a key with a fast hash, because the passwords ship with the game anyway.</summary>
    public static string CreateRawKey(string password) => $"x'{Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(password)))}'";

    public bool IsInTransaction => raw.sqlite3_get_autocommit(database) == 0;

    /// <summary>Number of rows changed by the last statement.</summary>
    public int Changes => raw.sqlite3_changes(database);

    /// <summary>Encrypts the file with another password.</summary>
    public void ChangePassword(string password) => Check(raw.sqlite3_rekey(database, Encoding.UTF8.GetBytes(password)));

    /// <summary>Prepares a statement. Question marks in the query are placeholders for the arguments, in order.</summary>
    public SqliteStatement Prepare(string query, params ReadOnlySpan<object?> arguments)
    {
        Check(raw.sqlite3_prepare_v2(database, query, out var prepared));
        var statement = new SqliteStatement(prepared, Check);
        try
        {
            for (var i = 0; i < arguments.Length; i++) Check(SqliteStatement.Bind(prepared, i + 1, arguments[i]));
            return statement;
        }
        catch
        {
            statement.Dispose();
            throw;
        }
    }

    /// <summary>Runs a statement and ignores its rows.</summary>
    public void Run(string query, params ReadOnlySpan<object?> arguments)
    {
        using var statement = Prepare(query, arguments);
        while (statement.Next()) { }
    }

    public void Dispose()
    {
        var code = raw.sqlite3_close_v2(database);
        if (code != raw.SQLITE_OK) throw new SqliteException(code, raw.sqlite3_errstr(code).utf8_to_string(), path);
    }

    private void Check(int code)
    {
        if (code != raw.SQLITE_OK) throw new SqliteException(code, raw.sqlite3_errmsg(database).utf8_to_string(), path);
    }
}

/// <summary>A prepared statement that steps through the rows of its result.</summary>
public sealed class SqliteStatement : IDisposable
{
    private readonly sqlite3_stmt statement;
    private readonly Action<int> check;

    internal SqliteStatement(sqlite3_stmt statement, Action<int> check)
    {
        this.statement = statement;
        this.check = check;
        Columns = [.. Enumerable.Range(0, raw.sqlite3_column_count(statement)).Select(i => raw.sqlite3_column_name(statement, i).utf8_to_string())];
    }

    public IReadOnlyList<string> Columns { get; }

    /// <summary>A cell of the current row. Numbers are either long or float.</summary>
    public object this[int column] => raw.sqlite3_column_type(statement, column) switch
    {
        raw.SQLITE_INTEGER => raw.sqlite3_column_int64(statement, column),
        raw.SQLITE_FLOAT => (float)raw.sqlite3_column_double(statement, column),
        raw.SQLITE_TEXT => raw.sqlite3_column_text(statement, column).utf8_to_string(),
        raw.SQLITE_BLOB => raw.sqlite3_column_blob(statement, column).ToArray(),
        _ => DBNull.Value,
    };

    /// <summary>Advances to the next row. Returns false after the last one.</summary>
    public bool Next()
    {
        var code = raw.sqlite3_step(statement);
        if (code is not (raw.SQLITE_ROW or raw.SQLITE_DONE)) check(code);
        return code == raw.SQLITE_ROW;
    }

    public void Dispose() => statement.Dispose();

    internal static int Bind(sqlite3_stmt statement, int index, object? value) => value switch
    {
        null or DBNull => raw.sqlite3_bind_null(statement, index),
        string text => raw.sqlite3_bind_text(statement, index, text),
        bool flag => raw.sqlite3_bind_int(statement, index, flag ? 1 : 0),
        int number => raw.sqlite3_bind_int(statement, index, number),
        long number => raw.sqlite3_bind_int64(statement, index, number),
        float number => raw.sqlite3_bind_double(statement, index, number),
        double number => raw.sqlite3_bind_double(statement, index, number),
        byte[] bytes => raw.sqlite3_bind_blob(statement, index, bytes),
        _ => throw new ArgumentException($"SQLite stores strings, numbers and bytes, not {value.GetType().Name}."),
    };
}
