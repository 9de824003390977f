using Nimbrel.SaveGameSystem;

namespace Vantoria.Shop;

/// <summary>Grants and shows the daily rewards of all VIP levels that the player has reached.</summary>
public static class VipDailyRewardShower
{
    public static WaitToken<bool> CheckAndShow() => Shower.Show(Give);

    /// <summary>Grants today's reward and opens its popup. Returns null if there is no reward today.</summary>
    internal static ViewAnim? Give()
    {
        var got = SaveGame.Default.Change(() =>
        {
            if (VipDI.IsReceivedDailyRewardToday() || VipDI.GetLevelReceiveDailyRewardToday() is not (> 0 and var level)) return null;
            VipDI.SetReceivedDailyRewardToday();
            return GameItemDI.PlusListItem(VipTable.GetTotalDailyRewardToLevel(level), "main menu", "vip daily reward").listPlussed;
        });
        if (got is null) return null;
        var popup = PopupRewardsReceivedManager.Instance;
        popup.SetTitleKeyOnce("vip reward");
        popup.Show(got, canWatchAdsToX: false);
        return popup.viewAnim;
    }
}
