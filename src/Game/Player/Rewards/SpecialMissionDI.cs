using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

public readonly record struct OnMissionProgressChangedData(float currentProgress, float amountPlus);

/// <summary>A weekly mission, in which the player collects items from destroyed enemies.</summary>
public static class SpecialMissionDI
{
    public const string special_mission_key = "special_mission";

    /// <summary>Duration of a mission in days.</summary>
    public const int missionDuration = 7;

    /// <summary>Campaign level that unlocks the mission.</summary>
    public const int campaignLevelRequired = 10;

    public static readonly Subject onResetMission = new();
    public static readonly Subject<OnMissionProgressChangedData> onMissionProgressChanged = new();

    /// <summary>Emits when the reward of a mission level has been claimed, which completes the level.</summary>
    public static readonly Subject onCompleteLevel = new();

    /// <summary>Id of the item to collect. Empty before the first mission.</summary>
    public static string MissionItemId { get => Node["mission_item_id"].StringValue; set => Node["mission_item_id"].StringValue = value; }

    public static DateTime StartTime { get => Node["start_time"].GetPastDateTime(); set => Node["start_time"].DateTimeValue = value; }

    /// <summary>Current level of the mission. If all levels are complete, the last level plus one.</summary>
    public static int CurrentLevel { get => Math.Max(1, Node["current_level"].GetInt(1)); set => Node["current_level"].IntValue = value; }

    /// <summary>Number of items collected for the current level.</summary>
    public static int Progress { get => Node["progress"].IntValue; set => Node["progress"].IntValue = value; }

    public static DateTime ExpirationTime => StartTime.AddDays(missionDuration);
    public static bool IsMissionStarted => MissionItemId.Length > 0;
    public static bool IsMissionExpiration => Clock.Now - StartTime > TimeSpan.FromDays(missionDuration);
    public static bool IsMissionRunning => IsMissionStarted && !IsMissionExpiration;
    public static bool IsCompleteAllLevel => CurrentLevel > SpecialMissionTable.Rows.Count;
    public static bool IsCanStartMission => CampaignLevelDI.MaxLevelCompleted >= campaignLevelRequired;
    public static bool CanReceiveReward => !IsCompleteAllLevel && Progress >= SpecialMissionTable.GetRequired(CurrentLevel);

    private static SGNode Node => SaveGame.Default[special_mission_key];

    /// <summary>Adds collected items. Items beyond the number that the level requires are lost.</summary>
    public static void PlusItem(int amount)
    {
        int progress;
        lock (SaveGame.Default) Progress = progress = (int)Math.Min((long)Progress + amount, SpecialMissionTable.GetRequired(CurrentLevel));
        onMissionProgressChanged.Emit(new(progress, amount));
    }

    /// <summary>Starts a new mission. Returns false if one is running, or if the reward of the last one is unclaimed.</summary>
    public static bool StartIfDue()
    {
        lock (SaveGame.Default)
        {
            if (!IsCanStartMission || IsMissionRunning || (IsMissionStarted && CanReceiveReward)) return false;
            ResetMission();
            return true;
        }
    }

    /// <summary>Starts a new mission. Its item differs from that of the previous mission if possible.</summary>
    public static void ResetMission()
    {
        var items = GameItemTable.Rows.FindAll(row => row.Type == GameItemType.SpecialMission);
        var others = items.FindAll(row => row.Id != MissionItemId);
        if (others.Count > 0) items = others;
        if (items.Count == 0)
        {
            Log.Error("Cannot start a special mission: the item table has no item of the type SpecialMission.");
            return;
        }
        lock (SaveGame.Default) (MissionItemId, Progress, StartTime, CurrentLevel) = (items[Rng.Range(0, items.Count)].Id, 0, GameDay.Now, 1);
        onResetMission.Emit();
    }

    /// <summary>Grants the reward of the current level and returns it. Empty if the level is not complete.</summary>
    public static List<GameItem> ClaimReward()
    {
        return SaveGame.Default.Change(() =>
        {
            // The reward may already have been claimed in another panel.
            if (!CanReceiveReward || SpecialMissionTable.GetRowByIdWithLog(CurrentLevel) is not { } level) return [];
            var reward = GameItemDI.PlusListItem(level.ListReward, "special mission", "collect reward");
            CompleteCurrentLevelAndResetIfExpiration();
            return reward.listPlussed;
        });
    }

    /// <summary>Advances to the next level, or starts a new mission if the current one has expired.</summary>
    public static void CompleteCurrentLevelAndResetIfExpiration()
    {
        lock (SaveGame.Default)
        {
            if (IsCompleteAllLevel) return;
            (CurrentLevel, Progress) = (CurrentLevel + 1, 0);
            // For some VIP players, the next mission starts as soon as the current one is complete.
            var isWaitRemoved = IsCompleteAllLevel && VipDI.GetBenefitValue(VipBenefitLibrary.remove_wait_time_next_special_mission) > 0f;
            if (isWaitRemoved || IsMissionExpiration) ResetMission();
        }
        onCompleteLevel.Emit();
    }
}
