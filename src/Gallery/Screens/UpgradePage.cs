using System.Collections;
using Nimbrel.LocalizationSystem;

namespace Vantoria.Gallery;

/// <summary>The hangar as it lies in the menu, with a player of its own who has plenty of everything.</summary>
public static class UpgradePage
{
    [Scene("Gallery/upgrade"), Tile("item/upgrade", GalleryPart.Screens)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        if (LocalizationManager.CurrentLanguageId is null) LocalizationManager.SetLanguage("en");
        return
        [
            new SceneObject("page")
            {
                new TrialPlayer(),
                new GalleryPage
                {
                    About = "Unlock a ship, upgrade it to the last level, and let it evolve.",
                    Steps = [new("buy every level of a ship", BuyEveryLevel), new("let it evolve", Evolve)],
                },
            },
            new SceneObject("screen")
            {
                new Canvas(), Shelf.Backdrop("space_blue"),
                new SceneObject("hangar") { UiRect.Fill(0f, 120f, 0f, 0f), new HangarDoor() },
            },
        ];
    });

    private static UpgradeShipViewManager Ships => ViewResources.Instance.Need<UpgradeShipViewManager>("upgrade ship");

    private static IEnumerator BuyEveryLevel()
    {
        var ship = ShipTable.Rows.Find(row => ShipDI.IsShipUnlocked(row.Id) && !UpgradeShipViewManager.IsComplete(row.Id));
        if (ship is null) yield break;
        Ships.SelectShip(ship.Id);
        for (var taps = 0; taps < 60 && !UpgradeShipViewManager.IsComplete(ship.Id); taps++)
        {
            Ships.Object.GetAllInChildren<ButtonBuyRequireLevel>().Find(price => price.ButtonAttached.Interactable)?.ButtonAttached.Click();
            yield return new WaitRealSeconds(0.3f);
        }
        Expect.That(Ships.shipEvolutionUI.Object.Active, "a complete ship to be ready to evolve");
    }

    private static IEnumerator Evolve()
    {
        var ship = ShipTable.Rows.Find(row => UpgradeShipViewManager.IsComplete(row.Id) && !ShipDI.IsReachMaxEvolutionLevel(row.Id));
        if (ship is null) yield break;
        Ships.SelectShip(ship.Id);
        // The last level may have been bought just now, and a look at the new panel comes first.
        yield return new WaitRealSeconds(1f);
        var level = ShipDI.GetEvolutionLevel(ship.Id);
        Ships.shipEvolutionUI.buttonEvolve.Click();
        yield return new WaitRealSeconds(3f);
        Expect.Equal(level + 1, ShipDI.GetEvolutionLevel(ship.Id), "the evolution level");
        ViewResources.Instance.CloseView("evolution ceremony");
    }

    /// <summary>Opens the hangar as the menu does, for somebody who can afford it.</summary>
    private sealed class HangarDoor : Component
    {
        private const int LevelsWon = 60;

        protected override void OnStart()
        {
            for (var level = CampaignLevelDI.MaxLevelCompleted + 1; level <= LevelsWon; level++)
                CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
            MoneyDI.PlusCoin(1_000_000f, "gallery", "show");
            MoneyDI.PlusGem(10_000f, "gallery", "show");
            foreach (var row in ShipTable.Rows) GameItemDI.PlusItem(row.EvolutionStoneId, 60f);
            GameItemDI.PlusItem(GameItemIdCommon.fragment, 500f);
            GameItemDI.PlusItem(GameItemIdCommon.droneTicket, 50f);
            var hangar = ViewResources.Instance.GetViewForce("upgrade")!;
            hangar.Object.SetParent(Object, keepWorldPlace: false);
            hangar.Open();
        }
    }
}
