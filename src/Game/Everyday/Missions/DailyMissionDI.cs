using Nimbrel.SaveGameSystem;

namespace Vantoria.Missions;

/// <summary>Stores today's missions, their progress and the claimed rewards. Unclaimed rewards expire when the day ends.</summary>
public static class DailyMissionDI
{
    public const string daily_mission_key = "daily_mission";
    public const int totalMissionPerDay = 6;

    /// <summary>Number of mission rewards that must be claimed to unlock the final reward.</summary>
    public const int requestFinalMission = 5;

    private const string received_reward_key = "received_reward";

    public static readonly Subject onResetNewDay = new();

    /// <summary>Emits the id of a mission when its stored progress changes.</summary>
    public static readonly Subject<string> onProgressChanged = new();

    /// <summary>Emits the id of a mission when its reward is claimed.</summary>
    public static readonly Subject<string> onReceivedMissionReward = new();
    public static readonly Subject onReceivedFinalReward = new();

    private static readonly GoalRecords Records = new(() => Node["list_mission_data"]);

    public static int rewardFinalGemAmount => GameConfigLibrary.CeilGameDataModifier(20);

    private static SGNode Node => SaveGame.Default[daily_mission_key];
    private static SGNode Today => Node["list_mission_id_in_day"];
    private static SGNode FinalReward => Node["received_reward_final"];

    /// <summary>Returns the ids of today's missions, without those that have been removed from the table.</summary>
    public static List<string> GetListMissionToday() =>
        [.. Today.Where(id => id.NodeType == NodeType.String).Select(id => id.StringValue).Where(DailyMissionTable.DictRow.ContainsKey)];

    public static bool IsInListMissionIdInDay(string id) => Today.HasChildValue(id);

    /// <summary>Returns the mission's progress, rounded down to a whole number.</summary>
    public static float GetProgress(string id)
    {
        if (DailyMissionTable.GetMotor(id) is { } motor) return MathF.Truncate(motor.GetProgress());
        Log.Error("DailyMissionDI.GetProgress: Motor is null: " + id);
        return 0f;
    }

    public static bool CanReceiveMissionReward(string id) =>
        !IsReceivedMissionReward(id) && GetProgress(id) is var progress and > 0f && progress >= DailyMissionTable.GetRequest(id);

    public static bool HasAnyMissionRewardCanReceive() => GetListMissionToday().Exists(CanReceiveMissionReward);

    public static bool IsReceivedMissionReward(string id) =>
        Node["list_mission_data"].TryGetChild(out var received, id, received_reward_key) && received.BoolValue;

    public static void SetReceivedMissionReward(string id, bool received)
    {
        Node["list_mission_data"][id][received_reward_key].BoolValue = received;
        if (received) onReceivedMissionReward.Emit(id);
    }

    public static int CountMissionRewardReceivedToday() => GetListMissionToday().Count(IsReceivedMissionReward);

    public static bool IsReceivedFinalReward() => FinalReward.BoolValue;

    public static void SetReceivedFinalReward(bool value)
    {
        FinalReward.BoolValue = value;
        if (value) onReceivedFinalReward.Emit();
    }

    public static bool CanReceiveFinalReward() => !IsReceivedFinalReward() && CountMissionRewardReceivedToday() >= requestFinalMission;

    /// <summary>Claims a mission's reward. Returns the number of coins, or 0 if it cannot be claimed.</summary>
    public static int ClaimMissionReward(string id)
    {
        return SaveGame.Default.Change(() =>
        {
            if (!IsInListMissionIdInDay(id) || !CanReceiveMissionReward(id)) return 0;
            var coins = DailyMissionTable.GetRewardCoinAmount(id);
            SetReceivedMissionReward(id, true);
            MoneyDI.PlusCoin(coins, "daily mission", "normal mission");
            return coins;
        });
    }

    /// <summary>Claims the final reward. Returns the number of gems, or 0 if it cannot be claimed.</summary>
    public static int ClaimFinalReward()
    {
        return SaveGame.Default.Change(() =>
        {
            if (!CanReceiveFinalReward()) return 0;
            SetReceivedFinalReward(true);
            MoneyDI.PlusGem(rewardFinalGemAmount, "daily mission", "special mission");
            return rewardFinalGemAmount;
        });
    }

    /// <summary>Returns the stored progress. 0 for missions whose progress is calculated; use <see cref="GetProgress"/> for those.</summary>
    public static float GetProgressPure(string id) => Records.GetProgress(id);

    public static void PlusProgressPure(string id, float amount)
    {
        Records.PlusProgress(id, amount);
        onProgressChanged.Emit(id);
    }

    /// <summary>Picks new missions for the day and resets their progress.</summary>
    public static void ResetNewDay()
    {
        lock (SaveGame.Default)
        {
            FinalReward.BoolValue = false;
            var missions = RandomListMission(GetListMissionToday());
            Today.DeleteAllChild();
            foreach (var id in missions)
            {
                Today.AddChildValue(id);
                if (!Node["list_mission_data"].TryGetChild(id, out var record)) continue;
                (record[received_reward_key].BoolValue, record[GoalRecords.progress_key].FloatValue) = (false, 0f);
            }
        }
        StartMotors();
        onResetNewDay.Emit();
    }

    /// <summary>Starts tracking today's missions. Picks them first if the save has none. Called when the game starts.</summary>
    public static void StartDailyMissionMotorToday()
    {
        Log.Info("Start daily mission motor today");
        if (GetListMissionToday().Count == 0) ResetNewDay();
        else StartMotors();
    }

    /// <summary>Starts tracking today's missions and stops tracking all others.</summary>
    private static void StartMotors()
    {
        foreach (var row in DailyMissionTable.Rows) row.Motor?.StopMotor();
        foreach (var id in GetListMissionToday())
        {
            if (DailyMissionTable.GetRowByIdWithLog(id) is not { } row) continue;
            if (row.Motor is { } motor) motor.StartMotor();
            else Log.Error("Daily Mission Motor không tồn tại: " + id);
        }
    }

    /// <summary>Returns random missions that were not in yesterday's list.</summary>
    private static List<string> RandomListMission(List<string> oldList)
    {
        var count = totalMissionPerDay * (VipDI.GetBenefitValue(VipBenefitLibrary.double_daily_quest) > 0f ? 2 : 1);
        var candidates = DailyMissionTable.Rows.Select(row => row.Id).Except(oldList).ToList();
        var chosen = new List<string>();
        while (chosen.Count < count && candidates.Count > 0)
        {
            var index = Rng.Range(0, candidates.Count);
            chosen.Add(candidates[index]);
            candidates.RemoveAt(index);
        }
        return chosen;
    }
}
