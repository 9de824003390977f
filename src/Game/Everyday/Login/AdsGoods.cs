using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Hands over the goods that are paid by watching ads.</summary>
public static class AdsGoods
{
    public const string Where = "popup_daily_reward_ads", Reason = "watch_ads";

    /// <summary>One more ad was watched for it. Answers what was given, none as long as it takes more ads.</summary>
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
