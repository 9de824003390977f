namespace Vantoria.Services;

/// <summary>Who is logged in, and the text that proves it to others.</summary>
public sealed record SocialAccess(string UserId, string TokenString);

/// <summary>What the network says to a login; no error when the player is in.</summary>
public sealed record SocialLoginResult(string? Error);

/// <summary>The social network, as the game asks it. It may answer late and on any thread.</summary>
public interface ISocialNetwork
{
    bool IsInitialized { get; }
    SocialAccess? CurrentAccess { get; }

    /// <param name="hidesGame">Told false when the network covers the game, and true when the game is seen again.</param>
    void Initialize(Action initialized, Action<bool> hidesGame);

    void ActivateApp();

    /// <summary>Whether it may collect the advertiser's id, and follow the player for ads.</summary>
    void SetAdvertiserTracking(bool isEnabled);

    /// <param name="permissions">None for the usual ones.</param>
    void LogIn(IReadOnlyList<string>? permissions, Action<SocialLoginResult> answered);

    /// <summary>Downloads a picture from a path of the network.</summary>
    void LoadPicture(string path, Action<Texture?, string?> loaded);
}

/// <summary>
/// Stands where the network would be: its only member is the player of this machine, whose name says so. Nothing leaves the machine.
/// </summary>
public sealed class LocalProfile : ISocialNetwork
{
    private static readonly SocialLoginResult Success = new(null);

    public bool IsInitialized { get; private set; }
    public SocialAccess? CurrentAccess { get; private set; }

    public void Initialize(Action initialized, Action<bool> hidesGame)
    {
        IsInitialized = true;
        initialized();
    }

    public void ActivateApp() { }

    public void SetAdvertiserTracking(bool isEnabled) { }

    public void LogIn(IReadOnlyList<string>? permissions, Action<SocialLoginResult> answered)
    {
        CurrentAccess = new SocialAccess("local-" + Preferences.DeviceId, "local profile, good nowhere");
        answered(Success);
    }

    public void LoadPicture(string path, Action<Texture?, string?> loaded)
    {
        var plain = new byte[4 * 100 * 100];
        plain.AsSpan().Fill(200);
        loaded(new Texture(100, 100, plain), null);
    }
}
