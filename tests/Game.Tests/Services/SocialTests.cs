namespace Game.Tests.Services;

/// <summary>Fake social network whose initialisation is completed by the test.</summary>
internal sealed class ScriptedNetwork : ISocialNetwork
{
    private Action ready = null!;

    public List<bool> Tracking { get; } = [];
    public Action<bool> SetGameVisible { get; private set; } = null!;
    public bool IsInitialized { get; private set; }
    public SocialAccess? CurrentAccess { get; private set; }

    public void CompleteInitialization()
    {
        IsInitialized = true;
        ready();
    }

    public void Initialize(Action initialized, Action<bool> visibilityChanged) => (ready, SetGameVisible) = (initialized, visibilityChanged);

    public void ActivateApp() { }

    public void SetAdvertiserTracking(bool isEnabled) => Tracking.Add(isEnabled);

    public void LogIn(IReadOnlyList<string>? permissions, Action<SocialLoginResult> completed)
    {
        CurrentAccess = new SocialAccess("7", "secret");
        completed(new(Error: null));
    }

    public void LoadPicture(string path, Action<Texture?, string?> loaded) => loaded(null, "no picture at " + path);
}

/// <summary>Tests <see cref="FacebookManager"/> with a fake social network.</summary>
public sealed class SocialTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly ScriptedNetwork network = new();

    public SocialTests() => FacebookManager.Network = network;

    public void Dispose() => host.Dispose();

    private FacebookManager AddManager()
    {
        var manager = new FacebookManager();
        host.Add(new SceneObject("social") { manager });
        host.Frame();
        return manager;
    }

    [Fact]
    public void The_social_network_receives_only_the_latest_ad_tracking_choice_of_the_player()
    {
        FacebookManager.SetNecessariesForAdsTracking(true);
        FacebookManager.SetNecessariesForAdsTracking(false);
        var manager = AddManager();
        Assert.Equal("Not Initialize", manager.Login().Result.Error);
        network.CompleteInitialization();
        Assert.Equal([false], network.Tracking);
        Assert.True(manager.Login().Result.Success);
        Assert.Equal("7", manager.UserID);
        Assert.True(manager.GetAvatarSprite().IsFaulted);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_game_is_paused_while_a_social_network_dialog_covers_it(bool isPaused)
    {
        AddManager();
        network.CompleteInitialization();
        if (isPaused) TimeScaleController.Instance.PauseTime();
        network.SetGameVisible(false);
        network.SetGameVisible(false);
        Assert.Equal(0f, Time.Scale);
        network.SetGameVisible(true);
        Assert.Equal(isPaused ? 0f : 1f, Time.Scale);
    }
}
