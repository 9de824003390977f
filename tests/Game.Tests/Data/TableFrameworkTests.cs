using Nimbrel.DataTableSystem.SoTableSystem;

namespace Game.Tests.Data;

public class TableFrameworkTests
{
    private const string Path = "Database/Test";

    public enum Kind { Small, Big }

    public sealed class Row
    {
        public string A { get; init; } = "";
        public string B { get; init; } = "";
        public int C { get; init; }
        public int D { get; init; }
        public float Size { get; init; } = 1f;
        public Kind Kind { get; init; }
        internal string Json { get; init; } = "";

        public override string ToString() => $"{A}{B}{C}{D}";
    }

    public sealed class ByC : SoTableOneId<ByC, Row, int>
    {
        protected internal override string InstancePath => Path;
        protected override int GetRowId(Row row) => row.C;
    }

    public sealed class ByAC : SoTableTwoId<ByAC, Row, string, int>
    {
        protected internal override string InstancePath => Path;
        protected override void GetRowId(Row row, out string id1, out int id2) => (id1, id2) = (row.A, row.C);
    }

    public sealed class ByABC : SoTableThreeId<ByABC, Row, string, string, int>
    {
        protected internal override string InstancePath => Path;
        protected override void GetRowId(Row row, out string id1, out string id2, out int id3) => (id1, id2, id3) = (row.A, row.B, row.C);
    }

    public sealed class ByABCD : SoTableFourId<ByABCD, Row, string, string, int, int>
    {
        protected internal override string InstancePath => Path;
        protected override void GetRowId(Row row, out string id1, out string id2, out int id3, out int id4) =>
            (id1, id2, id3, id4) = (row.A, row.B, row.C, row.D);
    }

    [Fact]
    public void Table_columns_are_read_by_name_in_any_order()
    {
        using var host = new Host();
        using var files = new TestFiles((Path, """
            [
              // a designer's note
              {"c": 7, "a": "x", "kind": "Big", "json": [{"id": "gem"}, {"id": "coin"}]},
              {"a": "y", "b": "é", "c": 8, "size": 2.5, "json": "as text"},
            ]
            """));

        var (first, second) = (ByC.Rows[0], ByC.Rows[1]);
        Assert.Equal(("x", 7, Kind.Big, 1f, """[{"id": "gem"}, {"id": "coin"}]"""), (first.A, first.C, first.Kind, first.Size, first.Json));
        Assert.Equal(("é", 8, Kind.Small, 2.5f, "as text"), (second.B, second.C, second.Kind, second.Size, second.Json));
        Assert.Empty(host.Errors);
    }

    [Theory]
    [InlineData("[{\"c\": 1},\n{\"c\": \"two\"}]", "\"Database/Test\", row 2, line 2, column \"c\": expected a whole number, found \"two\".")]
    [InlineData("""[{"c": 1.5}]""", "\"Database/Test\", row 1, line 1, column \"c\": expected a whole number, found 1.5.")]
    [InlineData("""[{"size": [1, 2], "c": 1}]""", "\"Database/Test\", row 1, line 1, column \"size\": expected a number, found [1, 2].")]
    [InlineData("""[{"kind": "Huge"}]""", "\"Database/Test\", row 1, line 1, column \"kind\": expected one of Small, Big, found \"Huge\".")]
    [InlineData("""[{"sise": {"x": 1}, "c": 1}]""", "\"Database/Test\", row 1, line 1: there is no column \"sise\".")]
    public void An_invalid_table_cell_is_reported_and_keeps_its_default(string file, string expectedError)
    {
        using var host = new Host();
        using var files = new TestFiles((Path, file));
        Assert.NotEmpty(ByC.Rows);
        Assert.Equal([expectedError], host.Errors);
    }

    [Fact]
    public void A_missing_or_invalid_table_file_is_reported_each_time_the_table_is_used()
    {
        using var host = new Host();
        using (new TestFiles())
        {
            Assert.Empty(ByC.Rows);
            Assert.Null(ByC.GetRowById(1));
            string[] expectedErrors = ["\"Database/Test\" is not a table: the file does not exist.", "Get Instance failed!"];
            Assert.Equal([.. expectedErrors, .. expectedErrors], host.Errors);
        }
        host.ClearLogs();
        using (new TestFiles((Path, "[{\"c\": 1},\n {\"c\" 2}]")))
        {
            Assert.Null(ByC.GetRowById(1));
            Assert.StartsWith("\"Database/Test\" is not a table: line 2: ", host.Errors.First());
        }
        host.ClearLogs();
        // Rows after the closing bracket must be reported as an error, not ignored silently.
        using (new TestFiles((Path, "[{\"c\": 1}\n],\n {\"c\": 2}]")))
        {
            Assert.Null(ByC.GetRowById(1));
            Assert.StartsWith("\"Database/Test\" is not a table: line 2: ", host.Errors.First());
        }
        host.ClearLogs();
        using (new TestFiles((Path, "[]")))
        {
            Assert.Empty(ByC.Rows);
            Assert.Null(ByC.GetRowById(1));
            Assert.Empty(host.Errors);
        }
    }

