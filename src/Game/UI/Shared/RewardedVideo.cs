namespace Vantoria.UI;

/// <summary>A video that the player may watch for something in return, as the screens that offer one know it.</summary>
public interface IRewardedVideo
{
    /// <summary>One could be shown now. Screens leave out an offer that cannot be kept.</summary>
    bool IsReady { get; }

    /// <summary>True once the video was watched to its end.</summary>
    /// <param name="where">The screen that offers it, for the statistics.</param>
    /// <param name="reason">What it is watched for.</param>
    WaitToken<bool> Show(string where, string reason);
}

/// <summary>The videos of this game. There are none until somebody brings them.</summary>
public static class RewardedVideo
{
    static RewardedVideo() => Statics.OnReset(() => Current = new None());

    public static IRewardedVideo Current { get; set; } = new None();

    private sealed class None : IRewardedVideo
    {
        public bool IsReady => false;

        public WaitToken<bool> Show(string where, string reason) => WaitToken<bool>.CreateHasResulted(false);
    }
}
