using Nimbrel.SaveGameSystem;

namespace Vantoria.Shop;

/// <summary>Stores how long each subscription runs and when it last gave its daily items.</summary>
public static class ShopPackSubscriptionDI
{
    public const string shop_pack_subscription_key = "shop_pack_subscription";

    private static SGNode Packs => SaveGame.Default[shop_pack_subscription_key]["list_pack_data"];

    /// <summary>Starts a subscription. Today is its first day.</summary>
    public static void StartSubscription(string subscriptionId, int numberDay)
    {
        if (!ShopPackSubscriptionTable.DictRow.ContainsKey(subscriptionId))
        {
            Log.Error("Không tìm thấy gói subscription này trong data: " + subscriptionId);
            return;
        }
        lock (SaveGame.Default)
        {
            var pack = Packs[subscriptionId];
            // Use GameDay, which keeps its day if a wrong system date is set back. Otherwise, the player could lose the subscription.
            var now = GameDay.Now;
            pack["time_start"].DateTimeValue = now;
            pack["time_end"].DateTimeValue = now.AddDays(numberDay - 1);
            pack["is_active"].BoolValue = true;
            pack["days_given"].IntValue = 0;
        }
    }

    public static bool IsActive(string subscriptionId) => DaysLeft(subscriptionId) >= 0;

    /// <summary>Returns the number of days left after today, or 0 if the subscription is not active.</summary>
    public static int GetRemainingDay(string subscriptionId) => Math.Max(DaysLeft(subscriptionId), 0);

    public static void SetReceivedRewardToday(string subscriptionId)
    {
        if (!Packs.TryGetChild(out var pack, subscriptionId))
        {
            Log.Error("Chưa đăng ký gói này nên không thể set: " + subscriptionId);
            return;
        }
        lock (SaveGame.Default)
        {
            pack["last_time_received_reward"].DateTimeValue = GameDay.Now;
            pack["days_given"].IntValue++;
        }
    }

    public static bool IsReceivedRewardToday(string subscriptionId)
    {
        if (!Packs.TryGetChild(out var pack, subscriptionId)) return false;
        var last = pack["last_time_received_reward"].GetDateOrDefault();
        // Check the calendar day, too, because it differs from the game day if the clock was set back.
        return GameDay.IsToday(last) || last == Clock.Today;
    }

    /// <summary>Returns the number of days left, or a negative number if the subscription is not active.</summary>
    private static int DaysLeft(string subscriptionId)
    {
        if (!Packs.TryGetChild(out var pack, subscriptionId)) return -1;
        lock (SaveGame.Default)
        {
            var (start, active, today) = (pack["time_start"], pack["is_active"], Clock.Today);
            var (first, last) = (start.GetDateOrDefault(), pack["time_end"].GetDateOrDefault());
            var left = (last - today).Days;
            // A change of time zone can move the subscription's start to tomorrow.
            // If the start is even later, the clock was wrong, so estimate how many days have passed.
            if ((first - today).Days > 1) left = (last - first - (today - start.EstimatePastDateTime().Date)).Days;
            else start.ClearEstimate();
            // After the day of the last reward, end the subscription (-1), even if the player has set the clock back to get more rewards.
            if (pack["days_given"].IntValue > (last - first).Days && !IsReceivedRewardToday(subscriptionId)) left = -1;
            if (active.BoolValue != left >= 0) active.BoolValue = left >= 0;
            return left;
        }
    }
}
