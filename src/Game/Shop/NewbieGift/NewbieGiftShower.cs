namespace Vantoria.Shop;

/// <summary>Shows the beginners' gift to who comes to the menu, while it can be bought and whenever a day of it can be claimed.</summary>
public static class NewbieGiftShower
{
    private const int maxShowCountInSession = 1, maxShowCountInDay = 2;

    private static int showCountInSession;

    static NewbieGiftShower() => Statics.OnReset(() => showCountInSession = 0);

    public static WaitToken<bool> CheckAndShow() => Shower.Show(() =>
    {
        if (showCountInSession >= maxShowCountInSession || NewbieGiftDI.GetAutoShowCountToday() >= maxShowCountInDay) return null;
        var isOfInterest = NewbieGiftDI.Purchased ? NewbieGiftDI.CanClaim
            : CampaignLevelDI.MaxLevelCompleted >= NewbieGiftDI.campaignLevelToStartAppear && !NewbieGiftDI.IsExpiredToPurchased;
        if (!isOfInterest) return null;
        var popup = PopupNewbieGift.OpenStatic();
        NewbieGiftDI.IncreaseAutoShowCountToday();
        showCountInSession++;
        return popup.ViewAnim;
    });
}
