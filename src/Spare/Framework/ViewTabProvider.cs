/*
 * Supplies the view for a tab ID in two ways: one provider creates a new object from a template,
 * the other fetches a view by name and moves it into the tab container. Both search their list for
 * the ID and return null if they cannot supply a view.
 */
namespace Nimbrel.ViewTabSystem;

/// <summary>Creates the views of tabs from templates.</summary>
public sealed class ViewTabProvider : ViewTabCreator
{
    public sealed record ProviderData(string id, Template? viewTemplate);

    public List<ProviderData> listData { get; init; } = [];

    protected override ViewAnim? CreateView(string tabId)
    {
        // The first entry with the ID wins. An unknown ID returns null without a log entry, unlike
        // an entry that lacks its template.
        if (listData.Find(data => data.id == tabId) is not { } found) return null;
        if (found.viewTemplate is { } template) return template.CreateObject(parent: viewContainer.Object).Require<ViewAnim>();
        Log.Error("View Template of provider data cannot null", Object);
        return null;
    }
}

/// <summary>Takes the views of tabs from <see cref="ViewResources"/>, so that other code can also open them by name.</summary>
public sealed class ViewTabProviderFromViewResource : ViewTabCreator
{
    public sealed record ProviderData(string tabId, string viewNameInResource);

    public List<ProviderData> listData { get; init; } = [];

    protected override ViewAnim? CreateView(string tabId)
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
