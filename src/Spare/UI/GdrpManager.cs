using Nimbrel.SaveGameSystem;

namespace GrdpSystem;

public enum GdrpStatus { NotDetermined = 0, Denied = 1, Authorized = 2 }

/// <summary>Stores whether the player has accepted the terms of service and the privacy policy.</summary>
public static class GdrpDI
{
    public static GdrpStatus GdrpStatus { get => (GdrpStatus)Node.IntValue; set => Node.IntValue = (int)value; }

    private static SGNode Node => SaveGame.Default["gdrp"]["gdrpStatus"];
}

/// <summary>Asks the player once to accept the terms of service and the privacy policy.</summary>
public static class GdrpManager
{
    public static WaitToken<bool> CheckAndAsk()
    {
        if (GdrpDI.GdrpStatus != GdrpStatus.NotDetermined) return WaitToken<bool>.CreateHasResulted(GdrpDI.GdrpStatus == GdrpStatus.Authorized);
        var decision = new WaitToken<bool>();
        PopupGDRPManager.OpenStatic().OnFinish(accepted =>
        {
            GdrpDI.GdrpStatus = accepted.Result ? GdrpStatus.Authorized : GdrpStatus.Denied;
            decision.SetResult(accepted.Result);
        });
        return decision;
    }
}
