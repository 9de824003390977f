using Nimbrel.AdsSystem;

namespace HouseAds;

/// <summary>Simulated faults of the ad network, for the gallery and tests.</summary>
[Flags]
public enum HouseFaults
{
    None,
    NoFill = 1,
    Slow = 2,

    /// <summary>The ad closes before its reward is earned.</summary>
    ClosesEarly = 4,

    /// <summary>Callbacks run on a thread other than the game's main thread.</summary>
    OtherThread = 8,
}

public enum HouseErrorCode
{
    Internal = 1,
    NoFill = 3,
    InspectorIsOpen = 4,
}

public sealed record HouseError(HouseErrorCode Code, string Message);

/// <summary>Revenue of an ad, in millionths of the currency unit.</summary>
/// <param name="AdapterClassName">Class name of the adapter that delivered the ad.</param>
public sealed record HousePayment(long Micros, string CurrencyCode, string? AdapterClassName);

/// <summary>The game's own ad network, which advertises ships and offers. Responds asynchronously, like an online network.</summary>
public static class HouseNetwork
{
    /// <summary>Name of the adapter that delivers all house ads.</summary>
    public const string Adapter = "HouseAds.HouseAdapter";

    private const float ResponseSeconds = 0.3f;
    private const float SlowResponseSeconds = 4f;

    static HouseNetwork() => Statics.OnReset(() => Faults = HouseFaults.None);

    public static HouseFaults Faults { get; set; }

    /// <param name="done">Called once, with a dictionary that tells for each adapter whether it has ads.</param>
    public static void Initialize(Action<IReadOnlyDictionary<string, bool>> done) =>
        RespondDelayed(() => done(new Dictionary<string, bool> { [Adapter] = !HasFault(HouseFaults.NoFill) }));

    /// <summary>Opens a debug window for testing the ads of each format.</summary>
    /// <param name="closed">Called when the window closes, or with an error if it cannot open.</param>
    public static void OpenInspector(Action<HouseError?> closed) => RunDelayed(() =>
    {
        var view = ViewResources.Instance.GetViewForce(HouseInspector.ViewName);
        if (view is null or { IsOpen: true })
        {
            var error = view is null
                ? new HouseError(HouseErrorCode.Internal, "There is no inspector")
                : new(HouseErrorCode.InspectorIsOpen, "The inspector is already open");
            Respond(() => closed(error));
            return;
        }
        view.Open();
        view.WaitClosed().OnFinish(_ => Respond(() => closed(null)));
    });

    /// <param name="key">The network's key for the placement.</param>
    /// <param name="loaded">Called with the ad, or with an error if there is none.</param>
    public static void Load(AdsFormat format, string key, Action<HouseAd?, HouseError?> loaded) => RespondDelayed(() =>
    {
        if (HasFault(HouseFaults.NoFill)) loaded(null, new HouseError(HouseErrorCode.NoFill, $"No ad for {key}"));
        else loaded(new HouseAd(format), null);
    });

    internal static bool HasFault(HouseFaults trouble) => Faults.HasFlag(trouble);

    /// <summary>Runs the action on the main thread after the simulated response time of the network.</summary>
    internal static void RunDelayed(Action action) =>
        NimbrelRx.RunActionDelayUnscaledTime(action, HasFault(HouseFaults.Slow) ? SlowResponseSeconds : ResponseSeconds);

    internal static void RespondDelayed(Action callback) => RunDelayed(() => Respond(callback));

    internal static void Respond(Action? callback)
    {
        if (callback is null) return;
        if (HasFault(HouseFaults.OtherThread)) Task.Run(() => SafeCall.Run(callback));
        else SafeCall.Run(callback);
    }
}
