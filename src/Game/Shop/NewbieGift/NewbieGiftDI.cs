using Nimbrel.SaveGameSystem;

namespace Vantoria.Shop;

/// <summary>A one-time offer for new players. Players who buy it claim its rewards day by day.</summary>
public static class NewbieGiftDI
{
    public const int campaignLevelToStartAppear = 4;

    /// <summary>Number of days for which the newbie offer can be bought.</summary>
    public const int totalDayAppear = 3;

    public static readonly Subject onStartAppear = new();
    public static readonly Subject onReceiveReward = new();
    public static readonly Subject onPurchased = new();

    public static bool IsAppear { get => Node["isAppear"].BoolValue; set => Node["isAppear"].BoolValue = value; }

    public static DateTime StartTimeAppear { get => Node["startTimeAppear"].GetPastDateTime(); set => Node["startTimeAppear"].DateTimeValue = value; }

    public static bool Purchased { get => Node["purchased"].BoolValue; set => Node["purchased"].BoolValue = value; }

    /// <summary>Number of daily rewards claimed so far.</summary>
    public static int MaxDayReceived { get => Node["maxDayReceived"].IntValue; set => Node["maxDayReceived"].IntValue = value; }

    public static DateTime LastTimeReceived { get => Node["lastTimeReceived"].DateTimeValue; set => Node["lastTimeReceived"].DateTimeValue = value; }

    public static DateTime EndTimeAppear => StartTimeAppear.AddDays(totalDayAppear);
    public static bool IsExpiredToPurchased => IsAppear && !Purchased && Clock.Now > EndTimeAppear;
    public static bool IsReceivedToday => GameDay.IsToday(Node["lastTimeReceived"].GetDateOrDefault());
    public static bool IsReceivedAllReward => MaxDayReceived >= NewbieGiftTable.Rows.Count;

    /// <summary>True if the gift was bought and today's reward is unclaimed.</summary>
    public static bool CanClaim => Purchased && !IsReceivedToday && !IsReceivedAllReward;

    /// <summary>True while the menu shows the gift's button.</summary>
    public static bool IsInMenu => IsAppear && CampaignLevelDI.MaxLevelCompleted >= campaignLevelToStartAppear
        && (Purchased ? !IsReceivedAllReward : !IsExpiredToPurchased);

    private static SGNode Node => SaveGame.Default["newbieGift"];

    private static DailyCounter AutoShowToday => new(Node["autoShowCountInDay"], Node["lastTimeAutoShow"]);

    /// <summary>Starts the sale. Does nothing if it was started before.</summary>
    public static void StartAppear()
    {
        lock (SaveGame.Default)
        {
            if (IsAppear) return;
            (IsAppear, StartTimeAppear) = (true, Clock.Now);
        }
        onStartAppear.Emit();
    }

    public static void SetPurchased()
    {
        Purchased = true;
        onPurchased.Emit();
    }

    public static void SetReceivedRewardToday()
    {
        lock (SaveGame.Default) (MaxDayReceived, LastTimeReceived) = (MaxDayReceived + 1, GameDay.Now);
        onReceiveReward.Emit();
    }

    /// <summary>Returns how many times the popup has opened automatically today.</summary>
    public static int GetAutoShowCountToday() => AutoShowToday.Value;

    public static void IncreaseAutoShowCountToday() => AutoShowToday.Plus(1);
}
