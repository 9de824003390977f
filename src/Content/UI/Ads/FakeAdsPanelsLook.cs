using Nimbrel.AdsSystem;

namespace Vantoria.Content;

/// <summary>Panels of the fake ad network, with a button for each possible result.</summary>
public static class FakeAdsPanelsLook
{
    [Template("Nimbrel/AdsSystem/FakeAds/Fake Ads Full Screen UI")]
    public static readonly Template<FakeAdsFullScreenUI> FakeFullScreen = new(() =>
    {
        var title = Kit.Text("", 38f, UiRect.Along(Align.Top, 120f, inset: 90f, margin: 30f));
        var (finish, skip, fail) = (Choice($"Finish", Tone.Green, 3), Choice($"Skip", Tone.Blue, 2), Choice($"Fail", Tone.Red, 1));
        return Layer("fake ad", CanvasOrder.Ads).With(
            new FakeAdsFullScreenUI
            {
                textTitleAds = title.Require<Label>(),
                buttonFinish = finish.Require<Button>(),
                buttonSkip = skip.Require<Button>(),
                buttonFail = fail.Require<Button>(),
            },
            Kit.Window($"Test", 600f, 640f, null, title, finish, skip, fail)).BackTaps(skip);
    });

    [Template("Nimbrel/AdsSystem/FakeAds/Fake Ads App Open UI")]
    public static readonly Template<FakeAdsAppOpenUI> FakeAppOpen = new(() =>
    {
        var (success, failed) = (Choice($"Success", Tone.Green, 2), Choice($"Failed", Tone.Red, 1));
        return Layer("fake app open ad", CanvasOrder.Ads).With(
            new FakeAdsAppOpenUI { buttonSuccess = success.Require<Button>(), buttonFailed = failed.Require<Button>() },
            Kit.Window($"Vantoria", 600f, 520f, null, Kit.Picture("ui/app_icon", UiRect.At(Align.Top, 0f, -100f, 110f, 110f)), success, failed))
            .BackTaps(success);
    });

    [Template("Nimbrel/AdsSystem/FakeAds/Fake Ads Banner UI")]
    public static readonly Template<FakeAdsBannerUI> FakeBanner = new(() =>
    {
        var banner = new SceneObject("fake banner")
        {
            new Canvas { Order = CanvasOrder.Banner }, new FakeAdsBannerUI(),
            Kit.Panel("panel_dark", UiRect.At(Align.Bottom, 0f, 0f, 640f, 100f), Kit.Text($"Test banner", 36f, UiRect.Fill(20f))),
        };
        banner.Active = false;
        return banner;
    });

    /// <summary>Returns a dark layer that blocks touches on everything behind it.</summary>
    internal static SceneObject Layer(string name, int order) => new(name)
    {
        new Canvas { Order = order }, new SceneObject("shade") { UiRect.Fill(), new Image { Color = new Color(0.02f, 0.03f, 0.12f, 0.82f) } },
    };

    private static SceneObject Choice(UiText words, Tone tone, int row) =>
        Kit.Button(words, tone: tone, at: UiRect.At(Align.Bottom, 0f, 50f + (row - 1) * 120f, 420f, 96f));
}
