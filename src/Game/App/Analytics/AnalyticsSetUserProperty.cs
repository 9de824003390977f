using Nimbrel.UserEventHistorySystem;

namespace Vantoria.Services;

/// <summary>A user property that is sent only if it has changed.</summary>
public sealed class UserProperty<T>(string name, T currentValue)
{
    public T LastValue { get; private set; } = currentValue;

    public void SetIfChanged(T currentValue) => SetIfChanged(currentValue, text => text);

    /// <summary>Sends the value if it has changed, padded so that the strings sort like numbers.</summary>
    public void SetIfChanged_PadLeft(T currentValue, int totalWidth, char fill = ' ') =>
        SetIfChanged(currentValue, text => text.PadLeft(totalWidth, fill));

    private void SetIfChanged(T currentValue, Func<string, string> format)
    {
        if (EqualityComparer<T>.Default.Equals(currentValue, LastValue)) return;
        AnalyticsManager.SetUserProperty(name, format(FormattableString.Invariant($"{currentValue}")));
        LastValue = currentValue;
    }
}

/// <summary>The user properties that accompany all events. They are sent again at each start of the game.</summary>
public static class AnalyticsSetUserProperty
{
    private const int NeverSent = -999;

    public static UserProperty<int> totalRewardAdsWatched = null!;
    public static UserProperty<int> totalInterstitialAdsWatched = null!;
    public static UserProperty<string> configType = null!;
    public static UserProperty<string> testSegment = null!;
    public static UserProperty<int> numberOfTimeOpenGame = null!;
    public static UserProperty<int> numberOfDayOpenGame = null!;
    public static UserProperty<int> coin = null!;
    public static UserProperty<int> coinConsumed = null!;
    public static UserProperty<int> totalCoin = null!;
    public static UserProperty<int> gem = null!;
    public static UserProperty<int> gemConsumed = null!;
    public static UserProperty<int> totalGem = null!;

    static AnalyticsSetUserProperty()
    {
        ResetSentValues();
        Statics.OnReset(ResetSentValues);
    }

    public static void SetConfigType() => configType.SetIfChanged(GameConfigLibrary.configType);
    public static void SetTestSegment() => testSegment.SetIfChanged(AnalyticsConfigLibrary.testSegment);
    public static void SetTotalRewardAdsWatched() => totalRewardAdsWatched.SetIfChanged(UEHistory.GetTotalAmountInt(UEHLibrary.xemRewardVideo));
    public static void SetTotalInterstitialAdsWatched() =>
        totalInterstitialAdsWatched.SetIfChanged(UEHistory.GetTotalAmountInt(UEHLibrary.xemInterstitialVideo));

    public static void SetSoLanVaSoNgayMoGame()
    {
        numberOfTimeOpenGame.SetIfChanged(OpenGameDI.NumberOfTimeOpenGame);
        numberOfDayOpenGame.SetIfChanged(OpenGameDI.NumberOfDayOpenGame);
    }

    public static void SetCoin() => coin.SetIfChanged((int)MoneyDI.Coin);
    public static void SetCoinConsumed() => coinConsumed.SetIfChanged(UEHistory.GetTotalAmountInt(UEHLibrary.minus_coin));
    public static void SetTotalCoin() => totalCoin.SetIfChanged(UEHistory.GetTotalAmountInt(UEHLibrary.plus_coin));
    public static void SetGem() => gem.SetIfChanged((int)MoneyDI.Gem);
    public static void SetGemConsumed() => gemConsumed.SetIfChanged(UEHistory.GetTotalAmountInt(UEHLibrary.minus_gem));
    public static void SetTotalGem() => totalGem.SetIfChanged(UEHistory.GetTotalAmountInt(UEHLibrary.plus_gem));

    public static void SetAll()
    {
        SetConfigType();
        SetTestSegment();
        SetTotalRewardAdsWatched();
        SetTotalInterstitialAdsWatched();
        SetSoLanVaSoNgayMoGame();
        SetCoin();
        SetCoinConsumed();
        SetTotalCoin();
        SetGem();
        SetGemConsumed();
        SetTotalGem();
    }

    private static void ResetSentValues()
    {
        totalRewardAdsWatched = new("rv_watched", NeverSent);
        totalInterstitialAdsWatched = new("inter_watched", NeverSent);
        configType = new("config_type", "local");
        testSegment = new("test_segment", "local");
        numberOfTimeOpenGame = new("session_count", NeverSent);
        numberOfDayOpenGame = new("login_day_count", NeverSent);
        coin = new("coin", NeverSent);
        coinConsumed = new("coin_consumed", NeverSent);
        totalCoin = new("total_coin", NeverSent);
        gem = new("gem", NeverSent);
        gemConsumed = new("gem_consumed", NeverSent);
        totalGem = new("total_gem", NeverSent);
    }
}
