using Nimbrel.LocalizationSystem;
using Nimbrel.TutorialSystem;

namespace Game.Tests.Shop;

/// <summary>Tests that the back key closes all popups that open between two battles.</summary>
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

    /// <summary>Closes popups with the back key until none is left. Returns their types.</summary>
    private List<string> CloseAll()
    {
        var seen = new List<string>();
        while (host.RunUntil(() => !ViewQueue.IsQueueEmpty("default"), 2))
        {
            // Some popups can only be closed after a moment.
            host.Run(2.1);
            var popup = Ui.TopmostAt(Ui.ScreenCenter)!.GetInParents<ViewAnim>()!;
            seen.Add(popup.Object.Components.Select(x => x.GetType().Name).First(x => x.StartsWith("Popup", StringComparison.Ordinal)));
            host.Press(Input.BackKey);
            Assert.True(host.RunUntil(() => !popup.IsAlive() || popup.IsClosed, 3), $"{seen[^1]} does not close.");
        }
        return seen;
    }

    [Theory]
    [InlineData(0, "PopupDailyRewardManager")]
    [InlineData(12, "PopupDailyRewardManager PopupNewbieGift PopupShopPackIapWithShip PopupShopPackIap PopupShopPackSubscription")]
    public void Automatic_popups_in_the_menu_can_be_closed_with_the_back_key(int levelsWon, string popups)
    {
        Win(levelsWon);
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
        host.Run(1);
        Assert.Equal(popups, string.Join(" ", CloseAll()));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Offers_that_open_in_front_of_the_shop_do_not_close_it()
    {
        Win(12);
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
        Assert.True(host.RunUntil(() => Scenes.Find<PopupDailyRewardManager>() is { viewAnim.IsOpened: true }));
        MainTopBarManager.Instance!.buttonGem.Click();
        host.Run(1);
        Assert.Equal("PopupNewbieGift", CloseAll()[0]);
        Assert.Equal("shop", MainMenuManager.Instance!.viewTab.GetCurrentTabId());
    }

    [Fact]
    public void An_expired_piggy_bank_can_be_bought_until_the_menu_is_loaded_again()
    {
        Win(12);
        MainMenuManager.showers.Clear();
        (PiggyBankDI.ProgressPercent, PiggyBankDI.TimeFullProgress) = (100f, Clock.Now.AddDays(-2));
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
        Assert.Equal("250/250", Caption());
        PopupPiggyBankMain.OpenStatic();
        host.Calendar.Advance(TimeSpan.FromDays(1));
        Assert.Equal(("250/250", 1, true), (Caption(), PiggyBankDI.CurrentLevel, PiggyBankDI.IsFullProgress));
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
        Assert.Equal("250/550", Caption());

        string Caption()
        {
            host.Run(3);
            return Scenes.FindAll<Button>().Find(button => button.Object.Name == "piggy bank")!.Object.Label().Text;
        }
    }

    [Theory]
    [InlineData(0, false, "PopupRewardsReceivedManager")]
    [InlineData(5, true, "PopupRewardsReceivedManager PopupAdvertiseNewShipCanUnlock PopupPiggyBankPlusProgress")]
    [InlineData(12, false, "PopupRewardsReceivedManager PopupPiggyBankPlusProgress PopupShopPackIap")]
    public void Automatic_popups_after_a_win_can_be_closed_with_the_back_key(int levelsWon, bool opensShip, string popups)
    {
        Win(levelsWon);
        GlobalVariable.campaignLevelSelected = levelsWon + 1;
        GlobalVariable.Battle.SetListItemEquipped(["ship_1"]);
        Scenes.Load(Campaign.SceneName);
        host.Run(6);
        Scenes.Find<CampaignModeManager>()!.WinLevel();
        var win = Scenes.Find<PopupWinManager>(includeInactive: true)!;
        Assert.True(host.RunUntil(() => win.IsOpened));
        // The progress earned by winning is already in the piggy bank. The popup must not add it again.
        var progress = PiggyBankDI.ProgressPercent;
        Assert.Equal(levelsWon > 0 ? 12.5f : 0f, progress);
        if (opensShip) NimbrelRx.RunRoutine(BattleExits.offerShip!("ship_4"));
        Assert.Equal(popups, string.Join(" ", CloseAll()));
        Assert.Equal(progress, PiggyBankDI.ProgressPercent);
        Assert.Equal(win.buttonNext.Object, Ui.TopmostAt(win.buttonNext.Object.Rect!.ScreenPosition));
        Assert.Empty(host.Errors);
    }
}
