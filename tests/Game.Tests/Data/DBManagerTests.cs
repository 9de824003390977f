using Nimbrel.DataTableSystem.SqliteTableSystem;
using Nimbrel.DBManagerSystem;

namespace Game.Tests.Data;

public sealed class DBManagerTests : IDisposable
{
    private const string Template = "Test/Template";

    // Raw keys open a file immediately, while a password takes a tenth of a second.
    private static readonly string Setup = SqliteConnection.CreateRawKey("setup");
    private static readonly string Own = SqliteConnection.CreateRawKey("own");
    private static readonly string Older = SqliteConnection.CreateRawKey("older");

    private readonly Host host = new();
    private readonly TestFiles files = new();
    private readonly string file = DBManager.GetAbsoluteFilePath("Database/Test.db");

    public DBManagerTests()
    {
        var templatePath = Path.Combine(App.DataFolder, "template.db");
        using (var database = new SqliteConnection(templatePath, Setup))
        {
            database.Run("CREATE TABLE t (i INTEGER, r REAL, s TEXT, b BLOB, n TEXT)");
            database.Run("INSERT INTO t VALUES (?, ?, ?, ?, ?)", (1L << 32) + 1, 0.1, "it's \"é\"", new byte[] { 1, 2 }, null);
        }
        files.Add(Template + ".db", File.ReadAllBytes(templatePath));
    }

    public void Dispose()
    {
        files.Dispose();
        host.Dispose();
    }

    [Fact]
    public void Reading_a_database_cell_as_the_wrong_type_throws()
    {
        var database = DBManager.Create(Template, file, Setup, Own);
        var row = database.GetFirstRow("SELECT * FROM t WHERE s = ? AND i > ?", "it's \"é\"", 5)!;
        Assert.Equal(((1L << 32) + 1, 1), (row.GetLong("i"), row.GetInt("i")));
        Assert.Equal(0.1f, row.GetFloat("r"));
        Assert.Equal([1, 2], (byte[])row["b"]);
        Assert.Null(row.GetStringNullable("n"));
        Assert.Throws<InvalidCastException>(() => row.GetString("n"));
        Assert.Throws<InvalidCastException>(() => row.GetFloat("i"));
        Assert.Contains("\"x\"", Assert.Throws<ArgumentException>(() => row["x"]).Message);

        Assert.Null(database.GetObject("SELECT n FROM t"));
        Assert.Null(database.GetObject<string>("SELECT s FROM t WHERE 0"));
        Assert.Throws<NullReferenceException>(() => database.GetObject<long>("SELECT i FROM t WHERE 0"));
        Assert.Throws<InvalidCastException>(() => database.GetObject<int>("SELECT i FROM t"));
        Assert.Equal(1, database.SetData("UPDATE t SET n = ?", "'; DROP TABLE t; --"));
        Assert.Equal("'; DROP TABLE t; --", database.GetObject<string>("SELECT n FROM t"));
        Assert.Contains("no such table: u", Assert.Throws<SqliteException>(() => database.GetData("SELECT * FROM u")).Message);
        database.CloseConnection();
    }

    [Fact]
    public void A_database_file_is_encrypted_with_its_own_password()
    {
        DBManager.Create(Template, file, Setup, "a password").CloseConnection();
        Assert.False(File.ReadAllBytes(file).AsSpan().StartsWith("SQLite"u8));
        Assert.True(Assert.Throws<SqliteException>(() => DBManager.Create(Template, file, Setup, Setup)).IsUnreadable);
        Assert.Equal(0, DBManager.CountConnecting(file));
    }

    [Fact]
    public void An_open_database_file_is_neither_replaced_nor_deleted()
    {
        var first = DBManager.Create(Template, file, Setup, Own);
        var second = DBManager.Create(Template, file, Setup, Own);
        Assert.Equal(2, DBManager.CountConnecting(file.ToUpperInvariant().Replace('/', '\\')));
        first.CloseConnection();
        first.CloseConnection();
        Assert.Throws<InvalidOperationException>(() => DBManager.DeleteDB(file));
        Assert.Throws<InvalidOperationException>(() => DBManager.SetupDB(Template, file, Setup, Own));
        second.CloseConnection();
        DBManager.DeleteDB(file);
        Assert.False(File.Exists(file));
    }

    [Fact]
    public void An_unreadable_database_file_is_renamed_and_replaced()
    {
        DBManager.Create(Template, file, Setup, Older).CloseConnection();
        var old = File.ReadAllBytes(file);

        var database = DBManager.CreateForce(Template, file, Setup, Own);
        Assert.Equal(1L, database.GetObject<long>("SELECT count(*) FROM t"));
        database.CloseConnection();
        var kept = Assert.Single(Directory.GetFiles(Path.GetDirectoryName(file)!), x => x != file);
        Assert.Equal(old, File.ReadAllBytes(kept));
        Assert.Contains(host.Logs, x => x.Text.Contains(kept));
        Assert.DoesNotContain(host.Logs, x => x.Text.Contains(Older) || x.Text.Contains(Own));
    }

    [Fact]
    public void A_corrupt_shipped_database_does_not_replace_the_installed_one()
    {
        DBManager.Create(Template, file, Setup, Setup).CloseConnection();
        var good = File.ReadAllBytes(file);
        files.Add(Template + ".db", new byte[4096]);
        Assert.True(Assert.Throws<SqliteException>(() => DBManager.SetupDB(Template, file, Setup, Setup)).IsUnreadable);
        Assert.Equal(good, File.ReadAllBytes(file));
    }

    [Fact]
    public void CreateForce_does_not_replace_a_locked_file()
    {
        DBManager.Create(Template, file, Setup, Own).CloseConnection();
        using var other = new SqliteConnection(file, Own);
        other.Run("BEGIN EXCLUSIVE");
        Assert.Contains("locked", Assert.Throws<SqliteException>(() => DBManager.CreateForce(Template, file, Setup, Own)).Message);
        Assert.Single(Directory.GetFiles(Path.GetDirectoryName(file)!, "*.db*"), x => !x.EndsWith("-journal"));
    }

    [Fact]
    public void A_database_can_be_created_asynchronously()
    {
        NimbrelRx.AutoInitialize();
        var token = DBManager.CreateForceAsync(Template, file, Setup, Own);
        Assert.True(host.RunUntilDone(() => token.IsFinished));
        Assert.Equal(1, token.Result.SetData("DELETE FROM t"));
        token.Result.CloseConnection();

        var missing = DBManager.CreateAsync("Test/None", file + "2", Setup, Own);
        Assert.True(host.RunUntilDone(() => missing.IsFinished));
        Assert.Contains("File database to setup empty!", missing.Exception!.Message);
    }
}
