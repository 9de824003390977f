namespace Game.Tests.Battle;

public class StatTests
{
    [Fact]
    public void Stat_modifiers_are_applied_in_the_order_of_their_types()
    {
        var stat = new Attribute(AttributeId.Hp, 100f);
        ModData[] mods =
        [
            new(ModType.BaseValue, 20f), new(ModType.BaseMultiply, 0.5f), new(ModType.AddValue, 10f), new(ModType.AddMultiply, 1f),
            new(ModType.QueueMultiply, 0.1f), new("late", ModType.QueueValue, 5f), new(ModType.FinalMultiply, -0.5f),
        ];
        stat.AddMods(mods);
        Assert.Equal(112.5f, stat.Value);

        stat.RemoveMod("late");
        stat.RemoveMod(mods[4]);
        stat.AddMods([mods[5], mods[4]]);
        Assert.Equal(112.75f, stat.Value);
    }

    [Fact]
    public void Stat_listeners_are_called_once_per_actual_change()
    {
        using var host = new Host();
        var changes = new List<string>();
        var stat = new Attribute(AttributeId.Hp, 80f);
        stat.BindValue(_ => throw new InvalidOperationException("first listener"));
        stat.BindValue(v => changes.Add($"final {v}"));
        stat.BindFillValue(v => changes.Add($"fill {v}"));
        changes.Clear();

        stat.BaseValueRoot = 80f;
        stat.BeginEditSeason();
        stat.BaseValueRoot = 50f;
        var mod = stat.AddMod("bonus", ModType.BaseValue, 10f);
        stat.EndEditSeason();
        mod.Value = 10f;
        mod.Value = 20f;
        Assert.Equal(["final 60", "final 70"], changes);
        changes.Clear();

        stat.FillValue = 1f;
        stat.OverrideFillValue = 3f;
        stat.FillValue = 2f;
        stat.OverrideFillValue = null;
        stat.OverrideFillValue = 2f;
        Assert.Equal(["fill 1", "fill 3", "fill 3", "fill 2"], changes);
    }

    [Fact]
    public void Objects_created_from_one_template_have_independent_stats()
    {
        using var host = new Host();
        var template = new AttributeTemplate { ListAttribute = new(new Attribute(AttributeId.Hp, 100f)) };
        ObjectAttribute Make() => host.Add(new SceneObject("x")
        {
            new ObjectAttribute { mode = ObjectAttributeMode.InitFromTemplate, attributeTemplate = template },
        }).Require<ObjectAttribute>();
        var (first, second) = (Make(), Make());
        first.ListAttribute.GetAttribute(AttributeId.Hp)!.AddMod(ModType.BaseMultiply, 1f);
        Assert.Equal((200f, 100f), (first.ListAttribute.GetValue(AttributeId.Hp), second.ListAttribute.GetValue(AttributeId.Hp)));
    }

    [Fact]
    public void Setting_a_missing_stat_throws_unless_the_Force_method_is_used()
    {
        var list = new ListAttribute();
        Assert.Equal(1f, list.GetValue(AttributeId.BulletLevel, 1f));
        var error = Assert.Throws<KeyNotFoundException>(() => list.SetBaseValueRoot(AttributeId.BulletLevel, 3f));
        Assert.Equal("ListAttribute does not contain attribute: BulletLevel", error.Message);
        list.SetBaseValueRootForce(AttributeId.BulletLevel, 3f);
        Assert.Equal((3f, 0f), (list.GetValue(AttributeId.BulletLevel), list.GetFillValue(AttributeId.BulletLevel)));
    }
}
