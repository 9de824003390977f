using System.Collections;
using Nimbrel.LocalizationSystem;

namespace Vantoria.Gallery;

/// <summary>All that is offered for real money, with a player of its own who has won twenty levels.</summary>
public static class OffersPage
{
    private const int LevelsWon = 20;

    [Scene("Gallery/offers"), Tile("item/sale", GalleryPart.Screens)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        if (LocalizationManager.CurrentLanguageId is null) LocalizationManager.SetLanguage("en");
        return
        [
            new SceneObject("page")
            {
                new TrialPlayer(), new Winner(),
                new GalleryPage
                {
                    About = "Open each offer, buy it with play money, and see it go.",
                    Steps = [new("open every pack", OpenPacks), new("open every subscription", OpenSubscriptions), new("fill the piggy bank", FillPiggyBank)],
                },
            },
            new SceneObject("screen")
            {
                new Canvas(), Shelf.Backdrop("space_violet"),
                new SceneObject("shop") { UiRect.Fill(24f, 130f, 24f, 110f), new ShopDoor() },
                Kit.Group("more", UiRect.Along(Align.Bottom, 124f), new HorizontalLayout { Align = Align.Center, Spacing = 24f },
                    Door("item/gift", () => PopupNewbieGift.OpenStatic()), Door("item/piggy_bank", () => PopupPiggyBankMain.OpenStatic()),
                    Door("item/vip_3", () => PopupVipManager.OpenStatic())),
            },
        ];
    });

    private static SceneObject Door(string icon, Action open) => Kit.RoundButton(icon, open, Tone.Violet, UiRect.Center(100f, 104f));

    private static ViewAnim Open(ShopPackIapRow row)
    {
        ShopPackIapDI.StartPackIfNotRunning(row.PackId);
        return row.OpenPopup()!;
    }

    private static IEnumerator OpenPacks()
    {
        foreach (var row in ShopPackIapTable.Rows) yield return Look(Open(row));
    }

    private static IEnumerator OpenSubscriptions()
    {
        foreach (var row in ShopPackSubscriptionTable.Rows) yield return Look(row.OpenPopup()!);
    }

    private static IEnumerator Look(ViewAnim popup)
    {
        yield return new WaitRealSeconds(0.7f);
        Expect.That(popup.IsOpened, "the popup to be open");
        popup.Close();
        while (popup.IsAlive()) yield return null;
    }

    private static IEnumerator FillPiggyBank()
    {
        while (!PiggyBankDI.IsFullProgress)
        {
            var popup = PopupPiggyBankPlusProgress.OpenAndPlusProgressStatic().ViewAnim;
            while (!popup.IsClosed) yield return null;
        }
        var bank = ViewResources.Instance.GetView(PopupPiggyBankMain.viewName);
        Expect.That(bank is { IsOpen: true }, "the full bank to be offered");
        yield return new WaitRealSeconds(1f);
        bank!.Close();
    }

    /// <summary>Opens the shop's packs as the menu does.</summary>
    private sealed class ShopDoor : Component
    {
        protected override void OnStart()
        {
            var packs = ViewResources.Instance.GetViewForce("shop packs")!;
            packs.Object.SetParent(Object, keepWorldPlace: false);
            packs.Open();
        }
    }

    private sealed class Winner : Component
    {
        protected override void OnWake()
        {
            for (var level = CampaignLevelDI.MaxLevelCompleted + 1; level <= LevelsWon; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
        }
    }
}
