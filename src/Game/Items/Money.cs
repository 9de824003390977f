using Nimbrel.Globalization;

namespace Vantoria.Items;

public enum MoneyType { Null = -1, Coin, Gem }

/// <summary>A price in money.</summary>
public sealed class MoneyObject
{
    public MoneyType moneyType;
    public float amount;
}

public static class MoneyExtension
{
    /// <summary>Ignores case, unlike item ids.</summary>
    public static MoneyType FromString(string text)
    {
        var lower = text.ToLowerInvariant();
        switch (lower)
        {
            case GameItemIdCommon.coin: return MoneyType.Coin;
            case GameItemIdCommon.gem: return MoneyType.Gem;
        }
        Log.Error("Chưa code loại money này: " + lower);
        return MoneyType.Null;
    }

    /// <summary>The currency's picture inside a text.</summary>
    public static string GetTextIcon(this MoneyType type) => type switch
    {
        MoneyType.Coin => "<sprite=item/coin>",
        MoneyType.Gem => "<sprite=item/gem>",
        _ => " Null",
    };

    public static string ToString(this MoneyType type, float amount, bool thousandsSeparator) =>
        thousandsSeparator ? StringFormat.Amount(amount) : StringFormat.Format("{0:0.##}", (double)amount);

    public static string ToStringWithIcon(this MoneyType type, float amount, bool thousandsSeparator) =>
        ToString(type, amount, thousandsSeparator) + type.GetTextIcon();

    /// <summary>The icon stands first.</summary>
    public static string ToStringWithIconReverse(this MoneyType type, float amount, bool thousandsSeparator) =>
        type.GetTextIcon() + ToString(type, amount, thousandsSeparator);
}
