using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Calculates and claims today's login reward.</summary>
public static class LoginReward
{
    /// <summary>True if the player's VIP level doubles the login reward.</summary>
    public static bool IsDoubledByVip => VipDI.GetBenefitValue(VipBenefitLibrary.double_daily_reward) > 0f;

    /// <summary>Number of the current day in the reward cycle, starting at 1.</summary>
    public static int DayOfToday => !DailyRewardDI.IsCanReceiveToday() ? DailyRewardDI.ReceivedToDay
        : DailyRewardDI.ReceivedToDay >= DailyRewardTable.Rows.Count ? 1 : DailyRewardDI.ReceivedToDay + 1;

    /// <summary>Claims today's reward. Returns the items granted, or null if there is nothing to claim.</summary>
    /// <param name="times">Multiplier for the amount, in addition to the VIP bonus.</param>
    public static List<GameItem>? Collect(int times, string reason)
    {
        return SaveGame.Default.Change(() =>
        {
            DailyRewardDI.CheckAndResetCycle();
            var day = DailyRewardDI.ReceivedToDay + 1;
            if (!DailyRewardDI.IsCanReceiveToday() || DailyRewardTable.GetRowByIdWithLog(day) is not { } row) return null;
            Log.Info("Nhận được: " + row.Item.id);
            var amount = row.Item.amount * times * (IsDoubledByVip ? 2 : 1);
            var given = GameItemDI.PlusItem(row.Item.id, amount, "popup daily reward", reason);
            return given.success && DailyRewardDI.MarkDayReceived(day) ? given.listPlussed : null;
        });
    }
}
