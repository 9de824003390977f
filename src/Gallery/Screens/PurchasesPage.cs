/*
 * Builds a page around the menu's shop and checks purchases by pressing the same buttons as a
 * player. A real-money purchase goes through the test store's dialog, which ClickAfterDelay
 * answers, while a purchase with gems completes directly. Steps note the balance first and compare
 * it afterwards, so they do not depend on what the save holds. Rewards open a shared popup that
 * CloseRewards dismisses before the step goes on.
 */
using System.Collections;
using Nimbrel.ToastSystem;

namespace Vantoria.Gallery;

/// <summary>Gallery page with the menu's shop, in a separate save with unlimited play money.</summary>
public static class PurchasesPage
{
    [Scene("Gallery/purchases"), Tile("item/shop", GalleryPart.Screens)]
    public static readonly SceneTemplate Scene = MenuPart.Page("space_indigo", "Buy whatever you like: all money here is play money.", Open,
        new("buy gems, then buy coins with them", BuyMoney),
        new("remove the ads", RemoveAds),
        new("cancel a purchase", CancelPurchase),
        new("rate the game", Rate));

    /// <summary>
    /// Looked up on each use. The steps read it right after starting a purchase, before
    /// ClickAfterDelay waits, so the dialog has to exist as soon as the purchase begins.
    /// </summary>
    private static PopupTestStore Dialog => ViewResources.Instance.Require<PopupTestStore>(PopupTestStore.ViewName);

    private static void Open()
    {
        MenuPart.Open("shop");
        MainTopBarManager.Open();
    }

    private static IEnumerator BuyMoney()
    {
        var gems = MoneyDI.Gem;
        Scenes.FindAll<ShopCurrencyGemItemUI>().Find(x => x.packId == "gem_2")!.buttonBuyWithIap.Click();
        yield return ClickAfterDelay(Dialog.buttonBuy);
        Expect.Equal(gems + 210f, MoneyDI.Gem, "the gems");
        yield return CloseRewards();
        var coins = MoneyDI.Coin;
        Scenes.FindAll<ShopCurrencyCoinItemUI>().Find(x => x.packId == "coin_1")!.buttonBuyWithGem.Click();
        // Both amounts relate to the start: 210 gems were gained and coin_1 costs 20, which leaves
        // 190 more than before, along with 8000 new coins.
        Expect.Equal((gems + 190f, coins + 8000f), (MoneyDI.Gem, MoneyDI.Coin), "gems and coins");
        yield return CloseRewards();
    }

    private static IEnumerator RemoveAds()
    {
        // The removal is permanent, so in a save that already has it there is nothing to buy and
        // the step ends.
        if (AdsDI.IsRemovedAdsForever) yield break;
        PopupRemoveAdsManager.OpenStatic();
        var popup = ViewResources.Instance.Require<PopupRemoveAdsManager>(PopupRemoveAdsManager.ViewName);
        yield return new WaitRealSeconds(0.6f);
        popup.buttonBuy.Click();
        yield return ClickAfterDelay(Dialog.buttonBuy);
        // Read before the popup is closed, since the popup should react to the purchase by hiding
        // its own buy button.
        Expect.That(AdsDI.IsRemovedAdsForever && !popup.buttonBuy.Object.Active, "the ads to be removed, and the offer to be hidden");
        popup.viewAnim.Close();
    }

    private static IEnumerator CancelPurchase()
    {
        var gems = MoneyDI.Gem;
        // Buys directly through the store and keeps the operation, because its result holds the
        // status that is checked after the dialog is cancelled.
        var purchase = Store.Buy("gem_6");
        yield return ClickAfterDelay(Dialog.buttonCancel);
        Expect.Equal((PurchaseStatus.Cancelled, gems), (purchase.Result.status, MoneyDI.Gem), "the purchase and the gems");
    }

    private static IEnumerator Rate()
    {
        // Show a toast instead of opening the store's page.
        PopupRateManager.openStorePage = () => ToastMultiple.Show("The store's page opens");
        var popup = PopupRateManager.OpenStatic();
        yield return new WaitRealSeconds(0.6f);
        // Presses the last star button, which stands for the highest rating, as the check for the
        // five-star reward needs.
        popup.stars.Object.GetAllInChildren<Button>()[^1].Click();
        yield return new WaitRealSeconds(0.6f);
        // Read just before the button is pressed, so that only the reward for rating falls between
        // the two values.
        var gems = MoneyDI.Gem;
        popup.buttonRate.Click();
        Expect.Equal(gems + PopupRateManager.gemRate5Star, MoneyDI.Gem, "the gems");
        yield return CloseRewards();
    }

    /// <summary>
    /// The first wait lets the dialog appear, and the second lets the answer take effect before the
    /// caller checks it.
    /// </summary>
    private static IEnumerator ClickAfterDelay(Button button)
    {
        yield return new WaitRealSeconds(0.8f);
        button.Click();
        yield return new WaitRealSeconds(0.6f);
    }

    /// <summary>
    /// Waits for the rewards popup to appear before closing it, then for it to disappear, so that
    /// it does not cover what the next step uses.
    /// </summary>
    private static IEnumerator CloseRewards()
    {
        yield return new WaitRealSeconds(0.8f);
        PopupRewardsReceivedManager.Instance.viewAnim.Close();
        yield return new WaitRealSeconds(0.5f);
    }
}
