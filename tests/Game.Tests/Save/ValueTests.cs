using Nimbrel.SaveGameSystem;

namespace Game.Tests.Save;

/// <summary>Tests how single values and lists of values are saved.</summary>
public sealed class ValueTests : IDisposable
{
    private readonly Host host = new();
    private readonly SGNode node = new Database("0", new NoStorage())["top"]["node"];

    public void Dispose() => host.Dispose();

    [Fact]
    public void Reading_a_node_without_a_value_returns_a_default()
    {
        Assert.Equal(("", 0, 0f, 0L, 0m, false, DateTime.MinValue),
            (node.StringValue, node.IntValue, node.FloatValue, node.LongValue, node.DecimalValue, node.BoolValue, node.DateTimeValue));
        Assert.Equal((5, true), (node.GetInt(5), node.GetBool(true)));
        Assert.Equal(NodeType.Undefined, node.NodeType);
    }

    public static TheoryData<object, int, float, long, bool> Numbers => new()
    {
        { 2, 2, 2f, 2L, true },
        { true, 1, 1f, 1L, true },
        { 2.9f, 2, 2.9f, 2L, true },
        { -2.9f, -2, -2.9f, -2L, true },
        { 0.5f, 0, 0.5f, 0L, false },
        { 4294967297L, 1, 4294967296f, 4294967297L, true },
        { 4294967296L, 0, 4294967296f, 4294967296L, false },
        { -7.9m, -7, -7.9f, -7L, true },
    };

    [Theory]
    [MemberData(nameof(Numbers))]
    public void Numbers_can_be_read_as_any_numeric_type(object stored, int whole, float real, long wide, bool truth)
    {
        Write(stored);
        Assert.Equal((whole, real, wide, truth), (node.IntValue, node.FloatValue, node.LongValue, node.BoolValue));
        Assert.StartsWith("Node value is not string", Assert.Throws<InvalidOperationException>(() => node.StringValue).Message);
    }

    [Fact]
    public void Reading_a_node_as_an_int_throws_unless_it_holds_a_valid_int()
    {
        node.DecimalValue = 3e9m;
        Assert.Throws<OverflowException>(() => node.IntValue);
        node.StringValue = "5";
        Assert.StartsWith("Node value is not number", Assert.Throws<InvalidOperationException>(() => node.IntValue).Message);
        _ = node["child"];
        Assert.StartsWith("Node value is not primitive", Assert.Throws<InvalidOperationException>(() => node.FloatValue).Message);
    }

    [Fact]
    public void NaN_is_never_saved_and_is_read_as_0_from_old_saves()
    {
        node.FloatValue = 70f;
        node.FloatValue += float.NaN;
        Assert.Equal(70f, node.FloatValue);
        Assert.Contains("NaN", Assert.Single(host.Errors));
        var older = new Database("0", new NoStorage())["top"];
        older.FromJson("""{"childs":{"coin":{"nType":21,"val":"NaN"}}}""");
        Assert.Equal(0f, older["coin"].FloatValue);
    }

    [Fact]
    public void Dates_can_be_read_from_every_supported_format()
    {
        var moment = new DateTime(2025, 3, 5, 18, 5, 9);
        node.DateTimeValue = moment.AddMilliseconds(500);
        Assert.Equal("05-03-2025 18:05:09", node.StringValue);
        Assert.Equal((moment, moment.Date, moment), (node.DateTimeValue, node.DateValue, node.TimeValue));
        Assert.True(node.EqualsTime(new DateTime(2030, 1, 1, 18, 5, 9, 500)));

        node.DateValue = moment;
        Assert.Equal(moment.Date, node.DateTimeValue);
        node.TimeValue = moment;
        Assert.Equal(host.Calendar.Now.Date + moment.TimeOfDay, node.DateTimeValue);
        node.StringValue = "abc";
        Assert.StartsWith("String was not recognized as a valid DateTime.", Assert.Throws<FormatException>(() => node.DateValue).Message);
    }

    [Fact]
    public void Child_values_of_a_save_node_can_be_added_found_and_deleted()
    {
        Assert.Equal("0", node.AddChildValue(5).Key);
        node.AddChildValue(7);
        node.AddChildValue(5);
        Assert.True(node.HasChildValue(7) && !node.HasChildValue(6) && node.HasChildValue(5L));
        Assert.True(node.DeleteChildValue(5));
        Assert.Equal(["1", "2"], node.Select(c => c.Key));
        Assert.True(node.DeleteChildValue(5) && !node.DeleteChildValue(5));
        Assert.Equal("3", node.AddChildValue(true).Key);
        Assert.Equal(NodeType.Int, node["3"].NodeType);

        Assert.False(node.TryGetChildValue("absent", 9, out int value));
        Assert.Equal(9, value);
        Assert.True(node.TryGetChildValue("1", out value));
        Assert.Equal(7, value);
        Assert.Equal(2, node.ChildCount);

        // HasChildValue throws for children of another type, but DeleteChildValue skips them.
        Assert.Throws<InvalidOperationException>(() => node.HasChildValue("text"));
        Assert.False(node.DeleteChildValue("text"));
        Assert.Throws<NotSupportedException>(() => node.HasChildValue(DateTime.Now));
    }

    [Fact]
    public void HasChildValue_ignores_float_rounding_errors()
    {
        var sum = 0f;
        for (var i = 0; i < 10; i++) sum += 0.1f;
        Assert.NotEqual(1f, sum);
        node.AddChildValue(sum);
        Assert.True(node.HasChildValue(1f));
        node.DeleteAllChild();

        var ten = new DateTime(2025, 3, 5, 10, 0, 0);
        node.AddChildValue_Date(ten);
        Assert.False(node.HasChildValue_Date(ten));
        Assert.True(node.HasChildValue_Date(ten.Date));
        Assert.True(node.DeleteChildValue_Date(ten));
    }

    private void Write(object value)
    {
        switch (value)
        {
            case int v: node.IntValue = v; break;
            case bool v: node.BoolValue = v; break;
            case float v: node.FloatValue = v; break;
            case long v: node.LongValue = v; break;
            case decimal v: node.DecimalValue = v; break;
            default: throw new ArgumentException(value.GetType().Name);
        }
    }
}
