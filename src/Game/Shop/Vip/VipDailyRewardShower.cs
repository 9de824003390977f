using Nimbrel.SaveGameSystem;

namespace Vantoria.Shop;

/// <summary>Hands over what the player's VIP levels bring each day.</summary>
public static class VipDailyRewardShower
{
    public static WaitToken<bool> CheckAndShow() => Shower.Show(Give);

    /// <summary>Answers the popup that shows it; none when there is nothing today.</summary>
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
