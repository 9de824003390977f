using Nimbrel.UI;
using Nimbrel.ViewTabSystem;

namespace Vantoria.Content.UI;

/// <summary>Builds the screen for choosing a battle, with tabs for the campaign's map, boss mode and endless mode.</summary>
public static class GameModeSelectorLook
{
    [Template("View/game mode selector")]
    public static readonly Template<GameModeSelectorManager> View = new(() =>
    {
        var tabs = Kit.ScreenTabs("modes", "",
            new TabPage(GameModeSelectorManager.campaignTabId, "campaign", () => Page("campaign level selector"), "item/map"),
            new TabPage(GameModeSelectorManager.bossModeTabId, "boss mode", () => Page("boss mode selector"), "item/skull"),
            new TabPage(GameModeSelectorManager.endlessModeTabId, "endless mode", () => Page("endless mode selector"), "item/endless"));
        var container = tabs.Require<ViewTab>();
        var view = Kit.HiddenView(0.2f, 0.15f);
        var back = Kit.RoundButton("icon/back", view.Close, at: UiRect.At(Align.TopLeft, 22f, -88f, 80f, 84f));
        back.Require<ButtonClickEffect_Scale>().clickSfx = new SoundData("UI", "Back");
        return Kit.Cover("game modes", CanvasOrder.Screen + 10, view,
            new GameModeSelectorManager
            {
                viewAnim = view,
                viewTab = container,
                buttonCampaign = WithLock(container, GameModeSelectorManager.campaignTabId),
                buttonBossMode = WithLock(container, GameModeSelectorManager.bossModeTabId),
                buttonEndlessMode = WithLock(container, GameModeSelectorManager.endlessModeTabId),
            },
            Sky.BuildStill("space_indigo"),
            tabs, back).BackTaps(back);
    });

    private static SceneObject Page(string name) => ViewResources.Instance.Require<ViewAnim>(name).Object;

    /// <summary>Adds a lock that replaces the tab's name while the game mode is locked.</summary>
    private static ButtonGameMode WithLock(ViewTab tabs, string id)
    {
        var button = tabs.GetTab(id)!.button!;
        var lockIcon = Kit.Picture("icon/lock", UiRect.At(Align.Bottom, 0f, 10f, 36f, 36f));
        lockIcon.Active = false;
        var mode = new ButtonGameMode { button = button, textTitle = button.Object.Label().Object, imageLock = lockIcon };
        button.Object.With(mode, lockIcon);
        return mode;
    }
}
