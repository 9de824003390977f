using System.Text.Json;
using Nimbrel.SaveGameSystem;

namespace Game.Tests.Save;

/// <summary>Tests the nodes and records of a save in memory.</summary>
public sealed class TreeTests : IDisposable
{
    private readonly Host host = new();
    private readonly MemoryStorage storage = new();
    private readonly Database tree;

    public TreeTests()
    {
        tree = new Database("0", storage);
        tree.OpenDatabase();
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Only_nodes_with_children_are_stored_as_separate_records()
    {
        Assert.Equal((0, 100L, -1L), (tree.ChildCount, tree.NodeIdSeq, tree.ChildKeySeq));
        Assert.Equal("""{"nIdSeq":100,"cSeq":-1,"childs":{}}""", tree.ToJson());

        var battle = tree["inBattle"];
        Assert.True(storage.TakeMarks("db"));
        Assert.Same(battle, tree["inBattle"]);
        Assert.True(storage.TakeMarks());

        battle["isInBattle"].BoolValue = true;
        Assert.True(storage.TakeMarks("db", "101"));
        battle["gameMode"].IntValue = 1;
        battle["level"].IntValue = 3;
        Assert.True(storage.TakeMarks("101"));

        Assert.Equal("""{"nIdSeq":101,"cSeq":-1,"childs":{"inBattle":{"nType":1,"nId":101}}}""", tree.ToJson());
        Assert.Equal(
            """{"cSeq":-1,"childs":{"isInBattle":{"nType":50,"val":1},"gameMode":{"nType":20,"val":1},"level":{"nType":20,"val":3}}}""",
            battle.ToJson());
    }

    [Fact]
    public void TryGetChild_and_HasChild_do_not_create_missing_nodes()
    {
        tree["number"].IntValue = 5;
        Assert.False(tree.TryGetChild("money", out _));
        Assert.False(tree.TryGetChild(out _, "money", "gold"));
        Assert.False(tree.TryGetChild(out _, "number", "below"));
        Assert.False(tree.HasChild("") || tree.HasChild("money"));
        Assert.Equal(1, tree.ChildCount);
        tree["money"][7].IntValue = 9;
        Assert.True(tree.TryGetChild(out var found, "money", 7));
        Assert.Equal(9, found.IntValue);
    }

    [Fact]
    public void Looking_up_an_empty_key_logs_an_error_and_returns_null()
    {
        Assert.Null(tree[""]);
        Assert.False(tree.TryGetChild("", out _));
        tree.DeleteChild("");
        Assert.Equal(["Child key cannot empty", "Child key cannot empty", "Child key cannot empty"], host.Errors);
        Assert.Equal(0, tree.ChildCount);
    }

    [Fact]
    public void Setting_a_node_to_a_value_keeps_its_children()
    {
        var vip = tree["vip"];
        var point = vip["point"];
        point.IntValue = 4;
        vip.IntValue = 7;
        Assert.Equal((NodeType.Int, 101L), (vip.NodeType, vip.NodeId));
        Assert.Same(point, vip["point"]);
        Assert.Equal((NodeType.Object, 101L), (vip.NodeType, vip.NodeId));
    }

    [Fact]
    public void Automatically_assigned_keys_are_never_reused()
    {
        _ = tree["0"];
        _ = tree["1"];
        Assert.Equal("2", tree.AddChild().Key);
        tree.DeleteChild("2");
        Assert.Equal("3", tree.AddChild().Key);
        Assert.Equal(["0", "1", "3"], tree.Select(c => c.Key));
    }

    [Fact]
    public void Deleting_a_node_also_deletes_descendants_that_are_not_loaded()
    {
        tree["a"]["b"]["c"]["d"].IntValue = 1;
        var reopened = storage.Reopen(tree);
        storage.Marks.Clear();
        reopened.DeleteChild("a");
        Assert.True(storage.TakeMarks("db", "-101", "-102", "-103"));

        reopened.DeleteChild("a");
        Assert.Contains(host.Logs, e => e.Text == "Has no child with this key to delete: a");
    }

    [Fact]
    public void DeleteAllChild_deletes_nothing_if_its_condition_throws()
    {
        var numbers = tree["numbers"];
        numbers.AddChildValueRange([1, 3, 5]);
        Assert.Throws<InvalidOperationException>(() => numbers.DeleteAllChildValue((int v) => v > 4 ? throw new InvalidOperationException() : true));
        Assert.Equal(3, numbers.ChildCount);
        Assert.Equal(2, numbers.DeleteAllChildValue((int v) => v > 2));
        Assert.Equal("0", Assert.Single(numbers).Key);
    }

    [Fact]
    public void A_loop_over_children_may_change_them_but_blocks_other_threads()
    {
        tree["a"].IntValue = 1;
        tree["b"].IntValue = 2;
        foreach (var child in tree)
        {
            Assert.True(IsLocked());
            tree[child.Key + "2"].IntValue = 3;
            child.Delete();
        }
        Assert.False(IsLocked());
        Assert.Equal(["a2", "b2"], tree.Select(c => c.Key));

        bool IsLocked()
        {
            var isLocked = true;
            Threads.RunOnOtherThread(() =>
            {
                if (!Monitor.TryEnter(tree)) return;
                Monitor.Exit(tree);
                isLocked = false;
            });
            return isLocked;
        }
    }

    [Fact]
    public void A_transaction_that_throws_leaves_the_save_data_unchanged()
    {
        var (gems, ships) = (tree["gems"], tree["ships"]);
        gems.IntValue = 5;
        foreach (var ship in new[] { "a", "b", "c" }) ships[ship]["level"].IntValue = 1;
        var (ship_b, before) = (ships["b"], ships.ToJson());

        Assert.Throws<NotSupportedException>(() => tree.Change(() =>
        {
            gems["price"].IntValue = 100;
            ships["d"]["level"].IntValue = 4;
            ship_b["level"].StringValue = "high";
            ship_b.Delete();
            ships.DeleteAllChild(ship => ship.Key == "a");
            tree.DeleteAllChild();
            tree["gems"].FloatValue = 7f;
            throw new NotSupportedException();
        }));

        Assert.Equal((5, 1, before), (gems.IntValue, ship_b["level"].IntValue, ships.ToJson()));
        Assert.Equal([gems, ships], tree);
        var stored = storage.Reopen(tree);
        Assert.Equal((5, 1, before), (stored["gems"].IntValue, stored["ships"]["a"]["level"].IntValue, stored["ships"].ToJson()));
    }

    [Fact]
    public void A_failed_nested_transaction_rolls_back_only_its_own_changes()
    {
        tree["gems"].IntValue = 5;
        tree.Change(() =>
        {
            tree["gems"].IntValue = 6;
            Assert.Throws<NotSupportedException>(() => tree.Change(() =>
            {
                tree["gems"].IntValue = 7;
                throw new NotSupportedException();
            }));
            tree["coins"].IntValue = 1;
        });
        Assert.Equal((6, 1), (tree["gems"].IntValue, tree["coins"].IntValue));
    }

    [Fact]
    public void Transactions_that_throw_are_rolled_back_completely()
    {
        var random = new Random(7);
        for (var round = 0; round < 400; round++)
        {
            for (var step = 0; step < 6; step++) ChangeAnything();
            if (round % 10 == 0) tree.InitializeAllChild();
            var (before, stored, nodes) = (Dump(tree), Dump(storage.Reopen(tree)), GetDescendants(tree).ToList());
            Assert.Throws<NotSupportedException>(() => tree.Change(() =>
            {
                for (var step = random.Next(12); step > 0; step--) ChangeAnything();
                Assert.Throws<NotSupportedException>(() => tree.Change(() =>
                {
                    for (var step = random.Next(12); step > 0; step--) ChangeAnything();
                    throw new NotSupportedException();
                }));
                for (var step = random.Next(12); step > 0; step--) ChangeAnything();
                throw new NotSupportedException();
            }));
            Assert.Equal(before, Dump(tree));
            Assert.Equal(nodes, GetDescendants(tree));
            Assert.DoesNotContain(nodes, node => node.IsDeleted);
            Assert.Equal(stored, Dump(storage.Reopen(tree)));
        }

        void ChangeAnything()
        {
            NodeHolder holder = tree;
            for (var depth = random.Next(3); depth > 0; depth--) holder = holder[Key()];
            switch (random.Next(9))
            {
                case 0: holder.DeleteChild(Key()); break;
                case 1: holder.DeleteAllChild(); break;
                case 2: holder.DeleteAllChild(child => child.Key[0] % 2 == 0); break;
                case 3: holder[Key()].StringValue = $"{random.Next(9)}"; break;
                case 4: holder.AddChild().FloatValue = random.Next(9); break;
                case 5: holder[Key()][Key()][Key()].BoolValue = true; break;
                default: holder[Key()].IntValue = random.Next(9); break;
            }
        }

        string Key() => "abcd"[random.Next(4)].ToString();
    }

    private static IEnumerable<SGNode> GetDescendants(NodeHolder holder) => holder.SelectMany(child => GetDescendants(child).Prepend(child));

    private static string Dump(NodeHolder holder) => string.Concat(holder.Select(child => $"{child.Key}={GetValue(child)}({Dump(child)}) "));

    private static object GetValue(SGNode node) => node.NodeType switch
    {
        NodeType.Object or NodeType.Undefined => node.NodeType,
        NodeType.String => node.StringValue,
        _ => node.FloatValue,
    };

    [Fact]
    public void A_node_keeps_its_value_if_a_missing_child_is_read()
    {
        var gold = tree["money"]["gold"];
        gold.IntValue = 7;
        storage.Marks.Clear();
        Assert.Equal(0, gold["typing"]["error"].IntValue);
        Assert.True(storage.TakeMarks());
        Assert.Equal(7, storage.Reopen(tree)["money"]["gold"].IntValue);
        Assert.Contains("\"money/gold\" holds a value", Assert.Single(host.Logs, e => e.Level == LogLevel.Warning).Text);

        gold["typing"]["error"].IntValue = 1;
        Assert.Equal(1, storage.Reopen(tree)["money"]["gold"]["typing"]["error"].IntValue);
    }

    [Fact]
    public void Writing_to_a_deleted_node_logs_a_warning()
    {
        var gold = tree["money"]["gold"];
        tree.DeleteChild("money");
        gold.IntValue = 7;
        Assert.Contains("\"money/gold\" was deleted", Assert.Single(host.Logs, e => e.Level == LogLevel.Warning).Text);
    }

    [Fact]
    public void Child_records_can_be_loaded_in_parallel_even_while_they_are_being_enumerated()
    {
        for (var i = 0; i < 50; i++) tree["level"][i]["stars"].IntValue = i;
        var reopened = storage.Reopen(tree);
        reopened["level"].InitializeAllChild();
        Assert.All(reopened["level"], level => Assert.True(level.IsInitialized));

        reopened = storage.Reopen(tree);
        foreach (var top in reopened) top.InitializeAllChild();
        Assert.Equal(49, reopened["level"][49]["stars"].IntValue);
    }

    [Fact]
    public void All_types_of_values_are_saved_and_loaded_unchanged()
    {
        var node = tree["values"];
        var texts = new[] { "Đã lưu \U0001F680 \"quoted\" \\ \b\f\n\r\t \u0001\u001F\u007F / <b>&'", "", "null" };
        for (var i = 0; i < texts.Length; i++) node["text" + i].StringValue = texts[i];
        node["none"].SetString(null);
        node["long"].LongValue = long.MaxValue - 1;
        node["float"].FloatValue = 0.1f;
        node["endless"].FloatValue = float.NegativeInfinity;
        node["decimal"].DecimalValue = -3.250m;
        node["bool"].BoolValue = true;
        _ = node["untouched"];

        Assert.Contains("""Đã lưu 🚀 \"quoted\" \\ \b\f\n\r\t \u0001\u001F""" + "\u007F / <b>&'\"", node.ToJson());
        Assert.Contains("""
            "none":{"nType":10,"val":null},"long":{"nType":22,"val":9223372036854775806}
            """, node.ToJson());
        Assert.Contains("""
            "decimal":{"nType":23,"val":"-3.250"},"bool":{"nType":50,"val":1},"untouched":{"nType":0}
            """, node.ToJson());

        var back = storage.Reopen(tree)["values"];
        for (var i = 0; i < texts.Length; i++) Assert.Equal(texts[i], back["text" + i].StringValue);
        Assert.Null(back["none"].StringValue);
        Assert.Equal(long.MaxValue - 1, back["long"].LongValue);
        Assert.Equal(0.1f, back["float"].FloatValue);
        Assert.Equal(float.NegativeInfinity, back["endless"].FloatValue);
        Assert.Equal(-3.25m, back["decimal"].DecimalValue);
        Assert.Equal(node.ToJson(), back.ToJson());
    }

    [Fact]
    public void Invalid_values_in_a_record_are_replaced_by_their_defaults()
    {
        var odd = new Database("odd", storage);
        odd.FromJson(
            """{"cSeq":"7","childs":{"b":{"nType":20,"val":"12"},"a":5,"c":{"nType":99,"nId":4,"val":{"new":[1]}},"d":{"nType":21,"val":"x"}}}""");
        Assert.Equal((100L, 7L), (odd.NodeIdSeq, odd.ChildKeySeq));
        Assert.Equal(["b", "a", "c", "d"], odd.Select(c => c.Key));
        Assert.Equal((12, 3, 0f), (odd["b"].IntValue, odd["a"].GetInt(3), odd["d"].FloatValue));
        Assert.StartsWith("Not programmed for this value type yet: 99", Assert.Throws<InvalidOperationException>(() => odd["c"].IntValue).Message);
        Assert.Contains("""
            "c":{"nType":99,"nId":4,"val":{"new":[1]}}
            """, odd.ToJson());
    }

    /// <summary>Keeps records in memory, and logs their changes in <see cref="Marks"/>.</summary>
    private sealed class MemoryStorage : StorageService
    {
        private readonly Dictionary<long, string> records = [];
        private string? top;

        /// <summary>Ids of changed nodes, with a minus sign if they were deleted. "db" if the database itself has changed.</summary>
        public SortedSet<string> Marks { get; } = new(StringComparer.Ordinal);

        public bool TakeMarks(params string[] expected)
        {
            var same = Marks.SetEquals(expected);
            Marks.Clear();
            return same;
        }

        /// <summary>Simulates a restart. Returns a database with the same records, none of which have been loaded yet.</summary>
        public Database Reopen(Database old)
        {
            top = old.ToJson();
            Store(old);
            var reopened = new Database(old.DatabaseId, this);
            reopened.OpenDatabase();
            return reopened;
        }

        public override void OpenService(Database database) { }
        public override void CloseService() { }
        public override void SaveAllChangesImmediately() { }
        public override JsonElement? LoadDatabaseDataJson(Database database) => top is null ? null : JsonElement.Parse(top);
        public override void SetDatabaseChanged(Database database) => Marks.Add("db");
        public override JsonElement? LoadNodeDataJson(SGNode node) => LoadNodeDataJsonNoLock(node.NodeId);
        public override JsonElement? LoadNodeDataJsonNoLock(long nodeId) =>
            records.TryGetValue(nodeId, out var json) ? JsonElement.Parse(json) : null;
        public override void SetNodeChanged(SGNode node) => Marks.Add((node.IsDeleted ? "-" : "") + node.NodeId);

        private void Store(NodeHolder holder)
        {
            foreach (var child in holder)
            {
                if (!child.HasNodeId) continue;
                records[child.NodeId] = child.ToJson();
                Store(child);
            }
        }
    }
}
