namespace Vantoria.Player;

/// <summary>The player's wallet of coins and gems.</summary>
public static class MoneyDI
{
    public const string coinId = GameItemIdCommon.coin;
    public const string gemId = GameItemIdCommon.gem;

    public static bool IsMoneyId(string? itemId) => GameItemExtension.IsMoneyId(itemId);
}
