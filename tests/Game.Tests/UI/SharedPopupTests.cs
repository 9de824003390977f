using Nimbrel.LocalizationSystem;
using Nimbrel.PopupNotify;

namespace Game.Tests.UI;

/// <summary>Tests the popups, the coin and gem displays and the flying rewards, which all screens share.</summary>
public sealed class SharedPopupTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public SharedPopupTests() => LocalizationManager.SetLanguage("en");

    public void Dispose() => host.Dispose();

    [Fact]
    public void Received_rewards_can_be_doubled_by_watching_a_video()
    {
        RewardedVideo.Current = new Videos();
        var popup = PopupRewardsReceivedManager.Instance;
        popup.SetTitleKeyOnce("vip reward");
        popup.Show([new("gem", 5), new("boom", 2)], canWatchAdsToX: true);
        host.Run(0.5);
        Assert.Equal("Your VIP gift for today", popup.textTitle.Text);
        host.Tap(popup.buttonWatchAdsToX2.Object.Rect!.ScreenPosition);
        var cells = popup.Object.GetAllInChildren<RewardItemUI>();
        // The amounts count up, so the first frame must not show the final ones.
        Assert.Equal(["5", "2"], cells.Select(x => x.textAmount.Text));
        host.Run(1);
        Assert.Equal([10f, 4f], cells.Select(x => x.amount));
        Assert.Equal((5f, 2f, false), (MoneyDI.Gem, GameItemDI.GetAmount("boom"), popup.buttonWatchAdsToX2.Object.Active));

        popup.viewAnim.Close();
        popup.Show("gem", 1, canWatchAdsToX2: false);
        host.Run(1);
        Assert.Equal("Rewards", popup.textTitle.Text);
        Assert.Equal(1f, Assert.Single(popup.Object.GetAllInChildren<RewardItemUI>()).amount);
    }

    [Fact]
    public void The_balance_excludes_a_doubled_reward_until_it_has_flown_there()
    {
        RewardedVideo.Current = new Videos();
        var (bar, popup) = (MainTopBarManager.Open()!, PopupRewardsReceivedManager.Instance);
        MoneyDI.PlusCoin(100);
        popup.Show("coin", 100, canWatchAdsToX2: true);
        host.Run(0.5);
        popup.buttonWatchAdsToX2.Click();
        host.Run(1);
        Assert.Equal((200f, "0"), (MoneyDI.Coin, bar.m_textCoinAmount.Text));
        popup.viewAnim.Close();
        host.Run(0.2);
        Assert.Equal("0", bar.m_textCoinAmount.Text);
        host.Run(3);
        Assert.Equal("200", bar.m_textCoinAmount.Text);
    }

    [Fact]
    public void A_second_list_of_rewards_replaces_the_first_and_is_the_one_that_a_video_doubles()
    {
        var video = new WaitToken<bool>();
        RewardedVideo.Current = new SlowVideo(video);
        var popup = PopupRewardsReceivedManager.Instance;
        popup.Show("coin", 12_345_678, canWatchAdsToX2: true);
        popup.Show([.. Enumerable.Range(1, 20).Select(i => new GameItem("gem", i))], canWatchAdsToX: true);
        host.Run(0.5);
        Assert.Equal(20, Cells().Count);
        popup.buttonWatchAdsToX2.Click();
        popup.Show("coin", 12_345_678, canWatchAdsToX2: true);
        host.Run(0.5);
        Assert.Equal("12345678", Cells().Single().textAmount.Text);
        video.SetResult(true);
        host.Run(1);
        Assert.Equal((12_345_678f, 0f, "24691356", false),
            (MoneyDI.Coin, MoneyDI.Gem, Cells().Single().textAmount.Text, popup.buttonWatchAdsToX2.Object.Active));

        popup.Show("gem", 1, canWatchAdsToX2: false);
        Scenes.Load("next", new SceneTemplate(() => []));
        host.Run(1);
        Assert.True(popup.IsClosed);

        List<RewardItemUI> Cells() => popup.Object.GetAllInChildren<RewardItemUI>();
    }

    [Fact]
    public void A_list_of_rewards_that_replaces_another_fits_the_screen_and_flies_to_the_balance()
    {
        var (bar, popup) = (MainTopBarManager.Open()!, PopupRewardsReceivedManager.Instance);
        popup.Show("gem", 1, canWatchAdsToX2: false);
        host.Run(0.5);
        MoneyDI.PlusCoin(100);
        popup.Show([new("coin", 100), .. Enumerable.Range(1, 19).Select(i => new GameItem("boom", i))], canWatchAdsToX: false);
        host.Run(4);
        Assert.Equal("0", bar.m_textCoinAmount.Text);
        Assert.All(popup.Shown, x => Assert.InRange(x.Cell.Object.Rect!.ScreenPosition.X, 0f, FrameRenderer.ReferenceSize.X));
        Assert.All(popup.Shown, x => Assert.InRange(x.Cell.Object.Rect!.ScreenPosition.Y, 0f, FrameRenderer.ReferenceSize.Y));
        popup.viewAnim.Close();
        host.Run(3);
        Assert.Equal("100", bar.m_textCoinAmount.Text);
    }

    [Fact]
    public void PopupAskGetMore_does_not_open_again_while_it_is_open()
    {
        var isAccepted = false;
        var popup = PopupAskGetMore.Show("More gems?", () => isAccepted = true)!;
        host.Run(0.5);
        PopupAskGetMore.Show("More coins?", () => { });
        Assert.Equal("More gems?", popup.textContent.textComponent.Text);
        Assert.Null(PopupAskGetMore.ShowForMoney(MoneyType.Null));
        Assert.Equal(["Đang show cái khác", "Chưa code cho loại moneyType này: Null"], host.Errors);
        popup.buttonGetMore.Click();
        host.Run(0.5);
        Assert.Equal((true, true), (popup.viewAnim.IsClosed, isAccepted));
    }

    [Fact]
    public void The_feedback_button_opens_a_mail_with_address_and_subject()
    {
        var mailbox = new Mailbox();
        Desktop.Current = mailbox;
        ViewResources.Instance.GetViewForce("settings")!.Object.Require<PopupSettingManager>().buttonContactUs.Click();
        Assert.Equal("mailto:feedback@vantoria.example?subject=Feedback%20to%20Vantoria", mailbox.Link);
    }

    [Fact]
    public void The_consent_question_opens_in_front_of_the_loading_popup()
    {
        var privacy = Resources.Load<PrivacySetting>("Settings/Privacy")!;
        privacy.requiresConsent = true;
        try
        {
            ViewResources.Instance.OpenViewForce("settings");
            host.Run(0.5);
            Scenes.Find<PopupSettingManager>()!.buttonRevokeConsent.Click();
            host.Run(0.5);
            var loading = Scenes.Find<PopupLoading>()!.viewAnim;
            Assert.Equal((true, PopupYesNo.Default), (loading.IsOpened, Ui.TopmostAt(Ui.ScreenCenter)?.GetInParents<PopupYesNo>()));
            PopupYesNo.Default.ButtonNo_OnClick();
            host.Run(0.5);
            Assert.True(loading.IsClosed);
        }
        finally
        {
            privacy.requiresConsent = false;
        }
    }

    [Fact]
    public void Touches_are_blocked_until_every_caller_has_unblocked_them()
    {
        PopupOverlayAll.Show();
        PopupOverlayAll.Show();
        host.Run(0.2);
        PopupOverlayAll.Hide();
        host.Run(0.2);
        Assert.NotNull(Ui.TopmostAt(Ui.ScreenCenter));
        PopupOverlayAll.Hide();
        PopupOverlayAll.Hide();
        host.Run(0.2);
        Assert.Null(Ui.TopmostAt(Ui.ScreenCenter));
        PopupOverlayAll.Show();
        host.Run(0.2);
        PopupOverlayAll.Hide();
        host.Run(0.2);
        Assert.Null(Ui.TopmostAt(Ui.ScreenCenter));
    }

    [Fact]
    public void The_displayed_balance_rises_when_the_flying_coins_arrive()
    {
        MoneyDI.PlusCoin(1234.5f);
        var bar = MainTopBarManager.Open()!;
        host.Run(0.5);
        Assert.Equal(("1,234.5", "0"), (bar.m_textCoinAmount.Text, bar.m_textGemAmount.Text));

        MoneyDI.PlusCoin(105);
        MoneyDI.PlusGem(3);
        bar.PlusCoinEffect(105, Vector2.Zero);
        host.Frame();
        Assert.Equal(("1,234.5", "3"), (bar.m_textCoinAmount.Text, bar.m_textGemAmount.Text));
        Assert.True(host.RunUntil(() => bar.m_textCoinAmount.Text == "1,244.5", 2), bar.m_textCoinAmount.Text);
        Assert.True(host.RunUntil(() => bar.m_textCoinAmount.Text == "1,339.5", 2), bar.m_textCoinAmount.Text);
        host.Run(0.1);
        Assert.Empty(bar.m_flyEffect.m_defaultConfig.objectContainer.Object.Children);

        // A hidden amount must stay out of the displayed balance, even if the player receives other money.
        MoneyDI.PlusGem(500);
        var hidden = MainTopBarManager.HideAmount("gem", 500);
        MoneyDI.PlusGem(10);
        bar.PlusGemEffect(10, Vector2.Zero);
        MoneyDI.MinusCoin(339.5f);
        host.Run(3);
        Assert.Equal(("1,000", "13"), (bar.m_textCoinAmount.Text, bar.m_textGemAmount.Text));
        hidden.Dispose();
        host.Frame();
        Assert.Equal("513", bar.m_textGemAmount.Text);
        Assert.Empty(host.Errors);
    }

    [Theory]
    [InlineData(30, 5, 9, "30:05:09")]
    [InlineData(0, 0, -1, "00:00:00")]
    public void Countdowns_can_exceed_24_hours_and_are_never_negative(int hours, int minutes, int seconds, string shown) =>
        Assert.Equal(shown, ExpirationTimeDisplayer.ToClock(new TimeSpan(hours, minutes, seconds)));

    private sealed class Mailbox : IDesktop
    {
        public string? Link { get; private set; }

        public void OpenLink(string link) => Link = link;

        public void Notify(string title, string text) { }
    }
}
