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

public enum HouseErrorCode
{
    Internal = 1,
    NoFill = 3,
    InspectorIsOpen = 4,
}

public sealed record HouseError(HouseErrorCode Code, string Message);

/// <summary>What an ad earned, in millionths of the currency.</summary>
/// <param name="AdapterClassName">Who brought the ad.</param>
public sealed record HousePayment(long Micros, string CurrencyCode, string? AdapterClassName);

/// <summary>
/// The game's own ad network: pictures of its ships and offers, in its window. It is asked and answers as one on the internet does, so that
/// another can take its place.
/// </summary>
public static class HouseNetwork
{
    /// <summary>Who brings all ads of the house.</summary>
    public const string Adapter = "HouseAds.HouseAdapter";

    private const float AnswerSeconds = 0.3f;
    private const float SlowSeconds = 4f;

    static HouseNetwork() => Statics.OnReset(() => Troubles = HouseTroubles.None);

    public static HouseTroubles Troubles { get; set; }

    /// <param name="done">Hears which adapters there are, and whether each has ads. May be asked again at any time.</param>
    public static void Initialize(Action<IReadOnlyDictionary<string, bool>> done) =>
        AnswerLater(() => done(new Dictionary<string, bool> { [Adapter] = !Has(HouseTroubles.NoFill) }));

    /// <summary>Opens a window that asks the network for an ad of each format, and shows what it answers.</summary>
    /// <param name="closed">Hears of its end, and what was wrong, if anything.</param>
    public static void OpenInspector(Action<HouseError?> closed) => Later(() =>
    {
        var view = ViewResources.Instance.GetViewForce(HouseInspector.ViewName);
        if (view is null or { IsOpen: true })
        {
            var error = view is null ? new HouseError(HouseErrorCode.Internal, "There is no inspector") : new(HouseErrorCode.InspectorIsOpen, "The inspector is open already");
            Answer(() => closed(error));
            return;
        }
        view.Open();
        view.WaitClosed().OnFinish(_ => Answer(() => closed(null)));
    });

    /// <param name="key">Of the place that the ad is for.</param>
    /// <param name="loaded">Hears of the ad, or why there is none.</param>
    public static void Load(AdsFormat format, string key, Action<HouseAd?, HouseError?> loaded) => AnswerLater(() =>
    {
        if (Has(HouseTroubles.NoFill)) loaded(null, new HouseError(HouseErrorCode.NoFill, $"No ad for {key}"));
        else loaded(new HouseAd(format), null);
    });

    internal static bool Has(HouseTroubles trouble) => Troubles.HasFlag(trouble);

    /// <summary>Does something on the main thread, after the time that the network takes.</summary>
    internal static void Later(Action act) => NimbrelRx.RunActionDelayUnscaledTime(act, Has(HouseTroubles.Slow) ? SlowSeconds : AnswerSeconds);

    internal static void AnswerLater(Action answer) => Later(() => Answer(answer));

    internal static void Answer(Action? answer)
    {
        if (answer is null) return;
        if (Has(HouseTroubles.OtherThread)) Task.Run(() => SafeCall.Run(answer));
        else SafeCall.Run(answer);
    }
}
