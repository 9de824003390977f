namespace Nimbrel.ViewTabSystem;

/// <summary>Gets a tab ready just before it opens.</summary>
public abstract class ViewTabPreHandle : Component
{
    public abstract void PreOpenInternalWithTabInfo(ViewTab viewTab, List<TabInfo> listTab, TabInfo tabInfo);
}

/// <summary>Makes a tab's view when the tab is opened for the first time.</summary>
public abstract class ViewTabMaker : ViewTabPreHandle
{
    /// <summary>Receives the views.</summary>
    public required UiRect viewContainer { get; init; }

    /// <summary>Lets each view fill the container.</summary>
    public bool fixRectTransform { get; init; } = true;

    public override void PreOpenInternalWithTabInfo(ViewTab viewTab, List<TabInfo> listTab, TabInfo tabInfo)
    {
        if (tabInfo.view.IsAlive() || Make(tabInfo.id) is not { } view) return;
        viewTab.SetView(tabInfo, view);
        view.PutAside();
        if (fixRectTransform) FixRectTransform(view.Object.Require<UiRect>());
    }

    /// <summary>A new view inside the container; none when the id is unknown or the data is wrong, which the log then tells.</summary>
    protected abstract ViewAnim? Make(string tabId);

    private static void FixRectTransform(UiRect rect)
    {
        rect.Pivot = new Vector2(0.5f);
        (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.One);
        (rect.OffsetMin, rect.OffsetMax) = (Vector2.Zero, Vector2.Zero);
        rect.Transform.LocalScale = Vector2.One;
    }
}
