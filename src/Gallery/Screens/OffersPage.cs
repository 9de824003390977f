/*
 * Builds a page on the menu's shop packs, with extra buttons for the gift, piggy bank and
 * subscription popups. Opening it first completes levels in the separate save and then shows the
 * view. Two of the steps go through the offer tables and pass each popup to CheckPopup, which
 * waits for it to open and to close before the next one starts. The last step adds progress until
 * the piggy bank is full.
 */
using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Gallery page with all real-money offers, using a separate save in which twenty levels have been completed.</summary>
public static class OffersPage
{
    [Scene("Gallery/offers"), Tile("item/sale", GalleryPart.Screens)]
    public static readonly SceneTemplate Scene = MenuPart.Page("space_violet", "Open an offer and buy it with play money. It then disappears.", Open,
        new("open every pack", OpenPacks), new("open every subscription", OpenSubscriptions), new("fill the piggy bank", FillPiggyBank));

    private static void Open()
    {
        MenuPart.WinLevels(20, DifficultType.Easy);
        // Leaves 130 units free at the bottom, which makes room for the 124 high group of buttons
        // added next.
        MenuPart.Open("shop packs", UiRect.Fill(24f, 130f, 24f, 110f));
        MenuPart.Add(Kit.Group("more", UiRect.Along(Align.Bottom, 124f), new HorizontalLayout { Align = Align.Center, Spacing = 24f },
            OpenButton("item/gift", () => PopupNewbieGift.OpenStatic()), OpenButton("item/piggy_bank", () => PopupPiggyBankMain.OpenStatic()),
            OpenButton("item/vip_3", () => PopupVipManager.OpenStatic())));
    }

    private static SceneObject OpenButton(string icon, Action open) => Kit.RoundButton(icon, open, Tone.Violet, UiRect.Center(100f, 104f));

    private static ViewAnim Open(ShopPackIapRow row)
    {
        // The pack is started before its popup opens, so the popup shows an offer that is running.
        // A pack that already runs is left as it is.
        ShopPackIapDI.StartPackIfNotRunning(row.PackId);
        return row.OpenPopup()!;
    }

    private static IEnumerator OpenPacks()
    {
        foreach (var row in ShopPackIapTable.Rows) yield return CheckPopup(Open(row));
    }

    private static IEnumerator OpenSubscriptions()
    {
        foreach (var row in ShopPackSubscriptionTable.Rows) yield return CheckPopup(row.OpenPopup()!);
    }

    /// <summary>
    /// Gives the popup 0.7 seconds to open, then closes it and waits until its object is gone.
    /// Without that last wait, the next popup would open while this one is still closing.
    /// </summary>
    private static IEnumerator CheckPopup(ViewAnim popup)
    {
        yield return new WaitRealSeconds(0.7f);
        Expect.That(popup.IsOpened, "the popup to be open");
        popup.Close();
        while (popup.IsAlive()) yield return null;
    }

    private static IEnumerator FillPiggyBank()
    {
        // Each pass opens a progress popup and waits for it to close without pressing anything. If
        // the bank is already full, no pass runs.
        while (!PiggyBankDI.IsFullProgress)
        {
            var popup = PopupPiggyBankPlusProgress.OpenAndPlusProgressStatic().ViewAnim;
            while (!popup.IsClosed) yield return null;
        }
        var bank = ViewResources.Instance.GetView(PopupPiggyBankMain.viewName);
        // The step does not open the bank itself, so this checks that filling it did. The pattern
        // also fails on a null view, which is why the later use of bank can rely on it.
        Expect.That(bank is { IsOpen: true }, "the full bank to be offered");
        yield return new WaitRealSeconds(1f);
        bank!.Close();
    }
}
