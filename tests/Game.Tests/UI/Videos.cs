namespace Game.Tests.UI;

/// <summary>Videos that are always there, and watched to their end or not.</summary>
internal sealed class Videos : IRewardedVideo
{
    public bool IsWatched { get; set; } = true;

    public WaitToken<bool> Show(string where, string reason) => WaitToken<bool>.CreateHasResulted(IsWatched);
}

/// <summary>A video that runs until the test ends it.</summary>
internal sealed class SlowVideo(WaitToken<bool> answer) : IRewardedVideo
{
    public WaitToken<bool> Show(string where, string reason) => answer;
}
