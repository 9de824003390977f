namespace Vantoria.Content.UI;

/// <summary>Menu page of the hangar, where the player unlocks and upgrades ships and drones.</summary>
public static class HangarLook
{
    public const string TabsId = "upgrade";

    [Template("View/upgrade")]
    public static readonly Template<ViewAnim> View = new(() => Kit.Page("hangar", Kit.PageView(),
        Kit.Tabs(TabsId, UiRect.Fill(24f, 0f, 24f, 96f), "ship",
            new TabPage("ship", "ships", () => Page("upgrade ship"), "item/ships"),
            new TabPage("drone", "drones", () => Page("upgrade drone"), "item/drones"))));

    private static SceneObject Page(string view) =>
        ViewResources.Instance.GetViewForce(view)?.Object ?? throw new InvalidOperationException($"The hangar has no view \"{view}\".");
}
