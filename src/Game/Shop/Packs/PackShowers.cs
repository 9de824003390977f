using System.Collections;
using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Shop;

/// <summary>Opens the starter pack's offer in the menu, at most once per session.</summary>
public static class StarterPackPopupShower
{
    private static readonly LimitedShowing Showing = new(1);

    public static WaitToken<bool> CheckAndShow() => Showing.Show(PackGroup.Starter.OpenAvailable);
}

/// <summary>Opens the current sale pack's offer in the menu, at most twice per session.</summary>
public static class SalePackPopupShower
{
    private static readonly LimitedShowing Showing = new(2);

    public static WaitToken<bool> CheckAndShow() => Showing.Show(PackGroup.Sale.OpenAvailable);
}

/// <summary>Opens the hot sale's offer after a win, at most once per pack and session.</summary>
public static class HotSalePopupShower
{
    private static readonly Dictionary<string, int> dictShowCount = [];

    static HotSalePopupShower() => Statics.OnReset(dictShowCount.Clear);

    public static int GetShowCount(string packId) => dictShowCount.GetValueOrDefault(packId);

    public static void IncreaseShowCount(string packId) => dictShowCount[packId] = GetShowCount(packId) + 1;

    public static WaitToken<bool> CheckAndShow() => Shower.Show(() =>
    {
        if (PackGroup.HotSale.Available is not { } row || GetShowCount(row.PackId) >= 1) return null;
        var popup = PackGroup.HotSale.OpenAvailable();
        if (popup is not null) IncreaseShowCount(row.PackId);
        return popup;
    });
}

/// <summary>Offers a random subscription that the player does not have, at most once per session.</summary>
public static class ShopPackSubscriptionPopupShower
{
    private static readonly LimitedShowing Showing = new(1);

    public static WaitToken<bool> CheckAndShow() => Showing.Show(() =>
    {
        var level = CampaignLevelDI.MaxLevelCompleted;
        var rows = ShopPackSubscriptionTable.Rows.FindAll(row => row.LevelTargetMin <= level && !ShopPackSubscriptionDI.IsActive(row.Id));
        return rows.Count == 0 ? null : rows[Rng.Range(0, rows.Count)].OpenPopup();
    });
}

/// <summary>Grants today's rewards of all active subscriptions, one popup after another.</summary>
public static class SubscriptionDailyRewardShower
{
    public static WaitToken CheckAndShow() => Shower.Run(GiveAll());

    private static IEnumerator GiveAll()
    {
        foreach (var row in ShopPackSubscriptionTable.Rows)
        {
            var got = SaveGame.Default.Change(() =>
            {
                if (!ShopPackSubscriptionDI.IsActive(row.Id) || ShopPackSubscriptionDI.IsReceivedRewardToday(row.Id)) return null;
                ShopPackSubscriptionDI.SetReceivedRewardToday(row.Id);
                return GameItemDI.PlusListItem(row.ListItem, "main menu", "subscription daily reward").listPlussed;
            });
            if (got is null) continue;
            var popup = PopupRewardsReceivedManager.Instance;
            popup.SetTitleOnce(LocalizationManager.GetText(row.Id, TextGroup.Name));
            popup.Show(got, canWatchAdsToX: false);
            yield return Shower.WaitUntilClosed(popup.viewAnim);
        }
    }
}

/// <summary>Limits how often a popup opens automatically during one session.</summary>
internal sealed class LimitedShowing
{
    private readonly int limit;
    private int showCount;

    public LimitedShowing(int limit)
    {
        this.limit = limit;
        Statics.OnReset(() => showCount = 0);
    }

    /// <summary>Opens the popup, unless the limit is reached. Only popups that really open count towards the limit.</summary>
    public WaitToken<bool> Show(Func<ViewAnim?> open) => Shower.Show(() =>
    {
        if (showCount >= limit || open() is not { } popup) return null;
        showCount++;
        return popup;
    });
}
