using Nimbrel.DataTableSystem.SqliteTableSystem;
using Nimbrel.DBManagerSystem;

namespace Game.Tests.OldSaves.Store;

/// <summary>Tests the database of legacy game data and its tables.</summary>
public sealed class GameDataTests : IDisposable
{
    private readonly Host host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Using_the_legacy_game_database_after_closing_it_throws()
    {
        var token = GameDataDB.InstallAsync();
        Assert.Same(token, GameDataDB.InstallAsync());
        Assert.Throws<InvalidOperationException>(() => GameDataDB.DBManager);
        Assert.True(host.RunUntilDone(() => token.IsFinished));
        Assert.Same(token.Result, GameDataDB.DBManager);
        GameDataDB.CloseConnection();
        Assert.Contains("thất bại", Assert.Throws<InvalidOperationException>(() => GameDataDB.DBManager).Message);
        Assert.True(GameDataDB.InstallAsync().IsFaulted);
    }

    [Fact]
    public void With_devMode_other_tools_can_open_the_legacy_game_database()
    {
        var setting = GameDataDBSetting.Instance!;
        setting.devMode = true;
        try
        {
            GameDataDB.Install();
            GameDataDB.CloseConnection();
            new SqliteConnection(DBManager.GetAbsoluteFilePath(setting.fileDbPath), setting.devModePassword).Dispose();
        }
        finally
        {
            // The settings stay loaded for the next tests.
            setting.devMode = false;
        }
    }

    [Fact]
    public void A_legacy_database_table_is_queried_only_once()
    {
        Assert.Equal(50, LevelTable.Rows.Count);
        Assert.Equal((2, 1), (LevelTable.GetRowById(3)?.Energy, LevelTable.Queries));
        Assert.Null(LevelTable.GetRowByIdWithLog(99));
        Assert.Single(host.Errors);
        Assert.True(LevelTable.PatchTable_AddRow(new() { Level = 99 }));
        Assert.Equal(99, LevelTable.Rows[^1].Level);

        // Close the database, to test that a table whose rows are set by InitTable works without it.
        GameDataDB.CloseConnection();
        List<LevelRow> rows = [new() { Level = 1, Energy = 7 }, new() { Level = 2, Energy = 7 }];
        PairTable.InitTable(rows);
        Assert.Same(rows, PairTable.Rows);
        Assert.Equal([1, 2], PairTable.GetListRowById(7).Select(row => row.Level));
        Assert.True(PairTable.PathTable_ReplaceDictRowById(7, new() { [5] = new() { Level = 5, Energy = 7 } }));
        Assert.Equal(5, Assert.Single(PairTable.Rows).Level);
    }

    [Fact]
    public void A_database_table_that_failed_to_load_is_loaded_again_on_its_next_use()
    {
        GameDataDB.Install();
        PairTable.Query = "SELECT * FROM nothing";
        Assert.Throws<SqliteException>(() => PairTable.Rows);
        PairTable.Query = "SELECT 1 AS level, 1 AS energy UNION ALL SELECT 1, 1";
        Assert.Throws<InvalidDataException>(() => PairTable.Rows);
        PairTable.Query = "SELECT * FROM character_level WHERE level > 48";
        Assert.Equal(2, PairTable.Rows.Count);
    }

    private sealed class LevelRow : SqliteRow
    {
        public int Level { get; set; }
        public int Energy { get; set; }

        public override void ImportData(ResultRow row) => (Level, Energy) = (row.GetInt("level"), row.GetInt("energy"));
    }

    private sealed class LevelTable : SqliteTableOneId<LevelTable, LevelRow, int>
    {
        public static int Queries { get; private set; }
        protected override DBManager DBManager => GameDataDB.DBManager;

        protected override string DataQueryString
        {
            get
            {
                Queries++;
                return "SELECT * FROM character_level";
            }
        }

        protected override int GetRowId(LevelRow row) => row.Level;
    }

    private sealed class PairTable : SqliteTableTwoId<PairTable, LevelRow, int, int>
    {
        public static string Query { get; set; } = "";
        protected override DBManager DBManager => GameDataDB.DBManager;
        protected override string DataQueryString => Query;

        protected override void GetRowId(LevelRow row, out int id1, out int id2) => (id1, id2) = (row.Energy, row.Level);
    }
}
