using Nimbrel.SaveGameSystem;

namespace Vantoria.Shop;

/// <summary>A bank that fills with gems as the player wins levels. The gems of a full bank can be bought.</summary>
public static class PiggyBankDI
{
    /// <summary>Number of days after which the offer to buy a full bank expires.</summary>
    public const int numberExpirationDay = 3;

    private const float Full = 100f;

    // How full the piggy bank was before the last win, in percent. Null once the player has seen the new progress.
    private static float? percentBeforeUnseen;

    static PiggyBankDI() => Statics.OnReset(() => percentBeforeUnseen = null);

    /// <summary>Emits the level of a piggy bank when it is bought.</summary>
    public static readonly Subject<int> onPurchased = new();

    /// <summary>The current bank's level, clamped to the levels that exist.</summary>
    public static int CurrentLevel
    {
        get => Math.Clamp(Node["current_level"].GetInt(1), 1, Math.Max(1, PiggyBankTable.MaxLevel));
        set => Node["current_level"].IntValue = value;
    }

    /// <summary>How full the bank is, from 0 to 100.</summary>
    public static float ProgressPercent { get => Node["progress"].FloatValue; set => Node["progress"].FloatValue = value; }

    public static DateTime TimeFullProgress { get => FullSince.GetPastDateTime(); set => FullSince.DateTimeValue = value; }

    /// <summary>True once the player has bought the piggy bank of the highest level.</summary>
    public static bool IsPurchased { get => Node["purchased"].BoolValue; set => Node["purchased"].BoolValue = value; }

    public static bool IsFullProgress => ProgressPercent >= Full;

    /// <summary>True if a win has added progress that the player has not seen yet.</summary>
    public static bool HasUnseenProgress => percentBeforeUnseen is not null;

    public static bool IsTopLevel => CurrentLevel >= PiggyBankTable.MaxLevel;

    private static SGNode Node => SaveGame.Default["piggy_bank"];
    private static SGNode FullSince => Node["time_full_progress"];

    public static void PlusProgress()
    {
        lock (SaveGame.Default)
        {
            if (IsFullProgress)
            {
                Log.Info("Progress đã full rồi");
                return;
            }
            ProgressPercent = Math.Min(ProgressPercent + (PiggyBankTable.GetRowByIdWithLog(CurrentLevel)?.PercentPerPlus ?? 0f), Full);
            if (IsFullProgress) TimeFullProgress = Clock.Now;
        }
    }

    /// <summary>Adds the progress earned by a win. A popup shows it later.</summary>
    public static void PlusProgressWithWin()
    {
        lock (SaveGame.Default)
        {
            CheckAndResetIfExpirationOrPurchased();
            float? before = IsFullProgress ? null : ProgressPercent;
            if (before is not null) PlusProgress();
            // Set this field last. Unlike the save, it is not rolled back after an error.
            percentBeforeUnseen = before;
        }
    }

    /// <summary>Makes sure that the last win's progress has been added, and returns the percentage from before that win.</summary>
    public static float PlusProgressToShow()
    {
        var before = percentBeforeUnseen ?? ProgressPercent;
        if (!HasUnseenProgress) PlusProgress();
        percentBeforeUnseen = null;
        return before;
    }

    /// <summary>Starts the next piggy bank if the full one was bought or has expired.</summary>
    public static void CheckAndResetIfExpirationOrPurchased()
    {
        lock (SaveGame.Default)
        {
            if (!IsFullProgress || (!IsPurchased && Clock.Now < TimeFullProgress.AddDays(numberExpirationDay))) return;
            if (IsTopLevel) Log.Info("Piggy Bank Max Level rồi nên ko tăng nữa");
            else BeginNextLevel();
        }
    }

    /// <summary>Returns how many gems the current bank has at the start and when it is full.</summary>
    public static void GetMinMaxGemOfCurrentLevel(out int minGem, out int maxGem)
    {
        maxGem = PiggyBankTable.GetRowByIdWithLog(CurrentLevel)?.Gem ?? 0;
        minGem = CurrentLevel > 1 ? PiggyBankTable.GetRowByIdWithLog(CurrentLevel - 1)?.Gem ?? 0 : 0;
    }

    /// <summary>Returns the number of gems that are currently in the piggy bank.</summary>
    public static float GetGemOfCurrentLevel()
    {
        GetMinMaxGemOfCurrentLevel(out var min, out var max);
        return min + (max - min) * ProgressPercent / Full;
    }

    public static void UpdateDataAfterPurchasedCurrentLevel()
    {
        int bought;
        lock (SaveGame.Default)
        {
            bought = CurrentLevel;
            if (IsTopLevel) IsPurchased = true;
            else BeginNextLevel();
        }
        onPurchased.Emit(bought);
    }

    private static void BeginNextLevel() => (CurrentLevel, ProgressPercent, IsPurchased) = (CurrentLevel + 1, 0f, false);
}
