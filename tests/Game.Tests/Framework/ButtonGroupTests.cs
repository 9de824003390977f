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
        var root = new SceneObject("group") { new UiRect(), group, Button("A"), Button("B"), Button("C") };
        foreach (var x in more) root.Add(x);
        host.Add(new SceneObject("screen") { new Canvas(), root });
        host.Frame();
        return (group, [.. root.GetAllInChildren<ElementButton>(includeInactive: true)]);
    }

    private static SceneObject Button(string name) => new(name) { new UiRect(), new ElementButton() };

    [Fact]
    public void A_button_group_selects_a_clicked_button_unless_a_listener_refuses()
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
    public void Switching_a_button_group_to_single_selection_keeps_the_first_selected_button()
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
    public void A_button_group_selects_its_default_button_unless_another_is_already_selected(SelectMode mode, bool chooseBefore, string expected)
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
    public void A_button_group_can_ignore_nested_buttons()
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
