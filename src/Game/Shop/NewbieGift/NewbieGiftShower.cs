namespace Vantoria.Shop;

/// <summary>Opens the newbie gift popup if the gift can be bought or claimed.</summary>
public static class NewbieGiftShower
{
    private const int maxShowCountInSession = 1, maxShowCountInDay = 2;

    private static int showCountInSession;

    static NewbieGiftShower() => Statics.OnReset(() => showCountInSession = 0);

    public static WaitToken<bool> CheckAndShow() => Shower.Show(() =>
    {
        if (showCountInSession >= maxShowCountInSession || NewbieGiftDI.GetAutoShowCountToday() >= maxShowCountInDay) return null;
        var canShow = NewbieGiftDI.Purchased ? NewbieGiftDI.CanClaim
            : CampaignLevelDI.MaxLevelCompleted >= NewbieGiftDI.campaignLevelToStartAppear && !NewbieGiftDI.IsExpiredToPurchased;
        if (!canShow) return null;
        var popup = PopupNewbieGift.OpenStatic();
        NewbieGiftDI.IncreaseAutoShowCountToday();
        showCountInSession++;
        return popup.ViewAnim;
    });
}
