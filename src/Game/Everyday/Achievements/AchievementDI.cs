using Nimbrel.SaveGameSystem;

namespace Vantoria.Missions;

public readonly record struct OnReceivedRewardData(string achievementId, int achievementLevel);

/// <summary>Stores the player's progress in each achievement, and the highest level claimed. Neither is ever reset.</summary>
public static class AchievementDI
{
    public const string achievement_key = "achievement";

    private const string received_reward_to_level_key = "received_reward_to_level";

    /// <summary>Emits the id of an achievement when its stored progress changes.</summary>
    public static readonly Subject<string> onProgressChanged = new();

    public static readonly Subject<OnReceivedRewardData> onReceivedReward = new();

    private static readonly GoalRecords Records = new(() => List);

    private static SGNode List => SaveGame.Default[achievement_key]["list_achievement_data"];

    public static float GetProgress(string id)
    {
        if (AchievementTable.GetMotor(id) is { } motor) return motor.GetProgress();
        Log.Error("AchievementDI.GetProgress: Motor is null: " + id);
        return 0f;
    }

    /// <summary>Returns the highest level whose reward has been claimed, or 0 if there is none.</summary>
    public static int GetReceivedRewardLevel(string id) =>
        List.TryGetChild(out var level, id, received_reward_to_level_key) ? Math.Max(0, level.IntValue) : 0;

    public static void SetReceivedRewardLevel(string id, int level)
    {
        List[id][received_reward_to_level_key].IntValue = level;
        onReceivedReward.Emit(new(id, level));
    }

    /// <summary>True if the reward for the next level can be claimed.</summary>
    public static bool CanReceiveReward(string id) =>
        AchievementLevelTable.GetRowById(id, GetReceivedRewardLevel(id) + 1) is { } next
        && GetProgress(id) is var progress and > 0f && progress >= next.Request;

    public static bool HasAnyRewardCanReceive() => AchievementTable.Rows.Exists(row => CanReceiveReward(row.Id));

    /// <summary>Returns the gems for the next unclaimed level, including the VIP bonus.</summary>
    public static int GetRewardGem(string id) =>
        AchievementLevelTable.GetRewardGemAmount(id, Math.Min(AchievementLevelTable.GetMaxLevel(id), GetReceivedRewardLevel(id) + 1))
        + VipDI.GetBenefitValueInt(VipBenefitLibrary.increase_gem_achievement_reward);

    /// <summary>Claims the next reward. Returns the number of gems, or 0 if it cannot be claimed.</summary>
    public static int ClaimReward(string id)
    {
        return SaveGame.Default.Change(() =>
        {
            if (!CanReceiveReward(id)) return 0;
            var gems = GetRewardGem(id);
            SetReceivedRewardLevel(id, GetReceivedRewardLevel(id) + 1);
            MoneyDI.PlusGem(gems, "achievement", "complete mission");
            return gems;
        });
    }

    /// <summary>Returns the stored progress. Use <see cref="GetProgress"/> for achievements with progress calculated from other save data.</summary>
    public static float GetProgressPure(string id) => Records.GetProgress(id);

    public static void PlusProgressPure(string id, float amount)
    {
        Records.PlusProgress(id, amount);
        onProgressChanged.Emit(id);
    }

    /// <summary>Starts tracking the progress of all achievements. Called when the game starts.</summary>
    public static void StartAllAchievementMotor()
    {
        Log.Info("Start all achievement motor");
        foreach (var row in AchievementTable.Rows) row.Motor?.StartMotor();
    }
}
