namespace Vantoria.Player;

/// <summary>The player's VIP level and what it brings.</summary>
public static class VipDI
{
    /// <summary>0 as long as no player can reach a VIP level.</summary>
    public static float GetBenefitValue(string benefitId) => 0f;
}