    [Fact]
    public void GetRowByIdWithLog_logs_only_the_first_of_several_unknown_ids()
    {
        using var host = new Host();
        using var files = new TestFiles((Path, """[{"a": "a", "b": "x", "c": 1, "d": 1}]"""));

        Assert.Null(ByC.GetRowById(7));
        Assert.Null(ByAC.GetRowById("A", 1));
        Assert.Null(ByABCD.GetDictRowById("a", "x", 2));
        Assert.Empty(ByAC.GetListRowById("b"));
        Assert.Empty(host.Errors);

        ByC.GetRowByIdWithLog(7);
        ByAC.GetRowByIdWithLog("b", 5);
        ByAC.GetRowByIdWithLog("a", 5);
        Assert.Empty(ByAC.GetListRowByIdWithLog("c"));
        ByABC.GetRowByIdWithLog("a", "y", 9);
        ByABC.GetRowByIdWithLog("a", "x", 9);
        ByABCD.GetDictRowByIdWithLog("a", "x", 8);
        Assert.Equal(
            [
                "Cannot find row with id: 7",
                "Id1 not exist: b",
                "Id2 not exist: 5",
                "Id1 not exist: c",
                "Id2 not exist: y",
                "Id3 not exist: 9",
                "Id3 not exist: 8",
            ],
            host.Errors);
    }

    [Fact]
    public void GetListRowById_finds_all_rows_that_match_the_leading_ids()
    {
        using var host = new Host();
        using var files = new TestFiles((Path, """
            [
                {"a": "a", "b": "x", "c": 1, "d": 1},
                {"a": "a", "b": "y", "c": 1, "d": 1},
                {"a": "a", "b": "x", "c": 2, "d": 1},
                {"a": "a", "b": "x", "c": 1, "d": 2}
            ]
            """));
        Assert.Equal("ax11 ax12 ax21 ay11", string.Join(' ', ByABCD.GetListRowById("a")));
        Assert.Equal("ax11 ax12", string.Join(' ', ByABCD.GetListRowById("a", "x", 1)));
        Assert.NotSame(ByABCD.GetListRowById("a"), ByABCD.GetListRowById("a"));
    }

    [Fact]
    public void Duplicate_ids_in_a_table_throw_an_exception_at_the_first_lookup()
    {
        using var host = new Host();
        using var files = new TestFiles((Path, """[{"a": "a", "c": 1}, {"a": "a", "c": 2}, {"a": "a", "c": 2}, {"a": "a", "c": 3}]"""));

        ByC.CacheTable();
        Assert.Contains("\"2\"", Assert.Throws<InvalidDataException>(() => ByC.GetRowById(1)).Message);
        Assert.NotNull(ByC.GetRowById(2));
        Assert.Null(ByC.GetRowById(3));

        Assert.Throws<InvalidDataException>(() => ByAC.GetRowById("a", 1));
        Assert.Throws<InvalidDataException>(() => ByAC.GetRowById("a", 1));
        Assert.Equal(4, ByAC.Rows.Count);
    }

    [Fact]
    public void Rows_can_be_replaced_and_added_after_a_table_is_loaded()
    {
        using var host = new Host();
        using var files = new TestFiles((Path, """[{"a": "a", "c": 1}, {"a": "b", "c": 2}]"""));

        var changed = new Row { A = "a", C = 1, B = "new" };
        Assert.True(ByAC.PatchTable_ReplaceRow("a", 1, changed));
        Assert.Same(changed, ByAC.GetRowById("a", 1));
        Assert.Same(changed, ByAC.Rows[0]);
        Assert.False(ByAC.PatchTable_ReplaceRow("a", 9, changed));
        Assert.Empty(host.Errors);
        Assert.False(ByAC.PatchTable_AddRow(changed));
        Assert.Equal(["Đã tồn tại row này trong table: a - 1"], host.Errors);
        Assert.True(ByAC.PatchTable_AddRow(new Row { A = "c", C = 1 }));
        Assert.Equal(["a", "b", "c"], ByAC.DictRow.Keys);
        Assert.True(ByAC.PathTable_ReplaceDictRowById1("a", new OrderedDictionary<int, Row> { [5] = new() { A = "a", C = 5 } }));
        Assert.Equal("b2 c1 a5", string.Join(' ', ByAC.Rows.Select(row => $"{row.A}{row.C}")));

        Assert.False(ByC.PatchTable_AddRow(new Row { C = 2 }));
        Assert.True(ByC.PatchTable_AddRow(new Row { C = 3 }));
        Assert.Same(ByC.Rows[^1], ByC.GetRowById(3));
    }
}
