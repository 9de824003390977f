using System.Collections;
using Nimbrel.AdsSystem;
using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;

namespace HouseAds;

/// <summary>
/// The window's side of an ad that covers the screen: it says how long it takes, and can be closed after a moment, the reward lost when that
/// comes too soon.
/// </summary>
public sealed class HouseAdView : Component
{
    private const float FadeSeconds = 0.2f;
    private const int SecondsToReward = 10;
    private const int SecondsToClose = 3;
    private const float EarlySeconds = 1.5f;

    private Action? closed;
    private bool isRewarded;

    public required UiGroup veil;
    public required Button buttonClose;
    public required Label textCountdown;

    /// <summary>The frame around the countdown, which goes with it.</summary>
    public required SceneObject countdown;

    public bool IsRewardEarned { get; private set; }

    public void Play(AdsFormat format, Action earned, Action whenClosed)
    {
        (closed, isRewarded) = (whenClosed, format == AdsFormat.Rewarded);
        veil.Alpha = 0f;
        veil.DoFade(1f, FadeSeconds).SetUnscaled();
        buttonClose.Object.Active = false;
        buttonClose.Clicked.Add(Close);
        StartRoutine(CountDown(earned));
        if (HouseNetwork.Has(HouseTroubles.ClosesEarly)) StartRoutine(CloseEarly());
    }

    /// <summary>For the back key: a slip must not cost the reward.</summary>
    public void CloseUnlessRewardIsDue()
    {
        if (!isRewarded || IsRewardEarned) buttonClose.Click();
    }

    public void Close()
    {
        if (closed is not { } tell) return;
        closed = null;
        StopAllRoutines();
        veil.BlocksTouches = false;
        veil.DoFade(0f, FadeSeconds).SetUnscaled().OnComplete(Object.Destroy);
        tell();
    }

    private static string TextOf(string key, int seconds) =>
        StringFormat.FormatOrKeep(LocalizationManager.GetText(key, TextGroup.UI) ?? key, [seconds]);

    private IEnumerator CountDown(Action earned)
    {
        var all = isRewarded ? SecondsToReward : SecondsToClose;
        for (var left = all; left > 0; left--)
        {
            textCountdown.Text = TextOf(isRewarded ? "reward in x" : "close in x", left);
            if (all - left >= SecondsToClose) buttonClose.Object.Active = true;
            yield return new WaitRealSeconds(1f);
        }
        buttonClose.Object.Active = true;
        countdown.Active = isRewarded;
        if (!isRewarded) yield break;
        textCountdown.Text = TextOf("reward earned", 0);
        IsRewardEarned = true;
        earned();
    }

    private IEnumerator CloseEarly()
    {
        yield return new WaitRealSeconds(EarlySeconds);
        Close();
    }
}

/// <summary>The window's side of an ad at an edge of the screen.</summary>
public sealed class HouseBannerView : Component
{
    /// <summary>Networks measure a screen that is 360 wide.</summary>
    private const float PixelsPerUnit = 2f;
    private const float SmartHeight = 50f;

    public required UiRect strip;
    public required Button button;

    public void Place(BannerPosition position, BannerSize size)
    {
        var edge = position switch
        {
            BannerPosition.Top => Align.Top,
            BannerPosition.TopLeft => Align.TopLeft,
            BannerPosition.TopRight => Align.TopRight,
            BannerPosition.BottomLeft => Align.BottomLeft,
            BannerPosition.BottomRight => Align.BottomRight,
            _ => Align.Bottom,
        };
        strip.Anchor = strip.Pivot = edge.Fraction();
        strip.Size = size.isSmartBanner
            ? new Vector2(FrameRenderer.ReferenceSize.X, SmartHeight * PixelsPerUnit)
            : new Vector2(size.width, size.height) * PixelsPerUnit;
    }
}
