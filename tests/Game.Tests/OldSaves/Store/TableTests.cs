using Nimbrel.SaveGameObsSystem;

namespace Game.Tests.OldSaves.Store;

public sealed class TableTests : OlderStore
{
    public TableTests() => Login();

    [Fact]
    public void Player_items_can_be_filtered_by_id_category_and_custom_flag()
    {
        Assert.Equal([1, 2, 3, 4], new[]
        {
            Insert("Ship", "s1", 1, "Red"), Insert("ship", "S1", 2, ""), Insert("SHIP", "s2", 3, "blue"), Insert("drone", "s1", 4, "red"),
        });
        Check();
        Relogin();
        Check();
        SaveGameObs.Logout();
        Assert.Equal(["1|Ship|s1|1|{\"id\":\"hello\",\"age\":19}|Red|0|0"], Rows("SELECT * FROM UserResource WHERE id = 1"));

        Assert.Empty(Host.Errors);
        Run("DELETE FROM sqlite_sequence");
        Login();
        Assert.Equal(["UserResource: Cannot parse max id!"], Host.Errors);
        Assert.Equal(5, Insert("ship", "new", 1, ""));

        static void Check()
        {
            Assert.Equal("1 2", Ids(UR.GetList("SHIP", "S1")));
            Assert.Equal("1 2 3", Ids(UR.GetListWithCategory("ship")));
            Assert.Equal("1 2 4", Ids(UR.GetListWithResourceID("s1")));
            Assert.Equal("1 4", Ids(UR.GetListWithResourceID("s1", "RED")));
            Assert.Equal("2", Ids(UR.GetListWithResourceID("s1", "RED", reverse: true)));
            Assert.Equal((2, 3), (UR.GetFirst("ship", "s1", "red", reverse: true)!.id, UR.GetFirstWithCategory("ship", "blue")!.id));
            Assert.Equal(1, UR.GetFirstWithResourceID("S1")!.id);
            Assert.Null(UR.GetWithId(1, "blue"));
            Assert.Null(UR.GetWithId(9));
            Assert.Equal("hello", UR.GetWithId(1)!.GetData<Thing>()!.id);
        }
    }

    [Fact]
    public void Changes_to_a_player_item_are_saved_only_by_a_commit()
    {
        Insert("ship", "s1", 1, "");
        var row = UR.GetFirst("ship", "s1")!;
        row.amount = 5;
        Assert.Equal(1, UR.GetWithId(1)!.amount);
        Assert.True(row.Commit());
        Assert.Equal(5, UR.GetWithId(1)!.amount);

        row.category = "old ship";
        UR.Delete(row);
        Assert.Null(UR.GetWithId(1));
        Assert.True(UR.Commit(row));
        Assert.Equal(("1", ""), (Ids(UR.GetList("old ship", "s1")), Ids(UR.GetListWithCategory("ship"))));

        Assert.False(new RowUR().Commit());
        Assert.False(UR.Commit(new RowUR(7, null)));
        row.LockDataType<Thing>();
        Assert.Throws<InvalidCastException>(() => row.SetData(new List<int>()));
        Assert.Throws<InvalidCastException>(() => row.GetData<string>());
        row.UnlockDataType();
        row.SetData(new Thing { id = null! });
        Assert.Equal("{\"id\":\"\",\"age\":19}", row.dataJson);
    }

    [Fact]
    public void Deleted_rows_are_hidden_from_the_game_but_kept_for_the_server()
    {
        Assert.False(UR.DeleteAll());
        for (var i = 1; i <= 3; i++) Insert("ship", "s" + i / 3, i, "");
        Assert.True(UR.Delete(1));
        Assert.False(UR.Delete(1));
        Assert.Equal((2, 2), (UR.GetFirst("ship", "s0")!.id, UR.GetFirstWithCategory("ship")!.id));
        UR.Delete(2);
        Assert.Null(UR.GetFirst("ship", "s0"));
        Assert.Equal(3, UR.GetFirstWithCategory("ship")!.id);
        Assert.True(UR.DeleteAll());
        Relogin();
        Assert.Empty(UR.GetListWithCategory("ship"));
        Assert.Equal(4, Insert("ship", "new", 1, ""));
        SaveGameObs.Logout();
        Assert.Equal(["1|1", "2|1", "3|1", "4|0"], Rows("SELECT id, wait_delete FROM UserResource"));
    }

