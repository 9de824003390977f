using Nimbrel.AdsSystem;

namespace HouseAds;

/// <summary>A debug window that requests an ad of each format and shows the network's responses.</summary>
public sealed class HouseInspector : Component
{
    public const string ViewName = "ads inspector";

    private static readonly AdsFormat[] Formats = [AdsFormat.Interstitial, AdsFormat.Rewarded, AdsFormat.AppOpen, AdsFormat.Banner];

    // Written by callbacks of the ad network, possibly on another thread.
    private readonly string[] responses = new string[Formats.Length];

    public required Label textResponses { get; init; }

    protected override void OnEnabled()
    {
        for (var i = 0; i < Formats.Length; i++)
        {
            var index = i;
            responses[index] = "...";
            HouseNetwork.Load(Formats[index], "house/test", (_, error) =>
                responses[index] = error is null ? "ready" : $"{error.Code}: {error.Message}");
        }
    }

    protected override void OnUpdate() =>
        textResponses.Text = string.Join('\n', Formats.Zip(responses, (format, response) => $"{format}   {response}"));
}
