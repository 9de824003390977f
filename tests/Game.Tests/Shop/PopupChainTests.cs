using Nimbrel.LocalizationSystem;
using Nimbrel.TutorialSystem;

namespace Game.Tests.Shop;

/// <summary>Whatever shows itself between one battle and the next, the player is through it with the back key alone.</summary>
public sealed class PopupChainTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public PopupChainTests()
    {
        LocalizationManager.SetLanguage("en");
        TutorialDI.SetAllCompleted();
    }

    public void Dispose() => host.Dispose();

    private static void Win(int levels)
    {
        for (var level = 1; level <= levels; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
    }

    /// <summary>Presses the back key once for each popup, until none comes any more.</summary>
    private List<string> Dismiss()
    {
        var seen = new List<string>();
        while (host.RunUntil(() => !ViewQueue.IsQueueEmpty("default"), 2))
        {
            // A popup may want to be looked at for a moment.
            host.Run(2.1);
            var popup = Ui.TopmostAt(Ui.ScreenCenter)!.GetInParents<ViewAnim>()!;
            seen.Add(popup.Object.Components.Select(x => x.GetType().Name).First(x => x.StartsWith("Popup", StringComparison.Ordinal)));
            host.Press(Input.BackKey);
            host.Run(0.6);
            Assert.False(popup.IsAlive() && popup.IsOpen, $"{seen[^1]} does not close.");
        }
        return seen;
    }

    [Theory]
    [InlineData(0, "PopupDailyRewardManager")]
    [InlineData(12, "PopupDailyRewardManager PopupNewbieGift")]
    public void In_the_menu(int levelsWon, string popups)
    {
        Win(levelsWon);
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
        host.Run(1);
        Assert.Equal(popups, string.Join(" ", Dismiss()));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Whoever_asks_for_the_shop_instead_finds_no_offer_over_it()
    {
        Win(12);
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
        Assert.True(host.RunUntil(() => Scenes.Find<PopupDailyRewardManager>() is { viewAnim.IsOpened: true }));
        MainTopBarManager.Instance!.buttonGem.Click();
        host.Run(1);
        Assert.Empty(Dismiss());
        Assert.Equal("shop", MainMenuManager.Instance!.viewTab.GetCurrentTabId());
    }

    [Fact]
    public void Home_promises_no_piggy_bank_whose_time_is_over()
    {
        Win(12);
        MainMenuManager.showers.Clear();
        (PiggyBankDI.ProgressPercent, PiggyBankDI.TimeFullProgress) = (100f, Clock.Now.AddDays(-2));
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
        Assert.Equal("250/250", Caption());
        host.Calendar.Advance(TimeSpan.FromDays(1));
        Assert.Equal("250/550", Caption());

        string Caption()
        {
            host.Run(3);
            return Scenes.FindAll<Button>().Find(button => button.Object.Name == "piggy bank")!.Object.Label().Text;
        }
    }

    [Theory]
    [InlineData(0, false, "PopupRewardsReceivedManager")]
    [InlineData(5, true, "PopupAdvertiseNewShipCanUnlock PopupRewardsReceivedManager PopupPiggyBankPlusProgress")]
    [InlineData(12, false, "PopupRewardsReceivedManager PopupPiggyBankPlusProgress PopupShopPackIap")]
    public void After_a_win(int levelsWon, bool opensShip, string popups)
    {
        Win(levelsWon);
        GlobalVariable.campaignLevelSelected = levelsWon + 1;
        GlobalVariable.Battle.SetListItemEquipped(["ship_1"]);
        Scenes.Load(Campaign.SceneName);
        host.Run(6);
        Scenes.Find<CampaignModeManager>()!.WinLevel();
        var win = Scenes.Find<PopupWinManager>(includeInactive: true)!;
        Assert.True(host.RunUntil(() => win.IsOpened));
        // There before it is shown, and only once.
        var filled = PiggyBankDI.ProgressPercent;
        Assert.Equal(levelsWon > 0 ? 12.5f : 0f, filled);
        if (opensShip) NimbrelRx.RunRoutine(BattleExits.offerShip!("ship_4"));
        Assert.Equal(popups, string.Join(" ", Dismiss()));
        Assert.Equal(filled, PiggyBankDI.ProgressPercent);
        Assert.Equal(win.buttonNext.Object, Ui.TopmostAt(win.buttonNext.Object.Rect!.OnScreen));
        Assert.Empty(host.Errors);
    }
}
