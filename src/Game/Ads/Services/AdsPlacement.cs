namespace Nimbrel.AdsSystem;

/// <summary>A place in the game that shows ads, and its key in the ad network.</summary>
public sealed record AdsPlacement(string name, string key)
{
    public const string defaultName = "default";

    public bool IsDefault => name == defaultName;

    public static AdsPlacement CreateDefault(string placementKey) => new(defaultName, placementKey);
}

public enum BannerPosition { Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight }

/// <summary>Size of a banner, in units of 1/360 of the screen's width.</summary>
public sealed record BannerSize(int width, int height, bool isSmartBanner = false)
{
    public static readonly BannerSize Banner = new(320, 50);
    public static readonly BannerSize MediumRectangle = new(300, 250);
    public static readonly BannerSize IABBanner = new(468, 60);
    public static readonly BannerSize Leaderboard = new(728, 90);

    /// <summary>A banner as wide as the screen.</summary>
    public static readonly BannerSize SmartBanner = new(0, 0, isSmartBanner: true);
}

public enum MRecPosition { TopLeft, TopCenter, TopRight, CenterLeft, Centered, CenterRight, BottomLeft, BottomCenter, BottomRight }

public sealed record MRecSize(int width = 300, int height = 250)
{
    public static readonly MRecSize Default = new();
}
