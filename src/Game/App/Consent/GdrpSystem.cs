using Nimbrel.SaveGameSystem;

namespace GrdpSystem;

public enum GdrpStatus { NotDetermined = 0, Denied = 1, Authorized = 2 }

/// <summary>Whether the player has agreed to the terms of the game.</summary>
public static class GdrpDI
{
    public static GdrpStatus GdrpStatus { get => (GdrpStatus)Node.IntValue; set => Node.IntValue = (int)value; }

    private static SGNode Node => SaveGame.Default["gdrp"]["gdrpStatus"];
}

/// <summary>Asks for the player's agreement once.</summary>
public static class GdrpManager
{
    public static WaitToken<bool> CheckAndAsk()
    {
        if (GdrpDI.GdrpStatus != GdrpStatus.NotDetermined) return WaitToken<bool>.CreateHasResulted(GdrpDI.GdrpStatus == GdrpStatus.Authorized);
        var answer = new WaitToken<bool>();
        PopupGDRPManager.OpenStatic().OnFinish(accepted =>
        {
            GdrpDI.GdrpStatus = accepted.Result ? GdrpStatus.Authorized : GdrpStatus.Denied;
            answer.SetResult(accepted.Result);
        });
        return answer;
    }
}

/// <summary>The terms of the game, which can only be accepted.</summary>
public sealed class PopupGDRPManager : Component
{
    private const string ViewName = "popup gdrp";

    private WaitToken<bool>? wtWaitAccept;

    public required ViewAnim viewAnim { get; init; }
    public required Button buttonTermOfService { get; init; }
    public required Button buttonPrivacyPolicy { get; init; }
    public required Button buttonAccept { get; init; }

    public static WaitToken<bool> OpenStatic() => ViewResources.Instance.Need<PopupGDRPManager>(ViewName).Open();

    public WaitToken<bool> Open()
    {
        if (wtWaitAccept is { IsFinished: false })
        {
            Log.Error("Popup GDRP đang show rồi");
            return wtWaitAccept;
        }
        wtWaitAccept = new WaitToken<bool>();
        viewAnim.Open();
        return wtWaitAccept;
    }

    protected override void OnWake()
    {
        buttonTermOfService.Clicked.Add(() => Desktop.Current.OpenLink(PrivacySetting.Current.termsOfServiceAddress));
        buttonPrivacyPolicy.Clicked.Add(() => Desktop.Current.OpenLink(PrivacySetting.Current.privacyPolicyAddress));
        buttonAccept.Clicked.Add(() =>
        {
            viewAnim.Close();
            if (wtWaitAccept is { IsFinished: false } waiting) waiting.SetResult(true);
        });
    }
}
