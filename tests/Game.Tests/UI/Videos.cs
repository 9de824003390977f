namespace Game.Tests.UI;

/// <summary>Fake rewarded video that is always available. It counts as watched by default.</summary>
internal sealed class Videos : IRewardedVideo
{
    public bool IsWatched { get; set; } = true;

    public WaitToken<bool> Show(string where, string reason) => WaitToken<bool>.CreateHasResulted(IsWatched);
}

/// <summary>Fake rewarded video that runs until the test ends it.</summary>
internal sealed class SlowVideo(WaitToken<bool> answer) : IRewardedVideo
{
    public WaitToken<bool> Show(string where, string reason) => answer;
}
