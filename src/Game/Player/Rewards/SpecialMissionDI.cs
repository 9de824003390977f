using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

public readonly record struct OnMissionProgressChangedData(float currentProgress, float amountPlus);

/// <summary>A week in which enemies drop one kind of item, and the player collects it level by level for rewards.</summary>
public static class SpecialMissionDI
{
    public const string special_mission_key = "special_mission";

    /// <summary>In days.</summary>
    public const int missionDuration = 7;

    /// <summary>The campaign level that opens the mission.</summary>
    public const int campaignLevelRequired = 10;

    public static readonly Subject onResetMission = new();
    public static readonly Subject<OnMissionProgressChangedData> onMissionProgressChanged = new();

    /// <summary>The reward of a level was claimed.</summary>
    public static readonly Subject onCompleteLevel = new();

    /// <summary>What is collected; empty before the first mission.</summary>
    public static string MissionItemId { get => Node["mission_item_id"].StringValue; set => Node["mission_item_id"].StringValue = value; }

    public static DateTime StartTime { get => Node["start_time"].GetPastDateTime(); set => Node["start_time"].DateTimeValue = value; }

    /// <summary>One past the last when all are done.</summary>
    public static int CurrentLevel { get => Math.Max(1, Node["current_level"].GetInt(1)); set => Node["current_level"].IntValue = value; }

    /// <summary>Collected for the current level.</summary>
    public static int Progress { get => Node["progress"].IntValue; set => Node["progress"].IntValue = value; }

    public static DateTime ExpirationTime => StartTime.AddDays(missionDuration);
    public static bool IsMissionStarted => MissionItemId.Length > 0;
    public static bool IsMissionExpiration => Clock.Now - StartTime > TimeSpan.FromDays(missionDuration);
    public static bool IsMissionRunning => IsMissionStarted && !IsMissionExpiration;
    public static bool IsCompleteAllLevel => CurrentLevel > SpecialMissionTable.Rows.Count;
    public static bool IsCanStartMission => CampaignLevelDI.MaxLevelCompleted >= campaignLevelRequired;
    public static bool CanReceiveReward => !IsCompleteAllLevel && Progress >= SpecialMissionTable.GetRequired(CurrentLevel);

    private static SGNode Node => SaveGame.Default[special_mission_key];

    /// <summary>What the level does not need is lost.</summary>
    public static void PlusItem(int amount)
    {
        int progress;
        lock (SaveGame.Default) Progress = progress = (int)Math.Min((long)Progress + amount, SpecialMissionTable.GetRequired(CurrentLevel));
        onMissionProgressChanged.Emit(new(progress, amount));
    }

    /// <summary>
    /// Starts the first week when the player has come far enough, and a new one after each. A reward that was reached waits for its claim,
    /// which starts the new week itself.
    /// </summary>
    public static void StartIfDue()
    {
        lock (SaveGame.Default)
        {
            if (!IsCanStartMission || IsMissionRunning || (IsMissionStarted && CanReceiveReward)) return;
            ResetMission();
        }
    }

    /// <summary>Starts a new week, with another item where there is one.</summary>
    public static void ResetMission()
    {
        var items = GameItemTable.Rows.FindAll(row => row.Type == GameItemType.SpecialMission);
        var others = items.FindAll(row => row.Id != MissionItemId);
        if (others.Count > 0) items = others;
        if (items.Count == 0)
        {
            Log.Error("No mission can start: no item in the item table is of the type SpecialMission.");
            return;
        }
        lock (SaveGame.Default) (MissionItemId, Progress, StartTime, CurrentLevel) = (items[Rng.Range(0, items.Count)].Id, 0, GameDay.Now, 1);
        onResetMission.Emit();
    }

    /// <summary>Answers what the player got for the level: nothing unless it is reached.</summary>
    public static List<GameItem> ClaimReward()
    {
        return SaveGame.Default.Change(() =>
        {
            // Another panel may have been quicker.
            if (!CanReceiveReward || SpecialMissionTable.GetRowByIdWithLog(CurrentLevel) is not { } level) return [];
            var reward = GameItemDI.PlusListItem(level.ListReward, "special mission", "collect reward");
            CompleteCurrentLevelAndResetIfExpiration();
            return reward.listPlussed;
        });
    }

    /// <summary>
    /// Goes on after a reward was claimed. A new week begins when this one is over; for some VIP players, once all levels are done.
    /// </summary>
    public static void CompleteCurrentLevelAndResetIfExpiration()
    {
        lock (SaveGame.Default)
        {
            if (IsCompleteAllLevel) return;
            (CurrentLevel, Progress) = (CurrentLevel + 1, 0);
            var isWaitRemoved = IsCompleteAllLevel && VipDI.GetBenefitValue(VipBenefitLibrary.remove_wait_time_next_special_mission) > 0f;
            if (isWaitRemoved || IsMissionExpiration) ResetMission();
        }
        onCompleteLevel.Emit();
    }
}
