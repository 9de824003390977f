using Nimbrel.SaveGameObsSystem;

namespace Vantoria.OldSaves;

/// <summary>Legacy record of a subscription's start and end, and of its last claimed reward.</summary>
public sealed class ShopPackSubscriptionUrDm
{
    public string timeStart = OldTime.Never(9, 15);
    public string timeEnd = OldTime.Never(9, 15, days: 1);
    public bool isActive;
    public string lastTimeReceivedReward = OldTime.Never(9, 15);

    public string id { get; set; } = "";
    public DateTime TimeStart { get => OldTime.Read(timeStart); set => timeStart = OldTime.Write(value); }
    public DateTime TimeEnd { get => OldTime.Read(timeEnd); set => timeEnd = OldTime.Write(value); }
    public DateTime LastTimeReceivedReward { get => OldTime.Read(lastTimeReceivedReward); set => lastTimeReceivedReward = OldTime.Write(value); }
}

/// <summary>Reads and writes the subscriptions in the legacy save.</summary>
public static class ShopPackSubscriptionDI_OBS
{
    public const string urCategory = "shop_pack_subscription";

    private static readonly OldRows<ShopPackSubscriptionUrDm> Packs = new(urCategory, CreateUrDmDefault, (pack, id) => pack.id = id);

    public static ShopPackSubscriptionUrDm CreateUrDmDefault() => new();

    public static ShopPackSubscriptionUrDm GetUrDmFromRowUr(RowUR rowUr) => Packs.Read(rowUr);

    /// <summary>Starts a subscription. Today is its first day.</summary>
    public static void StartSubscription(string subscriptionId, int numberDay)
    {
        if (!ShopPackSubscriptionTable.DictRow.ContainsKey(subscriptionId))
        {
            Log.Error("Không tìm thấy gói subscription này trong data: " + subscriptionId);
            return;
        }
        Packs.Change(subscriptionId, pack => (pack.TimeStart, pack.TimeEnd, pack.isActive) = (Clock.Now, Clock.Now.AddDays(numberDay - 1), true));
    }

    /// <summary>True if the subscription is running. If it has expired, marks it as inactive in the save.</summary>
    public static bool IsActive(string subscriptionId)
    {
        if (Packs.Get(subscriptionId) is not { isActive: true } pack) return false;
        if (Clock.Today <= pack.TimeEnd.Date) return true;
        Packs.Change(subscriptionId, x => x.isActive = false);
        return false;
    }

    /// <summary>Returns the days left after today. After the subscription, negative until <see cref="IsActive"/> is called, then 0.</summary>
    public static int GetRemainingDay(string subscriptionId) =>
        Packs.Get(subscriptionId) is { isActive: true } pack ? (pack.TimeEnd.Date - Clock.Today).Days : 0;

    public static void SetReceivedRewardToday(string subscriptionId)
    {
        if (Packs.Find(subscriptionId) is null) Log.Error("Chưa đăng ký gói này nên không thể set: " + subscriptionId);
        else Packs.Change(subscriptionId, pack => pack.LastTimeReceivedReward = Clock.Now);
    }

    public static bool IsReceivedRewardToday(string subscriptionId) => Packs.Get(subscriptionId)?.LastTimeReceivedReward.Date == Clock.Today;
}
