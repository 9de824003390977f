/*
 * Connects the game to a social network through the replaceable Network object. Initialize must
 * reach InitSuccess before Login will contact the network, and the avatar methods need a logged-in
 * player. Requests return a WaitToken that is completed from the network's callback, and each
 * callback passes through NimbrelRx.RunAction before it touches game state. Network and the
 * pending tracking permission are static, while InitStatus and the pause flag belong to the
 * instance.
 */
namespace Vantoria.Services;

public enum SocialInitStatus { WaitInit, Initializing, InitSuccess, InitFailed }

/// <summary>Result of a login. Contains the game's own error if the login failed before the social network was called.</summary>
public sealed class LoginResultData
{
    /// <summary>
    /// Null when the login was answered without calling the network, which includes the case of a
    /// player who was already logged in.
    /// </summary>
    public readonly SocialLoginResult? result;
    public readonly string customError = "";

    public LoginResultData(bool success, string customError) => (Success, this.customError) = (success, customError);
    public LoginResultData(bool success, SocialLoginResult result) => (Success, this.result) = (success, result);

    public bool Success { get; }
    /// <summary>
    /// Falls back to customError when there is no network result or its error is null, so a
    /// successful login gives an empty string here.
    /// </summary>
    public string Error => result?.Error ?? customError;
}

/// <summary>Entry point for Facebook: initialisation, login and the player's profile picture. Requests go to <see cref="Network"/>.</summary>
public sealed class FacebookManager : Singleton<FacebookManager>
{
    private const string PicturePath = "/{0}/picture?type=square&width=100&height=100";

    /// <summary>Tracking permission to apply once <see cref="Network"/> is initialised. Null if there is nothing to apply.</summary>
    private static bool? adsTrackingAfterInit;

    /// <summary>
    /// Remembers that OnHideGame itself paused the game, so that closing a dialog doesn't end a
    /// pause that something else started.
    /// </summary>
    private bool hasPaused;

    /// <summary>
    /// The reset replaces the network with a fresh LocalProfile, which is not initialised or logged
    /// in, and drops any permission still waiting.
    /// </summary>
    static FacebookManager() => Statics.OnReset(() => (Network, adsTrackingAfterInit) = (new LocalProfile(), null));

    public static ISocialNetwork Network { get; set; } = new LocalProfile();

    public static FacebookManager? Instance => InstanceOrNull;

    public bool autoInit { get; init; } = true;
    public SocialInitStatus InitStatus { get; private set; }

    /// <summary>
    /// False both when there is no access and when its user id is empty.
    /// </summary>
    public bool IsLoggedIn => Network.CurrentAccess is { UserId.Length: > 0 };

    /// <summary>
    /// Reading this while logged out logs an error and gives null, so test IsLoggedIn first where
    /// that state is expected. The token properties behave the same way.
    /// </summary>
    public string? UserID => Access("Cannot get UserId because not logged in facebook")?.UserId;

    public SocialAccess? AccessToken => Access("Cannot get access token because not logged in facebook");

    public string? AccessTokenString => AccessToken?.TokenString;

    /// <summary>Sets whether the social network may track the player for ads.</summary>
    public static void SetNecessariesForAdsTracking(bool enable)
    {
        // Too early to apply, so the value waits for OnInitCompleted. Only the latest one is kept:
        // true followed by false applies false.
        if (!Network.IsInitialized)
        {
            adsTrackingAfterInit = enable;
            return;
        }
        Log.Info("SetNecessariesForAdsTracking: " + enable);
        Network.SetAdvertiserTracking(enable);
    }

    public void Initialize()
    {
        if (InitStatus != SocialInitStatus.WaitInit)
        {
            Log.Info("Cannot init because current is not waitInit: " + InitStatus);
            return;
        }
        // Network is static, so it can be initialised before this instance is. The status then
        // goes straight to InitSuccess, without OnInitCompleted.
        if (Network.IsInitialized)
        {
            InitStatus = SocialInitStatus.InitSuccess;
            return;
        }
        // Must precede the call, because a network such as LocalProfile calls back before
        // Initialize returns, and a later assignment could overwrite InitSuccess.
        InitStatus = SocialInitStatus.Initializing;
        Network.Initialize(() => NimbrelRx.RunAction(OnInitCompleted), isGameShown => NimbrelRx.RunAction(() => OnHideGame(isGameShown)));
    }

