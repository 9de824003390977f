using Nimbrel.SaveGameSystem;

namespace Vantoria.Missions;

/// <summary>
/// The missions of today: which they are, how far the player is, and what he has claimed. What nobody claimed is gone with its day.
/// </summary>
public static class DailyMissionDI
{
    public const string daily_mission_key = "daily_mission";
    public const int totalMissionPerDay = 6;

    /// <summary>Claimed missions that open the final reward.</summary>
    public const int requestFinalMission = 5;

    private const string received_reward_key = "received_reward";

    public static readonly Subject onResetNewDay = new();

    /// <summary>With the mission's id, as the two below it.</summary>
    public static readonly Subject<string> onProgressChanged = new();

    public static readonly Subject<string> onReceivedMissionReward = new();
    public static readonly Subject onReceivedFinalReward = new();

    private static readonly GoalRecords Records = new(() => Node["list_mission_data"]);

    public static int rewardFinalGemAmount => GameConfigLibrary.CeilGameDataModifier(20);

    private static SGNode Node => SaveGame.Default[daily_mission_key];
    private static SGNode Today => Node["list_mission_id_in_day"];
    private static SGNode FinalReward => Node["received_reward_final"];

    /// <summary>Without what the table does not know any more.</summary>
    public static List<string> GetListMissionToday() =>
        [.. Today.Where(id => id.NodeType == NodeType.String).Select(id => id.StringValue).Where(DailyMissionTable.DictRow.ContainsKey)];

    public static bool IsInListMissionIdInDay(string id) => Today.HasChildValue(id);

    /// <summary>In whole steps.</summary>
    public static float GetProgress(string id)
    {
        if (DailyMissionTable.GetMotor(id) is { } motor) return MathF.Truncate(motor.GetProgress());
        Log.Error("DailyMissionDI.GetProgress: Motor is null: " + id);
        return 0f;
    }

    public static bool CanReceiveMissionReward(string id) =>
        IsInListMissionIdInDay(id) && !IsReceivedMissionReward(id) && GetProgress(id) is var progress and > 0f
        && progress >= DailyMissionTable.GetRequest(id);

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

    /// <summary>Answers the coins that the player got: none unless this mission of today is done and not claimed yet.</summary>
    public static int ClaimMissionReward(string id)
    {
        return SaveGame.Default.Change(() =>
        {
            if (!CanReceiveMissionReward(id)) return 0;
            var coins = DailyMissionTable.GetRewardCoinAmount(id);
            SetReceivedMissionReward(id, true);
            MoneyDI.PlusCoin(coins, "daily mission", "normal mission");
            return coins;
        });
    }

    /// <summary>Answers the gems, as <see cref="ClaimMissionReward"/> the coins.</summary>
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

    /// <summary>As it is stored; see <see cref="GetProgress"/>.</summary>
    public static float GetProgressPure(string id) => Records.GetProgress(id);

    public static void PlusProgressPure(string id, float amount)
    {
        Records.PlusProgress(id, amount);
        onProgressChanged.Emit(id);
    }

    /// <summary>Draws new missions.</summary>
    public static void ResetNewDay()
    {
        lock (SaveGame.Default)
        {
            FinalReward.BoolValue = false;
            var missions = Choose(GetListMissionToday());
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

    /// <summary>When the game starts. Whoever had no missions on the day of his last game gets them now.</summary>
    public static void StartDailyMissionMotorToday()
    {
        Log.Info("Start daily mission motor today");
        if (GetListMissionToday().Count == 0) ResetNewDay();
        else StartMotors();
    }

    /// <summary>Those of today run, and no others.</summary>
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

    /// <summary>None twice in a row, and only what the player can do as far as he has come.</summary>
    private static List<string> Choose(List<string> yesterday)
    {
        var count = totalMissionPerDay * (VipDI.GetBenefitValue(VipBenefitLibrary.double_daily_quest) > 0f ? 2 : 1);
        // The first day shows what the game is about.
        if (OpenGameDI.NumberOfDayOpenGame <= 1) return [.. DailyMissionTable.Rows.OrderBy(row => row.Order).Take(count).Select(row => row.Id)];
        var rows = DailyMissionTable.Rows.FindAll(row => !yesterday.Contains(row.Id) && row.Motor?.CanReach(row.Request) == true);
        var chosen = new List<string>();
        while (chosen.Count < count && rows.Count > 0)
        {
            var drawn = Rng.Range(0, rows.Count);
            chosen.Add(rows[drawn].Id);
            rows.RemoveAt(drawn);
        }
        return chosen;
    }
}
