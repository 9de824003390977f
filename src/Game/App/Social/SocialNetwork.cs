namespace Vantoria.Services;

/// <summary>Id of the logged-in player, and the access token that identifies them to other services.</summary>
public sealed record SocialAccess(string UserId, string TokenString);

/// <summary>The social network's response to a login. The error is null if the login succeeded.</summary>
public sealed record SocialLoginResult(string? Error);

/// <summary>A social network. Its callbacks may be called long after the request, and on any thread.</summary>
public interface ISocialNetwork
{
    bool IsInitialized { get; }
    SocialAccess? CurrentAccess { get; }

    /// <param name="visibilityChanged">Called with false when a window of the network covers the game, and with true when that window closes.</param>
    void Initialize(Action initialized, Action<bool> visibilityChanged);

    void ActivateApp();

    /// <summary>Sets whether the social network may collect the advertising id and track the player for ads.</summary>
    void SetAdvertiserTracking(bool isEnabled);

    /// <param name="permissions">Null for the default permissions.</param>
    void LogIn(IReadOnlyList<string>? permissions, Action<SocialLoginResult> completed);

    /// <summary>Downloads a picture from a path on the social network.</summary>
    /// <param name="loaded">Called with the picture, or with null and an error message.</param>
    void LoadPicture(string path, Action<Texture?, string?> loaded);
}

/// <summary>Stand-in for a social network. Its only member is the local player, and nothing leaves the device.</summary>
public sealed class LocalProfile : ISocialNetwork
{
    private static readonly SocialLoginResult Success = new(null);

    public bool IsInitialized { get; private set; }
    public SocialAccess? CurrentAccess { get; private set; }

    public void Initialize(Action initialized, Action<bool> visibilityChanged)
    {
        IsInitialized = true;
        initialized();
    }

    public void ActivateApp() { }

    public void SetAdvertiserTracking(bool isEnabled) { }

    public void LogIn(IReadOnlyList<string>? permissions, Action<SocialLoginResult> completed)
    {
        CurrentAccess = new SocialAccess("local-" + Preferences.DeviceId, "local profile, good nowhere");
        completed(Success);
    }

    public void LoadPicture(string path, Action<Texture?, string?> loaded)
    {
        var pixels = new byte[4 * 100 * 100];
        pixels.AsSpan().Fill(200);
        loaded(new Texture(100, 100, pixels), null);
    }
}
