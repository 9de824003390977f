using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>The player's VIP points, the resulting level, and all levels whose reward was claimed.</summary>
public static class VipDI
{
    public const string vip_key = "vip";

    /// <summary>Emits the player's total VIP points when points are added.</summary>
    public static readonly Subject<int> onVipPointChanged = new();

    /// <summary>Emits the level whose reward was claimed.</summary>
    public static readonly Subject<int> onLevelRewardReceived = new();

    private static SGNode Node => SaveGame.Default[vip_key];
    private static SGNode Point => Node["point"];
    private static DailyCounter PointToday => new(Node["point_increase_in_day"], Node["time_point_increase_in_day"]);
    private static SGNode LastDailyReward => Node["last_time_received_daily_reward"];
    private static SGNode LevelsRewarded => Node["list_level_received_reward"];

    public static int GetCurrentPoint() => Point.IntValue;

    public static int GetCurrentLevel() => VipTable.CalculateLevelByPoint(GetCurrentPoint());

    /// <summary>Returns the sum of a benefit over all levels that the player has reached.</summary>
    public static float GetBenefitValue(string benefitId) => VipBenefitTable.GetTotalBenefitValue(benefitId, GetCurrentLevel());

    public static int GetBenefitValueInt(string benefitId) => (int)GetBenefitValue(benefitId);

    public static void PlusPoint(int point)
    {
        lock (SaveGame.Default)
        {
            Point.IntValue += point;
            PointToday.Plus(point);
        }
        onVipPointChanged.Emit(GetCurrentPoint());
    }

    /// <summary>Returns the VIP level for today's daily reward. Points earned today count from tomorrow.</summary>
    public static int GetLevelReceiveDailyRewardToday() =>
        VipTable.CalculateLevelByPoint(GetCurrentPoint() - PointToday.Value);

    public static bool IsReceivedDailyRewardToday() => GameDay.IsToday(LastDailyReward.GetDateOrDefault());

    public static void SetReceivedDailyRewardToday() => LastDailyReward.DateTimeValue = GameDay.Now;

    /// <summary>Marks the reward of a level as claimed. Returns false if it was already claimed.</summary>
    public static bool MarkLevelReceivedReward(int level)
    {
        lock (SaveGame.Default)
        {
            if (IsLevelReceivedReward(level)) return false;
            LevelsRewarded.AddChildValue(level);
        }
        onLevelRewardReceived.Emit(level);
        return true;
    }

    public static bool IsLevelReceivedReward(int level) => LevelsRewarded.HasChildValue(level);

    public static List<int> GetListLevelReceivedReward() => [.. LevelsRewarded.Select(node => node.IntValue)];
}
