namespace Nimbrel.ViewTabSystem;

/// <summary>Prepares a tab just before it opens.</summary>
public abstract class ViewTabPreHandle : Component
{
    public abstract void PreOpenInternalWithTabInfo(ViewTab viewTab, List<TabInfo> listTab, TabInfo tabInfo);
}

/// <summary>Creates a tab's view when the tab is first opened.</summary>
public abstract class ViewTabCreator : ViewTabPreHandle
{
    /// <summary>Parent of the created views.</summary>
    public required UiRect viewContainer { get; init; }

    /// <summary>Whether each view is stretched to fill the container.</summary>
    public bool fixRectTransform { get; init; } = true;

    public override void PreOpenInternalWithTabInfo(ViewTab viewTab, List<TabInfo> listTab, TabInfo tabInfo)
    {
        if (tabInfo.view.IsAlive() || CreateView(tabInfo.id) is not { } view) return;
        viewTab.SetView(tabInfo, view);
        view.HidePreloaded();
        if (fixRectTransform) FixRectTransform(view.Object.Require<UiRect>());
    }

    /// <summary>Creates a view inside the container. Returns null if there is no view for this tab.</summary>
    protected abstract ViewAnim? CreateView(string tabId);

    private static void FixRectTransform(UiRect rect)
    {
        rect.Pivot = new Vector2(0.5f);
        (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.One);
        (rect.OffsetMin, rect.OffsetMax) = (Vector2.Zero, Vector2.Zero);
        rect.Transform.LocalScale = Vector2.One;
    }
}
