using Nimbrel.SaveGameSystem;

namespace Vantoria.Shop;

/// <summary>The packs that give something on each day: until when each runs, and when it last gave.</summary>
public static class ShopPackSubscriptionDI
{
    public const string shop_pack_subscription_key = "shop_pack_subscription";

    private static SGNode Packs => SaveGame.Default[shop_pack_subscription_key]["list_pack_data"];

    /// <summary>Today is the first of the days.</summary>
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
            // A clock that is years behind for a while would end it when it is right again.
            var now = GameDay.Now;
            pack["time_start"].DateTimeValue = now;
            pack["time_end"].DateTimeValue = now.AddDays(numberDay - 1);
            pack["is_active"].BoolValue = true;
            pack["days_given"].IntValue = 0;
        }
    }

    public static bool IsActive(string subscriptionId) => DaysLeft(subscriptionId) >= 0;

    /// <summary>After today; 0 for one that does not run.</summary>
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
        var last = pack["last_time_received_reward"].GetDateOrNever();
        // The day of the game may still be ahead of the calendar's, and that brings no second reward.
        return GameDay.IsToday(last) || last == Clock.Today;
    }

    /// <summary>Below 0 when the pack does not run. The dates decide, so that a look while the clock is wrong ends nothing.</summary>
    private static int DaysLeft(string subscriptionId)
    {
        if (!Packs.TryGetChild(out var pack, subscriptionId)) return -1;
        lock (SaveGame.Default)
        {
            var (start, active, today) = (pack["time_start"], pack["is_active"], Clock.Today);
            var (first, last) = (start.GetDateOrNever(), pack["time_end"].GetDateOrNever());
            var left = (last - today).Days;
            // One day may be a journey. Further back, it was bought while the clock was ahead, or the clock is behind for a while.
            if ((first - today).Days > 1) left = (last - first - (today - start.GetSinceSeenAhead().Date)).Days;
            else start.ForgetSeenAhead();
            // A clock that is set back and forth brings a day again, but no more gifts than were bought.
            if (pack["days_given"].IntValue > (last - first).Days && !IsReceivedRewardToday(subscriptionId)) left = -1;
            if (active.BoolValue != left >= 0) active.BoolValue = left >= 0;
            return left;
        }
    }
}
