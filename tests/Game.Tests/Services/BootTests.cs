using HouseAds;
using Nimbrel.AdsSystem;
using Nimbrel.FirebaseServices;
using Nimbrel.PopupNotify;
using Nimbrel.SaveGameSystem;
using Nimbrel.TutorialSystem;
using Vantoria.Tutorial;

namespace Game.Tests.Services;

/// <summary>The start of the game, from its first picture to the first screen that is the player's.</summary>
public sealed class BootTests : IDisposable
{
    private readonly Host host = new();

    public BootTests()
    {
        Start.Install();
        FrameRenderer.Backend = new CountingBackend();
        App.RefreshRate = 60;
    }

    public void Dispose() => host.Dispose();

    /// <summary>The seconds from the first picture until nothing lies over the wanted scene.</summary>
    private double Boot(string wanted)
    {
        var begin = Time.ExactUnscaledNow;
        if (Scenes.Find<SoundManager>() is null) PersistentObjects.Install();
        Scenes.Load(Vantoria.Content.Boot.SceneName);
        Assert.True(host.RunUntil(() => Scenes.Current.Name == wanted && SceneTransitioner.Default.viewAnimAttached.IsClosed)
            || host.RunUntilDone(() => Scenes.Current.Name == wanted),
            $"{wanted} never came, only {Scenes.Current.Name}.\n{string.Join("\n", host.Errors)}");
        return Time.ExactUnscaledNow - begin;
    }

    [Fact]
    public void A_new_player_fights_first_and_comes_to_the_menu_from_the_second_start_on()
    {
        Assert.InRange(Boot(TutorialModeManager.SceneName), 0.5, 2.5);
        Assert.Equal((10000f, 3, 1), (MoneyDI.Coin, ShipDI.GetListShipUnlocked().Count, OpenGameDI.NumberOfTimeOpenGame));
        Assert.Empty(Scenes.FindAll<HouseAdView>());
        // Any way out ends the lesson.
        TutorialModeManager.BackToMainMenu();
        Assert.True(host.RunUntil(() => Scenes.Current.Name == MainMenuManager.SceneName));
        host.Run(1);

        // Now there may be an ad before the game, which waits for nobody but the player.
        Scenes.Load(Vantoria.Content.Boot.SceneName);
        Assert.True(host.RunUntil(() => Scenes.Find<HouseAdView>() is { buttonClose.Object.ActiveInHierarchy: true }), "There is no ad.");
        Scenes.Find<HouseAdView>()!.Close();
        Assert.True(host.RunUntil(() => Scenes.Current.Name == MainMenuManager.SceneName), "The menu never came.");
        Assert.Empty(host.Errors);
    }

    /// <summary>An older save may have to be brought over first.</summary>
    [Fact]
    public void What_starts_with_the_first_scene_opens_no_save()
    {
        Scenes.Load("empty", new SceneTemplate(() => []));
        host.Run(1);
        Assert.False(SaveGame.IsDefaultLoggedIn);
    }

    [Fact]
    public void Whoever_has_won_a_level_needs_no_lessons()
    {
        CampaignLevelDI.SetLevelCompleted(1, DifficultType.Hard);
        Boot(MainMenuManager.SceneName);
        Assert.All(TutorialTable.Rows, row => Assert.True(TutorialDI.IsCompleted(row.Category, row.Id), row.Id));
    }

    [Fact]
    public void The_launch_ad_is_for_who_knows_the_game_and_one_that_is_not_ready_holds_nobody_up()
    {
        TutorialDI.SetAllCompleted();
        HouseNetwork.Troubles = HouseTroubles.Slow;
        Assert.InRange(Boot(MainMenuManager.SceneName), 0.5, 3.0);
        Assert.Empty(Scenes.FindAll<HouseAdView>());
    }

    [Fact]
    public void Nothing_asks_for_ads_before_the_player_was_asked_and_his_no_counts()
    {
        var (consent, tracking) = (new ScriptedConsent(), new WaitToken<AppTrackingTransparencyManager.Status>());
        AdmobGDPR.Service = consent;
        AppTrackingTransparencyManager.Question = new ScriptedQuestion(tracking);
        var network = new ScriptedNetwork();
        FacebookManager.Network = network;
        PersistentObjects.Install();
        Scenes.Load(Vantoria.Content.Boot.SceneName);
        host.Run(20);
        Assert.Equal((true, false, null), (consent.IsShown, AdsManager.IsInitialized, FacebookManager.Instance));
        consent.Dismissed!(null);
        host.Run(20);
        Assert.False(AdsManager.IsInitialized);
        tracking.SetResult(AppTrackingTransparencyManager.Status.Denied);
        Assert.True(host.RunUntil(() => Scenes.Current.Name == TutorialModeManager.SceneName));
        network.BeReady();
        Assert.Equal([false], network.Tracking);
    }

    [Fact]
    public void Services_that_never_answer_keep_nobody_from_playing()
    {
        AdmobGDPR.Service = new ScriptedConsent { Answers = false };
        FirebaseManager.Cloud = new SilentCloud();
        Boot(TutorialModeManager.SceneName);
    }

    [Fact]
    public void The_form_of_the_game_itself_is_asked_once()
    {
        Resources.Load<PrivacySetting>("Settings/Privacy")!.requiresConsent = true;
        try
        {
            PersistentObjects.Install();
            Scenes.Load(Vantoria.Content.Boot.SceneName);
            host.Run(2);
            Assert.True(PopupYesNo.Default.ViewAnimAttached.IsOpened);
            PopupYesNo.Default.ButtonNo_OnClick();
            Assert.True(host.RunUntil(() => Scenes.Current.Name == TutorialModeManager.SceneName));
            Assert.Equal((ConsentStatus.Obtained, true), (AdmobGDPR.Service.Status, AdmobGDPR.HasForm));
        }
        finally
        {
            Resources.Load<PrivacySetting>("Settings/Privacy")!.requiresConsent = false;
        }
    }

    private sealed class ScriptedConsent : IConsentService, IConsentForm
    {
        public bool Answers { get; init; } = true;
        public bool IsShown { get; private set; }
        public Action<FormError?>? Dismissed { get; private set; }
        public ConsentStatus Status => ConsentStatus.Required;
        public bool IsFormAvailable => true;

        public void Update(Action<FormError?> updated)
        {
            if (Answers) updated(null);
        }

        public void LoadForm(Action<IConsentForm?, FormError?> loaded) => loaded(this, null);

        public void Reset() { }

        public void Show(Action<FormError?> dismissed) => (IsShown, Dismissed) = (true, dismissed);
    }

    private sealed class ScriptedQuestion(WaitToken<AppTrackingTransparencyManager.Status> answer) : ITrackingQuestion
    {
        public WaitToken<AppTrackingTransparencyManager.Status> Ask() => answer;
    }

    private sealed class SilentCloud : ICloudService
    {
        public LastFetchStatus LastFetchStatus => LastFetchStatus.Pending;
        public string LastFetchFailureReason => "";
        public IReadOnlyDictionary<string, ConfigValue> ActiveConfig { get; } = new Dictionary<string, ConfigValue>();
        public Task<DependencyStatus> CheckAndFixDependenciesAsync() => new TaskCompletionSource<DependencyStatus>().Task;
        public Task FetchAsync(TimeSpan cacheExpiration) => new TaskCompletionSource().Task;
        public Task ActivateAsync() => Task.CompletedTask;
    }
}
