namespace Vantoria.Content.UI;

/// <summary>Builds the popup that opens before a stage of endless mode, for choosing the ship and the items.</summary>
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
            viewAnim = popup.Require<ViewAnim>(),
            textTitle = popup.Find("content/title")!.WithDynamicText("stage x"),
            textButtonFight = fight.WithDynamicText("fight x energy"),
            buttonFight = fight.Require<Button>(),
            buttonBack = popup.Find("content/back")!.Require<Button>(),
            itemBoosterSelector = boosters,
            shipSelector = ships,
        });
    });
}
