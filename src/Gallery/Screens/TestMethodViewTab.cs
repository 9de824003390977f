namespace Nimbrel.ViewTabSystem.Examples;

/// <summary>Logs when the tabs of a <see cref="ViewTab"/> open and close.</summary>
public sealed class TestMethodViewTab : Component
{
    public required ViewTab viewTab { get; init; }

    public void OnTabOpen(TabInfo tabInfo) => Log.Info("OnTabOpen: " + tabInfo.id);

    public void OnTabOpened(TabInfo tabInfo) => Log.Info("OnTabOpened: " + tabInfo.id);

    public void OnTabClose(TabInfo tabInfo) => Log.Info("OnTabClose: " + tabInfo.id);

    public void OnTabClosed(TabInfo tabInfo) => Log.Info("OnTabClosed: " + tabInfo.id);

    protected override void OnWake()
    {
        viewTab.TabEvent.OnOpen.Add(data => OnTabOpen(data.tabInfo));
        viewTab.TabEvent.OnOpened.Add(data => OnTabOpened(data.tabInfo));
        viewTab.TabEvent.OnClose.Add(data => OnTabClose(data.tabInfo));
        viewTab.TabEvent.OnClosed.Add(data => OnTabClosed(data.tabInfo));
    }
}
