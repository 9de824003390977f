/*
 * Displays house ads and reports what the player does with them. HouseAd builds the full-screen
 * view and calls Play, which starts the countdown and later reports the reward and the closing
 * through callbacks. The close button, the simulated early closing and HouseAd.Destroy all end in
 * Close. The banner view only places its strip, while HouseBanner handles its clicks and
 * visibility.
 */
using System.Collections;
using Nimbrel.AdsSystem;
using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;

namespace HouseAds;

/// <summary>View of a full-screen house ad. Closing it before the countdown ends forfeits the reward.</summary>
public sealed class HouseAdView : Component
{
    private const float FadeSeconds = 0.2f;
    private const int SecondsToReward = 10;
    private const int SecondsToClose = 3;
    /// <summary>
    /// Shorter than both countdowns, so the simulated early closing comes before the reward and
    /// before the close button appears.
    /// </summary>
    private const float EarlySeconds = 1.5f;

    /// <summary>
    /// Not null only while the ad is open, which lets Close act just once.
    /// </summary>
    private Action? closed;
    private bool isRewarded;

    public required UiGroup veil;
    public required Button buttonClose;
    public required Label textCountdown;

    public required SceneObject countdown;

    public bool IsRewardEarned { get; private set; }

    /// <summary>
    /// Call once per view, since each call adds a click handler and starts another countdown.
    /// </summary>
    public void Play(AdsFormat format, Action earned, Action whenClosed)
    {
        (closed, isRewarded) = (whenClosed, format == AdsFormat.Rewarded);
        veil.Alpha = 0f;
        veil.DoFade(1f, FadeSeconds).SetUnscaled();
        buttonClose.Object.Active = false;
        buttonClose.Clicked.Add(Close);
        StartRoutine(CountDown(earned));
        if (HouseNetwork.HasFault(HouseFaults.ClosesEarly)) StartRoutine(CloseEarly());
    }

    /// <summary>Called when the back key is pressed. Closes the ad unless this would forfeit its reward.</summary>
    public void CloseUnlessRewardPending()
    {
        if (!isRewarded || IsRewardEarned) buttonClose.Click();
    }

    /// <summary>
    /// Clearing the callback first makes further calls do nothing. Stopping the routines keeps a
    /// reward from being earned during the fade. The callback runs right away, while the object
    /// lives on until the fade ends.
    /// </summary>
    public void Close()
    {
        if (closed is not { } onClosed) return;
        closed = null;
        StopAllRoutines();
        veil.BlocksTouches = false;
        veil.DoFade(0f, FadeSeconds).SetUnscaled().OnComplete(Object.Destroy);
        onClosed();
    }

    private static string TextOf(string key, int seconds) =>
        StringFormat.FormatOrKeep(LocalizationManager.GetText(key, TextGroup.UI) ?? key, [seconds]);

    private IEnumerator CountDown(Action earned)
    {
        var totalSeconds = isRewarded ? SecondsToReward : SecondsToClose;
        for (var secondsLeft = totalSeconds; secondsLeft > 0; secondsLeft--)
        {
            textCountdown.Text = TextOf(isRewarded ? "reward in x" : "close in x", secondsLeft);
            // In a rewarded ad the button appears when 7 seconds are left, since 10 - 7 = 3. In
            // other ads the difference reaches only 3 - 1 = 2, so the button appears after the
            // loop, also after 3 seconds.
            if (totalSeconds - secondsLeft >= SecondsToClose) buttonClose.Object.Active = true;
            yield return new WaitRealSeconds(1f);
        }
        buttonClose.Object.Active = true;
        // The label stays only in rewarded ads, where it goes on to say that the reward is earned.
        countdown.Active = isRewarded;
        if (!isRewarded) yield break;
        textCountdown.Text = TextOf("reward earned", 0);
        // Set before the callback, so that code run by it already sees the reward as earned.
        IsRewardEarned = true;
        earned();
    }

    private IEnumerator CloseEarly()
    {
        yield return new WaitRealSeconds(EarlySeconds);
        Close();
    }
}

/// <summary>View of a house ad at an edge of the screen.</summary>
public sealed class HouseBannerView : Component
{
    /// <summary>Interface pixels per unit of a <see cref="BannerSize"/>. The interface is 720 pixels wide.</summary>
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
        // Using the same fraction for both aligns the strip's own edge or corner with that of its
        // parent, whatever the strip's size.
        strip.Anchor = strip.Pivot = edge.Fraction();
        // A size of 320 by 50 becomes 640 by 100 pixels. A smart banner ignores its given size and
        // spans the full reference width at 50 * 2 = 100 pixels high.
        strip.Size = size.isSmartBanner
            ? new Vector2(FrameRenderer.ReferenceSize.X, SmartHeight * PixelsPerUnit)
            : new Vector2(size.width, size.height) * PixelsPerUnit;
    }
}
