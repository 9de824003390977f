using Nimbrel.UserEventHistorySystem;

namespace Vantoria.Player;

public static class UserTargetExtension
{
    public static UserTarget FromString(string text)
    {
        switch (text)
        {
            case "all": return UserTarget.All;
            case "non_payer": return UserTarget.NonPayer;
            case "payer": return UserTarget.Payer;
        }
        Log.Error("Không tìm thấy loại user target này: " + text);
        return UserTarget.Null;
    }

    /// <summary>True if the player belongs to this group.</summary>
    public static bool IsUserTarget(this UserTarget target)
    {
        var purchases = UEHistory.GetTotalAmount(UEHLibrary.muaIAP);
        switch (target)
        {
            case UserTarget.All: return true;
            case UserTarget.NonPayer: return purchases < 1f;
            case UserTarget.Payer: return purchases > 0f;
        }
        Log.Error("Chưa code user target này: " + target);
        return false;
    }
}
