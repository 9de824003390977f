using Nimbrel.AdsSystem;

namespace HouseAds;

/// <summary>A developers' window: what the network answers, now, to who asks it for ads.</summary>
public sealed class HouseInspector : Component
{
    public const string ViewName = "ads inspector";

    private static readonly AdsFormat[] Formats = [AdsFormat.Interstitial, AdsFormat.Rewarded, AdsFormat.AppOpen, AdsFormat.Banner];

    // The network may answer from another thread.
    private readonly string[] answers = new string[Formats.Length];

    public required Label textAnswers { get; init; }

    protected override void OnEnabled()
    {
        for (var i = 0; i < Formats.Length; i++)
        {
            var mine = i;
            answers[mine] = "...";
            HouseNetwork.Load(Formats[mine], "house/test", (_, error) => answers[mine] = error is null ? "ready" : $"{error.Code}: {error.Message}");
        }
    }

    protected override void OnUpdate() => textAnswers.Text = string.Join('\n', Formats.Zip(answers, (format, answer) => $"{format}   {answer}"));
}
