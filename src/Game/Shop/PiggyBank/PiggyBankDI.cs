using Nimbrel.SaveGameSystem;

namespace Vantoria.Shop;

/// <summary>The piggy bank, which fills with each level won and is then bought for the gems in it.</summary>
public static class PiggyBankDI
{
    /// <summary>So many days a full bank waits for its buyer.</summary>
    public const int numberExpirationDay = 3;

    private const float Full = 100f;

    // How full the bank was before the step that came with the last win, until that is shown.
    private static float? unshownFrom;

    static PiggyBankDI() => Statics.OnReset(() => unshownFrom = null);

    /// <summary>With the level that was bought.</summary>
    public static readonly Subject<int> onPurchased = new();

    /// <summary>Always one that there is.</summary>
    public static int CurrentLevel
    {
        get => Math.Clamp(Node["current_level"].GetInt(1), 1, Math.Max(1, PiggyBankTable.MaxLevel));
        set => Node["current_level"].IntValue = value;
    }

    /// <summary>From 0 to 100.</summary>
    public static float ProgressPercent { get => Node["progress"].FloatValue; set => Node["progress"].FloatValue = value; }

    public static DateTime TimeFullProgress { get => FullSince.GetPastDateTime(); set => FullSince.DateTimeValue = value; }

    /// <summary>The last of all banks was bought.</summary>
    public static bool IsPurchased { get => Node["purchased"].BoolValue; set => Node["purchased"].BoolValue = value; }

    public static bool IsFullProgress => ProgressPercent >= Full;

    /// <summary>A win has filled the bank, and the player has yet to see it.</summary>
    public static bool HasUnshownProgress => unshownFrom is not null;

    /// <summary>There is no other after this one.</summary>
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

    /// <summary>The step of a win, saved together with it: whoever ends the game before he sees it has it all the same.</summary>
    public static void PlusProgressWithWin()
    {
        lock (SaveGame.Default)
        {
            CheckAndResetIfExpirationOrPurchased();
            float? before = IsFullProgress ? null : ProgressPercent;
            if (before is not null) PlusProgress();
            // Last, since nothing takes it back if the change of the save fails.
            unshownFrom = before;
        }
    }

    /// <summary>Makes a step, unless one that came with a win has yet to be shown. Answers how full the bank was before it.</summary>
    public static float PlusProgressToShow()
    {
        var before = unshownFrom ?? ProgressPercent;
        if (!HasUnshownProgress) PlusProgress();
        unshownFrom = null;
        return before;
    }

    /// <summary>Who does not buy a full bank in time goes on with the next one, except at the last.</summary>
    public static void CheckAndResetIfExpirationOrPurchased()
    {
        lock (SaveGame.Default)
        {
            if (!IsFullProgress || (!IsPurchased && Clock.Now < TimeFullProgress.AddDays(numberExpirationDay))) return;
            if (IsTopLevel) Log.Info("Piggy Bank Max Level rồi nên ko tăng nữa");
            else BeginNextLevel();
        }
    }

    /// <summary>What the bank held when it began to fill, and what it holds when it is full.</summary>
    public static void GetMinMaxGemOfCurrentLevel(out int minGem, out int maxGem)
    {
        maxGem = PiggyBankTable.GetRowByIdWithLog(CurrentLevel)?.Gem ?? 0;
        minGem = CurrentLevel > 1 ? PiggyBankTable.GetRowByIdWithLog(CurrentLevel - 1)?.Gem ?? 0 : 0;
    }

    /// <summary>What the bank holds now, in gems.</summary>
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
