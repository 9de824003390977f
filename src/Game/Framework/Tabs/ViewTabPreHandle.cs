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
        if (fixRectTransform) FixRectTransform(view.Object.Need<UiRect>());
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

/// <summary>Makes views from templates.</summary>
public sealed class ViewTabProvider : ViewTabMaker
{
    public sealed record ProviderData(string id, Template? viewTemplate);

    public List<ProviderData> listData { get; init; } = [];

    protected override ViewAnim? Make(string tabId)
    {
        if (listData.Find(data => data.id == tabId) is not { } found) return null;
        if (found.viewTemplate is { } template) return template.CreateObject(parent: viewContainer.Object).Need<ViewAnim>();
        Log.Error("View Template of provider data cannot null", Object);
        return null;
    }
}

/// <summary>Takes views from the registry, so that others can open them by name, too.</summary>
public sealed class ViewTabProviderFromViewResource : ViewTabMaker
{
    public sealed record ProviderData(string tabId, string viewNameInResource);

    public List<ProviderData> listData { get; init; } = [];

    protected override ViewAnim? Make(string tabId)
    {
        if (listData.Find(data => data.tabId == tabId) is not { } found) return null;
        if (string.IsNullOrWhiteSpace(found.viewNameInResource))
        {
            Log.Error("ViewNameInResource of provider data cannot empty", Object);
            return null;
        }
        var view = ViewResources.Instance.GetViewForce(found.viewNameInResource);
        view?.Object.SetParent(viewContainer.Object, keepWorldPlace: false);
        return view;
    }
}
