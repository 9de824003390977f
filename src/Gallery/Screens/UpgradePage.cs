using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Gallery page that shows the menu's hangar, using a separate save with plenty of money.</summary>
public static class UpgradePage
{
    [Scene("Gallery/upgrade"), Tile("item/ships", GalleryPart.Screens)]
    public static readonly SceneTemplate Scene = MenuPart.Page("space_blue", "Unlock a ship, upgrade it to the last level, and evolve it.", Open,
        new("buy every level of a ship", BuyEveryLevel), new("evolve it", Evolve));

    private static UpgradeShipViewManager Ships => ViewResources.Instance.Require<UpgradeShipViewManager>("upgrade ship");

    private static void Open()
    {
        MenuPart.WinLevels(60, DifficultType.Easy);
        MoneyDI.PlusCoin(1_000_000f, "gallery", "show");
        MoneyDI.PlusGem(10_000f, "gallery", "show");
        foreach (var row in ShipTable.Rows) GameItemDI.PlusItem(row.EvolutionStoneId, 60f);
        GameItemDI.PlusItem(GameItemIdCommon.fragment, 500f);
        GameItemDI.PlusItem(GameItemIdCommon.droneTicket, 50f);
        MenuPart.Open("upgrade");
    }

    private static IEnumerator BuyEveryLevel()
    {
        var ship = ShipTable.Rows.Find(row => ShipDI.IsShipUnlocked(row.Id) && !UpgradeShipViewManager.IsComplete(row.Id));
        if (ship is null) yield break;
        Ships.SelectShip(ship.Id);
        for (var taps = 0; taps < 60 && !UpgradeShipViewManager.IsComplete(ship.Id); taps++)
        {
            Ships.Object.GetAllInChildren<ButtonBuyRequireLevel>().Find(price => price.ButtonAttached.Interactable)?.ButtonAttached.Click();
            // Clicks are ignored for a moment after the price has changed to another currency.
            yield return new WaitRealSeconds(0.9f);
        }
        Expect.That(Ships.shipEvolutionUI.Object.Active, "a complete ship to be ready to evolve");
    }

    private static IEnumerator Evolve()
    {
        var ship = ShipTable.Rows.Find(row => UpgradeShipViewManager.IsComplete(row.Id) && !ShipDI.IsReachMaxEvolutionLevel(row.Id));
        if (ship is null) yield break;
        Ships.SelectShip(ship.Id);
        // After the evolution panel appears, it ignores clicks for a moment.
        yield return new WaitRealSeconds(1f);
        var level = ShipDI.GetEvolutionLevel(ship.Id);
        Ships.shipEvolutionUI.buttonEvolve.Click();
        yield return new WaitRealSeconds(3f);
        Expect.Equal(level + 1, ShipDI.GetEvolutionLevel(ship.Id), "the evolution level");
        ViewResources.Instance.CloseView("evolution ceremony");
    }
}
