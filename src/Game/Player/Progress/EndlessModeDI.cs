using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>The player's progress in endless mode.</summary>
public static class EndlessModeDI
{
    public const string endless_mode_key = "endless_mode";

    /// <summary>The next stage to win. Once all are won, the last stage plus one.</summary>
    public static int CurrentStage
    {
        get => Math.Clamp(Node["current_stage"].GetInt(1), 1, EndlessStageTable.Rows.Count + 1);
        set => Node["current_stage"].IntValue = value;
    }

    public static bool IsEveryStageWon => CurrentStage > EndlessStageTable.Rows.Count;

    public static int CompletedToWave { get => Node["completed_to_wave"].IntValue; set => Node["completed_to_wave"].IntValue = value; }

    private static SGNode Node => SaveGame.Default[endless_mode_key];

    public static void SetCurrentStage(int stage) => CurrentStage = stage;

    public static void IncreaseCompletedToWave(int wave)
    {
        lock (SaveGame.Default)
            if (CompletedToWave < wave) CompletedToWave = wave;
    }

    /// <summary>Advances to the next stage. Called when the player receives the reward for the current one.</summary>
    public static void SetReceivedReward()
    {
        lock (SaveGame.Default)
        {
            if (IsEveryStageWon)
            {
                Log.Info("Không thể tăng currentStage lớn hơn tổng số stage + 1");
                return;
            }
            CompletedToWave = 0;
            CurrentStage++;
        }
    }
}
