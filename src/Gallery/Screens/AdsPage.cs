using System.Collections;
using AdsSystem;
using HouseAds;
using Nimbrel.AdsSystem;

namespace Vantoria.Gallery;

/// <summary>Gallery page with all ad formats, and with toggles that simulate failures.</summary>
public static class AdsPage
{
    private const string Where = "gallery";

    private static readonly (string Name, HouseFaults Trouble)[] Troubles =
    [
        ("No fill", HouseFaults.NoFill), ("Slow", HouseFaults.Slow), ("Closes early", HouseFaults.ClosesEarly),
        ("Responds on another thread", HouseFaults.OtherThread),
    ];

    private static Label? resultLabel;

    [Scene("Gallery/ads"), Tile("item/ads", GalleryPart.Screens)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new GalleryPage
            {
                About = "The game has its own ads. Make them fail with the switches: the game must continue in every case.",
                Steps =
                [
                    new("earn a reward", () => Watch(HouseFaults.None, ShowRewardedResult.Finished)),
                    new("lose a reward", () => Watch(HouseFaults.ClosesEarly | HouseFaults.OtherThread, ShowRewardedResult.Skipped)),
                    new("show a banner and remove the ads", RemoveAds),
                ],
            },
            new AdsVisit(),
        },
        Shelf.Of("space_teal", Formats(), Placements(), Switches(), Native()),
    ]);

    private static SceneObject Formats()
    {
        var text = Kit.Text($"No ad requested yet", 28f, color: Kit.Soft);
        resultLabel = text.Require<Label>();
        return Shelf.Section("Request an ad",
            Shelf.Row(
                RequestButton("Interstitial", Tone.Blue, () => ShowResult(AdsManager.Interstitial.Show(Where, "visit"))),
                RequestButton("Rewarded", Tone.Green, () => ShowResult(AdsManager.Rewarded.Show(Where, "visit")))),
            Shelf.Row(
                RequestButton("App open", Tone.Blue, () => ShowResult(AdsManager.AppOpen.Show())),
                RequestButton("Medium", Tone.Blue, () => ShowResult(AdsManager.MRec.Show()))),
            Shelf.Row(
                RequestButton("Banner", Tone.Blue, () => ShowResult(AdsManager.Banner.Show())),
                RequestButton("Hide banner", Tone.Grey, () => AdsManager.Banner.HideAll())),
            text);
    }

    private static SceneObject RequestButton(string name, Tone tone, Action ask) =>
        Kit.Button($"{name}", ask, tone, UiRect.Center(296f, 84f), size: 32f);

    private static void ShowResult<TResult>(WaitToken<TResult> show) where TResult : struct, Enum
    {
        ShowMessage("Waiting for the end…");
        show.OnFinish(shown => ShowMessage($"{typeof(TResult).Name}: {shown.Result}"));
    }

    private static void ShowMessage(string text)
    {
        if (resultLabel.IsAlive()) resultLabel.Text = text;
    }

    private static SceneObject Placements()
    {
        var text = new Label { Size = 25f, Font = Font.Bold, Align = Align.Left, LineSpacing = 1f };
        return Shelf.Section("Placements", new SceneObject("placements") { new UiRect(), text, new EveryFrame(() => text.Text = ListPlacements()) });
    }

    private static string ListPlacements()
    {
        var lines = from service in AdsManager.ListAdsService.OfType<AdsService>()
                    from format in service.GetAllSubAdsService()
                    from name in format.GetListPlacementName()
                    let state = format.IsReady(name) ? "<color=#7dff9a>ready</color>" : format.StatusOf(name)?.ToString() ?? "nothing"
                    select $"{service.ServiceId} · {format.Format.LogName()} · {name}: {state}";
        return string.Join("\n", lines);
    }

    private static SceneObject Switches()
    {
        List<EngineObject> rows =
        [
            .. Troubles.Select(x => Switch(x.Name, HouseNetwork.Faults.HasFlag(x.Trouble), isOn =>
                HouseNetwork.Faults = isOn ? HouseNetwork.Faults | x.Trouble : HouseNetwork.Faults & ~x.Trouble)),
            Switch("Test network", false, isOn => Fake.ActiveMode = isOn ? FakeAdsActiveMode.OnlyOnEditor : FakeAdsActiveMode.Off),
            Switch("Ads removed", AdsDI.IsRemovedAdsForever, AdsDI.SetRemovedAdsForeverStatus),
        ];
        return Shelf.Section("Simulated failures", [.. rows]);
    }

    private static SceneObject Switch(string name, bool isOn, Action<bool> changed) => Kit.Group(name, UiRect.Center(height: 66f),
        Kit.Text($"{name}", 30f, UiRect.Fill(10f, 0f, 130f, 0f), align: Align.Left),
        Kit.Switch(isOn, changed, UiRect.At(Align.Right, width: 112f, height: 64f)));

    private static FakeAdsService Fake => AdsManager.GetAdsService<FakeAdsService>(FakeAdsService.id)!;

    private static SceneObject Native()
    {
        var group = new UiGroup();
        var (background, icon) = (new Image { BlocksTouches = false }, Kit.Picture((Sprite?)null, UiRect.At(Align.Left, 20f, 0f, 110f, 110f)));
        var headline = Kit.Text("", 34f, UiRect.Fill(150f, 80f, 20f, 14f), Kit.Gold, Align.Left);
        var body = Kit.Note("", 25f, UiRect.Fill(150f, 20f, 120f, 76f));
        var stars = Kit.Text("", 30f, UiRect.At(Align.BottomRight, -20f, 20f, 90f, 40f));
        var panel = new NativePanel
        {
            autoShowOnEnable = false, canvasGroup = group, imageMainBg = background, imageMainIcon = icon.Require<Image>(),
            textHeadline = headline.Require<Label>(), textBody = body.Require<Label>(), textStarRating = stars.Require<Label>(),
        };
        return Shelf.Section("In the game's own widgets",
            Kit.Button($"Show (test network only)", panel.Show, Tone.Blue, UiRect.Center(520f, 84f), size: 30f),
            Kit.Panel("panel_inner", UiRect.Center(height: 160f), new Mask(),
                Kit.Group("native ad", UiRect.Fill(), group, panel,
                    new SceneObject("background") { UiRect.Fill(), background }, icon, headline, body, stars)));
    }

    private static IEnumerator Watch(HouseFaults troubles, ShowRewardedResult expected)
    {
        yield return Ready(troubles);
        var show = AdsManager.Rewarded.Show(Where, "visit");
        // Close the ad once the reward is earned. With ClosesEarly, the ad closes by itself before that.
        while (!show.IsFinished)
        {
            if (Scenes.Find<HouseAdView>() is { IsRewardEarned: true } ad) ad.Close();
            yield return null;
        }
        HouseNetwork.Faults = HouseFaults.None;
        Expect.Equal(expected, show.Result, "the result of the ad");
    }

    private static IEnumerator RemoveAds()
    {
        yield return Ready(HouseFaults.None);
        var show = AdsManager.Banner.Show();
        yield return show;
        Expect.Equal(ShowBannerResult.Success, show.Result, "the result of showing a banner");
        Expect.That(AdsManager.Banner.IsAnyShowing(), "a visible banner");
        AdsDI.SetRemovedAdsForeverStatus(true);
        Expect.That(!AdsManager.Banner.IsAnyShowing(), "no banner once the ads are removed");
        Expect.Equal(ShowBannerResult.NotEnoughCondition, AdsManager.Banner.Show().Result, "the result of showing another banner");
        AdsDI.SetRemovedAdsForeverStatus(false);
    }

    private static IEnumerator Ready(HouseFaults troubles)
    {
        HouseNetwork.Faults = troubles;
        while (!AdsManager.IsInitialized || !AdsManager.Rewarded.IsAnyReady()) yield return null;
    }

    /// <summary>Gives the ad networks a test configuration while the page is open.</summary>
    private sealed class AdsVisit : Component
    {
        protected override void OnWake()
        {
            Advertising.GetOrCreate().Initialize();
            FakeAdsService.IsInEditor = true;
            Fake.ActiveMode = FakeAdsActiveMode.Off;
        }

        protected override void OnDestroyed()
        {
            HouseNetwork.Faults = HouseFaults.None;
            FakeAdsService.IsInEditor = false;
            AdsManager.Banner.HideAll();
        }
    }
}
