using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Gallery pages with the screens that offer something new every day.</summary>
public static class EverydayPages
{
    [Scene("Gallery/home"), Tile("item/home", GalleryPart.Screens)]
    public static readonly SceneTemplate Home = Page("The first page of the menu. A red dot marks everything that is free.",
        () => MenuPart.Open("home"));

    [Scene("Gallery/login reward"), Tile("item/calendar", GalleryPart.Screens)]
    public static readonly SceneTemplate LoginReward = Page("Collect the reward of today, and come back tomorrow.",
        () => PopupDailyRewardManager.OpenStatic(), new GalleryStep("collect on two days", CollectOnTwoDays));

    [Scene("Gallery/daily goods"), Tile("item/gift", GalleryPart.Screens)]
    public static readonly SceneTemplate DailyGoods = Page("Goods in exchange for watching ads.", () => PopupDailyRewardAds.OpenStatic());

    [Scene("Gallery/lucky wheel"), Tile("item/wheel", GalleryPart.Screens)]
    public static readonly SceneTemplate Wheel = Page("Spin the wheel.", () => Open(LuckyWheelViewManager.ViewName),
        new GalleryStep("spin it", TurnWheel));

    [Scene("Gallery/wheel odds"), Tile("icon/question", GalleryPart.Screens)]
    public static readonly SceneTemplate WheelOdds = Page("What can be won on the wheel.", () => Open(LuckyWheelInfoViewManager.ViewName));

    [Scene("Gallery/chests"), Tile("item/chest_3", GalleryPart.Screens)]
    public static readonly SceneTemplate Chests = Page("Open a chest with a key, or buy one.",
        () => MenuPart.Open(GachaViewManager.ViewName), new GalleryStep("open one of each", OpenEachChest));

    [Scene("Gallery/chest opening"), Tile("item/chest_4", GalleryPart.Screens)]
    public static readonly SceneTemplate ChestOpening = Page("The contents of the largest chest.", () =>
    {
        GameItemDI.PlusItem("chest_4", 3f);
        PopupOpenGachaChestManager.OpenOwned("chest_4");
    });

    [Scene("Gallery/pass offer"), Tile("item/crown", GalleryPart.Screens)]
    public static readonly SceneTemplate PassOffer = Page("Everything in the premium pass of a chapter.",
        () => PopupBuyPassPremium.Show(CampaignPassChapterTable.Rows[0].PremiumIapId, CampaignPassLevelTable.GetTotalPremiumRewardOfChapter(1)));

    [Scene("Gallery/chest odds"), Tile("icon/info", GalleryPart.Screens)]
    public static readonly SceneTemplate ChestOdds = Page("The guaranteed contents of a chest.",
        () => PopupGachaChestInfoManager.ShowChestInfo("chest_2"));

    [Scene("Gallery/campaign pass"), Tile("item/pass", GalleryPart.Screens)]
    public static readonly SceneTemplate Pass = Page("Collect the rewards for your stars.", () => Open(PopupCampaignPassManager.ViewName),
        new GalleryStep("collect a chapter", CollectChapter));

    private static SceneTemplate Page(string about, Action open, params GalleryStep[] steps) => MenuPart.Page("space_blue", about, () =>
    {
        GrantProgress();
        MainTopBarManager.Open();
        open();
    }, steps);

    /// <summary>Gives the player enough progress to see everything on these pages.</summary>
    private static void GrantProgress()
    {
        MenuPart.WinLevels(24, Enum.GetValues<DifficultType>());
        VipDI.PlusPoint(Math.Max(0, VipTable.GetRowById(5)!.PointRequired - VipDI.GetCurrentPoint()));
        MoneyDI.PlusCoin(137_900f, "gallery", "show");
        MoneyDI.PlusGem(1250f, "gallery", "show");
        GameItemDI.PlusItem("chest_1", 2f);
    }

    private static void Open(string view) => ViewResources.Instance.OpenViewForce(view);

    private static IEnumerator CollectOnTwoDays()
    {
        var player = Scenes.Find<TrialPlayer>()!;
        for (var i = 0; i < 2; i++)
        {
            player.Restart(TimeSpan.FromDays(1));
            var day = DailyRewardDI.ReceivedToDay % DailyRewardTable.Rows.Count;
            var popup = PopupDailyRewardManager.OpenStatic();
            yield return new WaitRealSeconds(0.8f);
            popup.buttonCollect.Click();
            yield return new WaitRealSeconds(1f);
            Expect.Equal((day + 1, false), (DailyRewardDI.ReceivedToDay, DailyRewardDI.IsCanReceiveToday()), "the day that was claimed");
            PopupRewardsReceivedManager.Instance.ViewAnim.Close();
        }
    }

    private static IEnumerator TurnWheel()
    {
        var wheel = ViewResources.Instance.Require<LuckyWheelViewManager>(LuckyWheelViewManager.ViewName);
        var turns = LuckyWheelDI.NumberSpinnedFreeInDay;
        (LuckyWheelDI.IsHasSpinFree ? wheel.buttonSpinFree : wheel.buttonSpinByGem).Click();
        Expect.That(wheel.buttonSpinByGem.Object.Active || LuckyWheelDI.NumberSpinnedFreeInDay > turns, "the spin to be counted at once");
        while (!PopupRewardsReceivedManager.Instance.ViewAnim.IsOpened) yield return null;
        PopupRewardsReceivedManager.Instance.ViewAnim.Close();
    }

    private static IEnumerator OpenEachChest()
    {
        foreach (var chest in GachaTable.Rows)
        {
            GameItemDI.PlusItem(chest.Id, 1f);
            PopupOpenGachaChestManager.OpenOwned(chest.Id);
            var popup = Scenes.Find<PopupOpenGachaChestManager>()!;
            while (popup.IsOpeningChest) yield return null;
            yield return new WaitRealSeconds(1f);
            Expect.That(popup.listItemData.Count > 0, "something in the chest");
            popup.buttonBack.Click();
            yield return new WaitRealSeconds(0.4f);
        }
    }

    private static IEnumerator CollectChapter()
    {
        var pass = ViewResources.Instance.Require<PopupCampaignPassManager>(PopupCampaignPassManager.ViewName);
        foreach (var row in pass.listPassLevelUi)
        {
            row.ButtonNormal.Click();
            yield return new WaitRealSeconds(0.3f);
        }
        PopupRewardsReceivedManager.Instance.ViewAnim.Close();
        Expect.That(pass.buttonNextChapter.Object.Active, "the next chapter to open");
    }
}
