using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Stores the number of free wheel spins used today, and calculates the price of a spin.</summary>
public static class LuckyWheelDI
{
    public const string lucky_wheel_key = "lucky_wheel";
    public const int maxSpinWithAdsPerDay = 5;

    private const int FullPriceGem = 30;

    /// <summary>Raised when the wheel starts to spin.</summary>
    public static readonly Subject onSpin = new();

    public static int NumberSpinnedFreeInDay
    {
        get => SpinnedFree.IntValue;
        set => SpinnedFree.IntValue = value;
    }

    public static int MaxSpinFreeInDay => VipDI.GetBenefitValueInt(VipBenefitLibrary.increase_max_spin_free_in_day);

    public static int priceGem =>
        FullPriceGem - (int)MathF.Ceiling(FullPriceGem * VipDI.GetBenefitValue(VipBenefitLibrary.reduce_spin_cost_percent) / 100f);

    public static bool IsHasSpinFree => NumberSpinnedFreeInDay < MaxSpinFreeInDay;

    private static SGNode SpinnedFree => SaveGame.Default[lucky_wheel_key]["number_spinned_free_in_day"];

    public static void IncreaseSpinnedFreeInDay()
    {
        lock (SaveGame.Default) NumberSpinnedFreeInDay++;
    }

    public static void ResetNewDay() => NumberSpinnedFreeInDay = 0;

    /// <summary>Returns the category of the player's wheel. Advanced players get a wheel with better prizes.</summary>
    public static string GetCategory() => CampaignLevelDI.MaxLevelCompleted > 32 ? "vuot qua level 33" : "default";

    public static int GetNumberSpinByAdsToday() => PriceAdsDI.GetNumberOfTimesPurchased(lucky_wheel_key);

    public static void IncreaseSpinByAdsToday() => PriceAdsDI.IncreaseNumberOfTimesPurchased(lucky_wheel_key, 1, resetNumberOfAdsWatched: true);
}
