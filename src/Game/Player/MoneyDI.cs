namespace Vantoria.Player;

/// <summary>The player's wallet of coins and gems.</summary>
public static class MoneyDI
{
    public const string coinId = "coin";
    public const string gemId = "gem";

    public static bool IsMoneyId(string? itemId) => itemId is coinId or gemId;
}
