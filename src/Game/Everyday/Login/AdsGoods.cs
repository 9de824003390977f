using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Grants the items of offers that are paid for by watching ads.</summary>
public static class AdsGoods
{
    public const string Where = "popup_daily_reward_ads", Reason = "watch_ads";

    /// <summary>Counts a watched ad. Returns the granted items, or null if more ads are needed.</summary>
    public static List<GameItem>? CountAd(string id)
    {
        var given = SaveGame.Default.Change(() =>
        {
            if (DailyRewardAdsTable.GetRowByIdWithLog(id) is not { } row || DailyRewardAdsDI.GetNumberSaleRemaining(id) <= 0) return null;
            DailyRewardAdsDI.IncreaseNumberAdsWatched(id);
            if (DailyRewardAdsDI.GetNumberAdsWatched(id) < row.PriceAds) return null;
            DailyRewardAdsDI.IncreaseNumberSalePurchased(id);
            return GameItemDI.PlusItem(row.GameItemId, row.GameItemAmount, Where, Reason).listPlussed;
        });
        if (given is not null) GlobalStream.DailyRewardAds.onClaimReward.Emit(id);
        return given;
    }
}
