using Game.Tests.Data;
using HouseAds;
using Nimbrel.AdsSystem;
using Nimbrel.FirebaseServices;
using Nimbrel.PopupNotify;
using Nimbrel.SaveGameSystem;
using Nimbrel.TutorialSystem;
using Vantoria.Tutorial;

namespace Game.Tests.Services;

/// <summary>Starts the whole game, from the first frame to the first scene that the player controls.</summary>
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

    /// <summary>Starts the game, waits until the expected scene is visible, and returns the seconds until it was loaded.</summary>
    private double Boot(string expectedScene)
    {
        var startTime = Time.ExactUnscaledNow;
        if (Scenes.Find<SoundManager>() is null) PersistentObjects.Install();
        Scenes.Load(Vantoria.Content.Boot.SceneName);
        Assert.True(host.RunUntil(() => Scenes.Current.Name == expectedScene) || host.RunUntilDone(() => Scenes.Current.Name == expectedScene),
            $"{expectedScene} never came, only {Scenes.Current.Name}.\n{string.Join("\n", host.Errors)}");
        var seconds = Time.ExactUnscaledNow - startTime;
        Assert.True(host.RunUntil(() => SceneTransitioner.Default.viewAnimAttached.IsClosed), "The loading view never closed.");
        return seconds;
    }

    [Fact]
    public void The_first_launch_starts_a_battle_and_later_launches_open_the_menu()
    {
        Assert.InRange(Boot(TutorialModeManager.SceneName), 0.5, 2.5);
        Assert.Equal((10000f, 3, 1), (MoneyDI.Coin, ShipDI.GetListShipUnlocked().Count, OpenGameDI.NumberOfTimeOpenGame));
        Assert.Empty(Scenes.FindAll<HouseAdView>());
        // No matter how the player leaves the tutorial, it counts as completed.
        TutorialModeManager.BackToMainMenu();
        Assert.True(host.RunUntil(() => Scenes.Current.Name == MainMenuManager.SceneName));
        host.Run(1);

        // On later launches, an ad appears before the menu.
        Scenes.Load(Vantoria.Content.Boot.SceneName);
        Assert.True(host.RunUntil(() => Scenes.Find<HouseAdView>() is { buttonClose.Object.ActiveInHierarchy: true }), "There is no ad.");
        Scenes.Find<HouseAdView>()!.Close();
        Assert.True(host.RunUntil(() => Scenes.Current.Name == MainMenuManager.SceneName), "The menu never came.");
        Assert.Empty(host.Errors);
    }

    /// <summary>The first scene must not open the current save, because a legacy save may have to be migrated first.</summary>
    [Fact]
    public void Loading_the_first_scene_does_not_open_a_save()
    {
        Scenes.Load("empty", new SceneTemplate(() => []));
        host.Run(1);
        Assert.False(SaveGame.IsDefaultLoggedIn);
    }

    [Fact]
    public void The_game_starts_without_an_ad_that_is_not_ready_after_5_seconds()
    {
        TutorialDI.SetAllCompleted();
        HouseNetwork.Faults = HouseFaults.Slow;
        Assert.InRange(Boot(MainMenuManager.SceneName), 5.0, 7.0);
        Assert.Empty(Scenes.FindAll<HouseAdView>());
    }

    [Fact]
    public void Ads_are_initialised_only_after_the_player_has_answered_the_consent_form()
    {
        var consent = new ScriptedConsent();
        AdmobGDPR.Service = consent;
        var network = new ScriptedNetwork();
        FacebookManager.Network = network;
        PersistentObjects.Install();
        Scenes.Load(Vantoria.Content.Boot.SceneName);
        host.Run(20);
        Assert.Equal((true, false, null), (consent.IsShown, AdsManager.IsInitialized, FacebookManager.Instance));
        consent.Dismissed!(null);
        Assert.True(host.RunUntil(() => Scenes.Current.Name == TutorialModeManager.SceneName));
        network.CompleteInitialization();
        Assert.Equal([true], network.Tracking);
    }

    [Fact]
    public void The_game_starts_even_if_online_services_never_respond()
    {
        AdmobGDPR.Service = new ScriptedConsent { Responds = false };
        FirebaseManager.Cloud = new SilentCloud();
        Boot(TutorialModeManager.SceneName);
    }

    [Fact]
    public void The_first_scene_waits_for_the_answer_to_the_built_in_consent_form()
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
            Assert.Equal(ConsentStatus.Obtained, AdmobGDPR.Service.Status);
        }
        finally
        {
            Resources.Load<PrivacySetting>("Settings/Privacy")!.requiresConsent = false;
        }
    }

    [Theory]
    [InlineData("Privacy", """{"requiresConsent": "no"}""", "$.requiresConsent")]
    [InlineData("Store", """{"store": "tset"}""", "\"tset\"")]
    [InlineData("Cheat", """{"passPhrase": 5}""", "$.passPhrase")]
    [InlineData("Save", """{"vector": 5}""", "$.vector")]
    public void Wrong_settings_are_reported_before_the_window_opens(string file, string content, string expected)
    {
        using var files = TestFiles.AddToGameFiles(("Settings/" + file, content));
        Assert.Contains(expected, Assert.Throws<InvalidDataException>(BootGame.CheckSettings).Message);
    }

    private sealed class ScriptedConsent : IConsentService, IConsentForm
    {
        public bool Responds { get; init; } = true;
        public bool IsShown { get; private set; }
        public Action<FormError?>? Dismissed { get; private set; }
        public ConsentStatus Status => ConsentStatus.Required;
        public bool IsFormAvailable => true;

        public void Update(Action<FormError?> updated)
        {
            if (Responds) updated(null);
        }

        public void LoadForm(Action<IConsentForm?, FormError?> loaded) => loaded(this, null);

        public void Reset() { }

        public void Show(Action<FormError?> dismissed) => (IsShown, Dismissed) = (true, dismissed);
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
