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
