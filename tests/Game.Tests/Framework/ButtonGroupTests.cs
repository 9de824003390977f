using Nimbrel.GroupButtonSystem;

namespace Game.Tests.Framework;

public class ButtonGroupTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly List<string> events = [];

    public void Dispose() => host.Dispose();

    private string NewEvents => events.TakeAll();

    private (GroupButton Group, ElementButton[] Buttons) Show(GroupButton group, params ReadOnlySpan<SceneObject> more)
    {
        group.m_event.m_OnSelect.Add(x => events.Add($"select {x.Name}"));
        group.m_event.m_OnSelected.Add(x => events.Add($"selected {x.Name}"));
        group.m_event.m_onSelectedAgain.Add(x => events.Add($"again {x.Name}"));
        group.m_event.m_OnUnSelected.Add(x => events.Add($"unselected {x.Name}"));
        var home = new SceneObject("group") { new UiRect(), group, Button("A"), Button("B"), Button("C") };
        foreach (var x in more) home.Add(x);
        host.Add(new SceneObject("screen") { new Canvas(), home });
        host.Frame();
        return (group, [.. home.GetAllInChildren<ElementButton>(includeInactive: true)]);
    }

    private static SceneObject Button(string name) => new(name) { new UiRect(), new ElementButton() };

    [Fact]
    public void One_of_them_is_selected_and_can_refuse()
    {
        var (group, buttons) = Show(new GroupButton());
        buttons[0].Click();
        buttons[1].Click();
        buttons[1].Click();
        Assert.Equal("select A selected A select B unselected A selected B again B", NewEvents);

        group.m_event.m_OnSelect.AddListener(x => x.IsCancelEventSelect = x == buttons[2]);
        buttons[2].Click();
        Assert.Equal(("select C", 1, ELState.UnSelected), (NewEvents, group.IndexOfFirstSelected(), buttons[2].m_state));

        group.Select_NoFireEvent(0);
        Assert.Equal(("", buttons[0]), (NewEvents, group.GetButtonSelected()));
        buttons[1].Interactable = false;
        buttons[1].Click();
        Assert.Equal("", NewEvents);
    }

    [Fact]
    public void Several_are_selected_until_only_one_may_be()
    {
        var (group, buttons) = Show(new GroupButton { m_selectMode = SelectMode.Multiple, m_clickAgainToUnSelect = true });
        foreach (var button in buttons) button.Click();
        buttons[0].Click();
        Assert.Equal("select A selected A select B selected B select C selected C unselected A", NewEvents);
        group.SetSelectMode(SelectMode.Single);
        Assert.Equal(("unselected C", 1), (NewEvents, group.IndexOfFirstSelected()));
    }

    [Theory]
    [InlineData(SelectMode.Single, false, "B")]
    [InlineData(SelectMode.Single, true, "C")]
    [InlineData(SelectMode.Multiple, true, "B C")]
    public void The_first_choice_is_made_unless_somebody_was_faster(SelectMode mode, bool chooseBefore, string expected)
    {
        var first = Button("B");
        var last = Button("C");
        var group = new GroupButton { m_selectMode = mode, m_selectOnStart = first.Require<ElementButton>() };
        host.Add(new SceneObject("screen") { new Canvas(), new SceneObject("group") { new UiRect(), group, first, last } });
        if (chooseBefore) group.Select_NoFireEvent(last.Require<ElementButton>());
        host.Frame();
        Assert.Equal(expected, string.Join(" ", group.GetButtonsSelected().Select(x => x.Name)));
    }

    [Fact]
    public void Each_search_counts_its_own_buttons()
    {
        var deeper = new SceneObject("row") { new UiRect(), Button("D") };
        var (group, buttons) = Show(new GroupButton { m_onlyFirstLayer = true }, deeper);
        buttons[0].Object.Active = false;
        buttons[3].Click();
        Assert.Equal(("", 2), (NewEvents, group.CountButton));
        Assert.Equal("B", group.GetButtonAt(0).Name);
        group.Select(0);
        Assert.Equal(("select A selected A", 0), (NewEvents, group.IndexOfFirstSelected()));
        buttons[3].m_state = ELState.Selected;
        group.UnSelectAll();
        Assert.Equal([buttons[3]], group.GetButtonsSelected());
    }
}