    [Fact]
    public void Document_ids_are_case_insensitive()
    {
        UD.Save("Energy", new Thing { id = "one" });
        UD.Save("ENERGY", new Thing { id = "đ \"two\"", age = 2 });
        Assert.Equal(2, UD.Load<Thing>("energy")!.age);
        Assert.Null(UD.Load<Thing>("missing"));
        Assert.Equal(5, UD.Load("made", () => new Thing { age = 5 })!.age);
        Assert.Null(UD.Load<Thing>("failed", () => throw new InvalidOperationException("Provoked")));

        UD.Save("gone", new Thing());
        UD.Delete("GONE");
        Assert.Null(UD.Load<Thing>("gone"));
        Relogin();
        Assert.Null(UD.Load<Thing>("gone"));
        Assert.Equal(19, UD.Load("gone", () => new Thing())!.age);
        SaveGameObs.Logout();
        Assert.Equal(
            ["Energy|{\"id\":\"đ \\\"two\\\"\",\"age\":2}|0|0", "made|{\"id\":\"hello\",\"age\":5}|0|0", "gone|{\"id\":\"hello\",\"age\":19}|0|0"],
            Rows("SELECT * FROM UserData ORDER BY rowid"));
    }

    [Fact]
    public void An_unreadable_document_is_renamed_and_kept()
    {
        UD.Save("a", "{\"age\":\"many\"}");
        Host.ClearLogs();
        Assert.Null(UD.Load<Thing>("a"));
        Assert.Equal(7, UD.Load("a", () => new Thing { age = 7 })!.age);
        Assert.Equal(7, UD.Load<Thing>("a")!.age);
        Assert.Contains("a.damaged", Host.Errors.Last());
        UD.Save("a", "[");
        UD.Load("a", () => new Thing());
        SaveGameObs.Logout();
        Assert.Equal(
            ["a.damaged|{\"age\":\"many\"}|1", "a.damaged2|[|1"],
            Rows("SELECT id, data_json, sync_status FROM UserData WHERE id LIKE 'a.%'"));
    }

    [Theory]
    [InlineData("'; DROP TABLE UserData; --")]
    [InlineData("")]
    [InlineData(" ")]
    [InlineData("İ ß Đ")]
    [InlineData("a\0b")]
    [InlineData("\ud83d\ude80")]
    public void Ids_in_the_legacy_save_can_contain_any_characters(string id)
    {
        UD.Save("a", "1");
        UD.Save(id, new Thing { id = id });
        Insert(id, id, float.NaN, id);
        UE.PlusAmountToday("e", id, float.NaN);
        Relogin();
        Assert.Equal(id, UD.Load<Thing>(id)!.id);
        UD.Save(id, new Thing { id = id, age = 20 });
        Relogin();
        Assert.Equal(20, UD.Load<Thing>(id)!.age);
        Assert.Equal(id, UR.GetFirst(id, id, id)!.resourceID);
    }

    private static long Insert(string category, string resourceId, float amount, string flags)
    {
        var row = new RowUR(category, resourceId, amount, new Thing(), flags, SyncStatus.NotSync);
        Assert.True(UR.Insert(row));
        return row.id;
    }

    private static string Ids(IEnumerable<RowUR> rows) => string.Join(" ", rows.Select(row => row.id));

    private sealed class Thing
    {
        public string id = "hello";
        public int age = 19;
        public int Twice => age * 2;
        public string Automatic { get; set; } = "left out";
    }
}
