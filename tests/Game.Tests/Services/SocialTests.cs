namespace Game.Tests.Services;

/// <summary>A social network that is ready when the test says so.</summary>
internal sealed class ScriptedNetwork : ISocialNetwork
{
    private Action ready = null!;

    public List<bool> Tracking { get; } = [];
    public Action<bool> Hides { get; private set; } = null!;
    public bool IsInitialized { get; private set; }
    public SocialAccess? CurrentAccess { get; private set; }

    public void BeReady()
    {
        IsInitialized = true;
        ready();
    }

    public void Initialize(Action initialized, Action<bool> hidesGame) => (ready, Hides) = (initialized, hidesGame);

    public void ActivateApp() { }

    public void SetAdvertiserTracking(bool isEnabled) => Tracking.Add(isEnabled);

    public void LogIn(IReadOnlyList<string>? permissions, Action<SocialLoginResult> answered)
    {
        CurrentAccess = new SocialAccess("7", "secret");
        answered(new(Error: null));
    }

    public void LoadPicture(string path, Action<Texture?, string?> loaded) => loaded(null, "no picture at " + path);
}

/// <summary>The social network, as the game knows it.</summary>
public sealed class SocialTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly ScriptedNetwork network = new();

    public SocialTests() => FacebookManager.Network = network;

    public void Dispose() => host.Dispose();

    private FacebookManager Begin()
    {
        var manager = new FacebookManager();
        host.Add(new SceneObject("social") { manager });
        host.Frame();
        return manager;
    }

    [Fact]
    public void What_was_asked_last_before_it_is_ready_counts_once()
    {
        FacebookManager.SetNecessariesForAdsTracking(true);
        FacebookManager.SetNecessariesForAdsTracking(false);
        var manager = Begin();
        Assert.Equal("Not Initialize", manager.Login().Result.Error);
        network.BeReady();
        Assert.Equal([false], network.Tracking);
        Assert.True(manager.Login().Result.Success);
        Assert.Equal("7", manager.UserID);
        Assert.True(manager.GetAvatarSprite().IsFaulted);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_game_that_is_covered_stands_still_and_a_pause_of_the_players_own_stays(bool isPaused)
    {
        Begin();
        network.BeReady();
        if (isPaused) TimeScaleController.Instance.PauseTime();
        network.Hides(false);
        network.Hides(false);
        Assert.Equal(0f, Time.Scale);
        network.Hides(true);
        Assert.Equal(isPaused ? 0f : 1f, Time.Scale);
    }
}
