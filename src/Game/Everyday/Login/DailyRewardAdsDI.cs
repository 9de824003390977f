namespace Vantoria.Player;

/// <summary>Stores today's purchases of offers that are paid for by watching ads.</summary>
public static class DailyRewardAdsDI
{
    public static string GetPriceAdsKey(string offerId) => "daily_reward_ads_" + offerId;

    public static int GetNumberAdsWatched(string offerId) => PriceAdsDI.GetNumberOfAdsWatched(GetPriceAdsKey(offerId));

    public static void IncreaseNumberAdsWatched(string offerId) => PriceAdsDI.IncreaseNumberOfAdsWatched(GetPriceAdsKey(offerId), 1);

    public static int GetNumberSalePurchased(string offerId) => PriceAdsDI.GetNumberOfTimesPurchased(GetPriceAdsKey(offerId));

    /// <summary>Counts a purchase and resets the number of watched ads. Returns how often this offer was bought today.</summary>
    public static int IncreaseNumberSalePurchased(string offerId) =>
        PriceAdsDI.IncreaseNumberOfTimesPurchased(GetPriceAdsKey(offerId), 1, resetNumberOfAdsWatched: true);

    public static int GetNumberSaleRemaining(string offerId) =>
        (DailyRewardAdsTable.GetRowByIdWithLog(offerId)?.NumberSalePerDay ?? 0) - GetNumberSalePurchased(offerId);
}