    /// <param name="listPermission">Null for the default permissions.</param>
    public WaitToken<LoginResultData> Login(List<string>? listPermission = null)
    {
        if (InitStatus != SocialInitStatus.InitSuccess)
        {
            Log.Error("Can't login because it hasn't been initialized successfully: " + InitStatus);
            return WaitToken<LoginResultData>.CreateHasResulted(new(false, "Not Initialize"));
        }
        if (IsLoggedIn)
        {
            Log.Info("You are already logged in");
            return WaitToken<LoginResultData>.CreateHasResulted(new(true, ""));
        }
        var token = new WaitToken<LoginResultData>();
        // An empty permission list is passed on as null, which requests the default permissions.
        Network.LogIn(listPermission is { Count: > 0 } ? listPermission : null, result => NimbrelRx.RunAction(() =>
        {
            Log.Info("Facebook Login: " + IsLoggedIn);
            // Success comes from the access held at this moment, not from the result's error. A
            // result without an error but also without access gives Success false and an empty
            // Error, so callers should test Success.
            token.SetResult(new(IsLoggedIn, result));
        }));
        return token;
    }

    public WaitToken<Texture> GetAvatarTexture()
    {
        if (!IsLoggedIn) return WaitToken<Texture>.CreateFaulted("Fb not logged in");
        var token = new WaitToken<Texture>();
        // For user id 42 the path is /42/picture?type=square&width=100&height=100.
        var path = string.Format(PicturePath, UserID);
        Network.LoadPicture(path, (picture, error) => NimbrelRx.RunAction(() =>
        {
            if (picture is not null)
            {
                token.SetResult(picture);
                return;
            }
            Log.Error($"Get Avatar error : {path}\nError: {error}");
            token.SetFault(error ?? "");
        }));
        return token;
    }

    /// <summary>
    /// Wraps the token of GetAvatarTexture: a loaded texture becomes a sprite of the same pixel
    /// size, and a fault is passed on with its message.
    /// </summary>
    public WaitToken<Sprite> GetAvatarSprite()
    {
        var token = new WaitToken<Sprite>();
        GetAvatarTexture().OnFinish(loaded =>
        {
            if (loaded.HasResulted)
                token.SetResult(new Sprite
                {
                    Name = "avatar",
                    Texture = loaded.Result,
                    PixelSize = new Vector2(loaded.Result.Width, loaded.Result.Height),
                });
            else token.SetFault(loaded.ErrorMessage);
        });
        return token;
    }

    protected override void OnStart()
    {
        if (autoInit) Initialize();
    }

    private void OnInitCompleted()
    {
        InitStatus = SocialInitStatus.InitSuccess;
        if (adsTrackingAfterInit is { } isEnabled)
        {
            // Cleared before the call, because SetNecessariesForAdsTracking stores the value again
            // if the network doesn't yet report itself initialised, and clearing afterwards would
            // lose it.
            adsTrackingAfterInit = null;
            SetNecessariesForAdsTracking(isEnabled);
        }
        Network.ActivateApp();
        Log.Info("FacebookManager init completed");
    }

    /// <summary>Pauses the game while a Facebook dialog covers it.</summary>
    private void OnHideGame(bool isGameShown)
    {
        var time = TimeScaleController.Instance;
        if (!isGameShown && !time.timePausing)
        {
            time.PauseTime();
            hasPaused = true;
        }
        else if (isGameShown && hasPaused)
        {
            hasPaused = false;
            // The pause may have been cancelled elsewhere while the dialog was open, so it is
            // checked again before it is cancelled.
            if (time.timePausing) time.CancelPauseTime();
        }
    }

    private SocialAccess? Access(string message)
    {
        if (IsLoggedIn) return Network.CurrentAccess;
        Log.Error(message);
        return null;
    }
}
