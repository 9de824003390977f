namespace Vantoria.Content.UI;

/// <summary>The popup before a stage of the endless flight.</summary>
public static class PopupPreEndlessBattleLook
{
    [Template("View/pre endless battle")]
    public static readonly Template<PopupPreEndlessBattleManager> View = new(() =>
    {
        var (ships, boosters) = (PopupPreBattleLook.Ships(104f), PopupPreBattleLook.Boosters(316f));
        var fight = PopupPreBattleLook.Fight();
        var popup = PopupPreBattleLook.Popup(682f, ships.Object, boosters.Object, fight);
        return popup.With(new PopupPreEndlessBattleManager
        {
            viewAnim = popup.Need<ViewAnim>(),
            textTitle = popup.Find("content/title")!.SaysLater("stage x"),
            textButtonFight = fight.SaysLater("fight x energy"),
            buttonFight = fight.Need<Button>(),
            buttonBack = popup.Find("content/back")!.Need<Button>(),
            itemBoosterSelector = boosters,
            shipSelector = ships,
        });
    });
}
