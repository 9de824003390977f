using Nimbrel.LocalizationSystem;

namespace Game.Tests.Everyday;

public sealed class PassTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public PassTests()
    {
        LocalizationManager.SetLanguage("en");
        CampaignPassChapterTable.InitTable([.. Enumerable.Range(1, 2)
            .Select(i => new CampaignPassChapterRow { Chapter = i, PremiumIapId = "campaign_pass_" + i, BonusGemAmount = 200 })]);
        CampaignPassLevelTable.InitTable([Level(1, 1, 2), Level(1, 2, 4), Level(1, 3, 6), Level(2, 1, 7)]);
        for (var level = 1; level <= 5; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
    }

    public void Dispose() => host.Dispose();

    private static CampaignPassLevelRow Level(int chapter, int level, int stars) =>
        new() { Chapter = chapter, Level = level, Required = stars, NormalRewardGemAmount = 2, PremiumRewardGemAmount = 20 };

    private PopupCampaignPassManager Open()
    {
        var popup = ViewResources.Instance.Require<PopupCampaignPassManager>(PopupCampaignPassManager.ViewName);
        popup.viewAnim.Open();
        host.Run(0.5);
        return popup;
    }

    private static string Shown(PopupCampaignPassManager popup) =>
        string.Join(", ",
            popup.listPassLevelUi.Where(row => row.Object.Active).Select(row => $"{row.normalReceiveStatus} {row.premiumReceiveStatus}"));

    [Fact]
    public void Claiming_all_free_rewards_of_the_campaign_pass_unlocks_its_next_chapter()
    {
        var popup = Open();
        Assert.Equal("CanReceive CannotReceive, CanReceive CannotReceive, CannotReceive CannotReceive", Shown(popup));
        foreach (var row in popup.listPassLevelUi)
        {
            row.ButtonNormal.Click();
            row.ButtonNormal.Click();
            row.ButtonPremium.Click();
        }
        Assert.Equal((2f, false, false), (MoneyDI.Gem, popup.buttonNextChapter.Object.Active, PassReward.IsAnyClaimable()));

        for (var level = 6; level <= 7; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
        popup.SelectChapter(1);
        popup.listPassLevelUi[2].ButtonNormal.Click();
        Assert.Equal((2, true, true), (CampaignPassDI.MaxChapterCanView, popup.buttonNextChapter.Object.Active, PassReward.IsAnyClaimable()));
        host.Run(1);
        Assert.True(popup.buttonNextChapter.Object.Find("sign/dot")!.ActiveInHierarchy);
        popup.buttonNextChapter.Click();
        Assert.Equal("CanReceive CannotReceive", Shown(popup));
        popup.listPassLevelUi[0].ButtonNormal.Click();
        // The popup now shows the last chapter, so the button for the next one is hidden.
        Assert.Equal((4f, false, true), (MoneyDI.Gem, popup.buttonNextChapter.Object.Active, popup.buttonPrevChapter.Object.Active));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void The_campaign_pass_opens_on_its_first_chapter_and_marks_the_arrow_to_chapters_with_rewards()
    {
        CampaignPassChapterTable.InitTable([.. Enumerable.Range(1, 3)
            .Select(i => new CampaignPassChapterRow { Chapter = i, PremiumIapId = "campaign_pass_" + i })]);
        CampaignPassLevelTable.InitTable([Level(1, 1, 2), Level(2, 1, 4), Level(3, 1, 99)]);
        for (var chapter = 1; chapter <= 2; chapter++) PassReward.Collect(chapter, 1, isPremium: false);
        CampaignPassDI.UnlockPremium(2);
        var popup = Open();
        Assert.Equal((1, "next"), (popup.currentChapter, GetMarkedArrows()));
        popup.SelectChapter(3);
        Assert.Equal("previous", GetMarkedArrows());

        PassReward.Collect(2, 1, isPremium: true);
        popup.viewAnim.Close();
        host.Run(0.5);
        Assert.Equal((1, ""), (Open().currentChapter, GetMarkedArrows()));

        string GetMarkedArrows() => string.Join(", ", new[] { ("previous", popup.buttonPrevChapter), ("next", popup.buttonNextChapter) }
            .Where(arrow => arrow.Item2.Object.Find("sign/dot")!.ActiveInHierarchy).Select(arrow => arrow.Item1));
    }

    [Fact]
    public void Buying_the_premium_pass_unlocks_the_premium_rewards_already_reached()
    {
        var popup = Open();
        popup.buttonBuyPremium.Click();
        host.Run(0.5);
        var offer = Scenes.Find<PopupBuyPassPremium>()!;
        Assert.Equal(("x30", "1.99$"), (offer.textTotalPremiumRewardAmount.Text, offer.textButtonBuy.Text));
        // Close the offer, as the menu does when it opens another tab.
        offer.viewAnim.Close();
        host.Run(0.5);
        popup.buttonBuyPremium.Click();
        host.Run(0.5);
        Assert.True(offer.viewAnim.IsOpen);
        offer.buttonBuy.Click();
        host.Run(0.5);
        ViewResources.Instance.Require<PopupTestStore>(PopupTestStore.ViewName).buttonBuy.Click();
        host.Run(0.5);
        Assert.Equal((100f, false, true), (MoneyDI.Gem, offer.viewAnim.IsOpen, popup.buttonPremiumUnlocked.Active));
        Assert.Equal("CanReceive CanReceive, CanReceive CanReceive, CannotReceive CannotReceive", Shown(popup));
        popup.listPassLevelUi[0].ButtonPremium.Click();
        Assert.Equal((110f, 1), (MoneyDI.Gem, CampaignPassDI.MaxChapterCanView));
        Assert.Equal(PurchaseStatus.Failed, Store.Buy("campaign_pass_1").Result.status);
        Assert.Empty(host.Errors);
    }
}
