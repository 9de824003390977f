using Nimbrel.AdsSystem;

namespace HouseAds;

/// <summary>What can go wrong between a game and its ads; the gallery tries it out.</summary>
[Flags]
public enum HouseTroubles
{
    None,
    NoFill = 1,
    Slow = 2,

    /// <summary>The ad goes before its reward is earned.</summary>
    ClosesEarly = 4,

    /// <summary>All answers come from another thread than the game's.</summary>
    OtherThread = 8,
}

public sealed record HouseError(int Code, string Message);

/// <summary>What an ad earned, in millionths of the currency.</summary>
/// <param name="AdapterClassName">Who brought the ad.</param>
public sealed record HousePayment(long Micros, string CurrencyCode, string? AdapterClassName);

/// <summary>
/// The game's own ad network: pictures of its ships and offers, in its window. It is asked and answers as one on the internet does, so that
/// another can take its place.
/// </summary>
public static class HouseNetwork
{
    private const float AnswerSeconds = 0.3f;
    private const float SlowSeconds = 4f;

    static HouseNetwork() => Statics.OnReset(() => Troubles = HouseTroubles.None);

    public static HouseTroubles Troubles { get; set; }

    public static void Initialize(Action done) => AnswerLater(done);

    /// <param name="key">Of the place that the ad is for.</param>
    /// <param name="loaded">Hears of the ad, or why there is none.</param>
    public static void Load(AdsFormat format, string key, Action<HouseAd?, HouseError?> loaded) => AnswerLater(() =>
    {
        if (Has(HouseTroubles.NoFill)) loaded(null, new HouseError(3, $"No ad for {key}"));
        else loaded(new HouseAd(format), null);
    });

    internal static bool Has(HouseTroubles trouble) => Troubles.HasFlag(trouble);

    /// <summary>Does something on the main thread, after the time that the network takes.</summary>
    internal static void Later(Action act) => NimbrelRx.RunActionDelayUnscaledTime(act, Has(HouseTroubles.Slow) ? SlowSeconds : AnswerSeconds);

    internal static void AnswerLater(Action answer) => Later(() => Answer(answer));

    internal static void Answer(Action? answer)
    {
        if (answer is null) return;
        if (Has(HouseTroubles.OtherThread)) Task.Run(() => Guard.Run(answer));
        else Guard.Run(answer);
    }
}
