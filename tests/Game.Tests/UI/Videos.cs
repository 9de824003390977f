namespace Game.Tests.UI;

/// <summary>Videos that are always there, and watched to their end or not.</summary>
internal sealed class Videos : IRewardedVideo
{
    public bool IsWatched { get; set; } = true;

    public WaitToken<bool> Show(string where, string reason) => WaitToken<bool>.CreateHasResulted(IsWatched);
}
