using Nimbrel.Globalization;

namespace Vantoria.Items;

public enum MoneyType { Null = -1, Coin, Gem }

/// <summary>Price in coins or gems.</summary>
public sealed class MoneyObject
{
    public MoneyType moneyType;
    public float amount;
}

public static class MoneyExtension
{
    /// <summary>Converts a string to a currency. Case-insensitive, unlike item ids.</summary>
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

    /// <summary>Returns the rich text tag for the currency's icon.</summary>
    public static string GetTextIcon(this MoneyType type) => type switch
    {
        MoneyType.Coin => "<sprite=item/coin>",
        MoneyType.Gem => "<sprite=item/gem>",
        _ => " Null",
    };

    public static string ToString(this MoneyType type, float amount, bool thousandsSeparator) =>
        thousandsSeparator ? StringFormat.Format("{0:#,##0.##}", (double)amount) : StringFormat.Amount(amount);

    public static string ToStringWithIcon(this MoneyType type, float amount, bool thousandsSeparator) =>
        ToString(type, amount, thousandsSeparator) + type.GetTextIcon();

    /// <summary>Returns the amount with the icon in front of it.</summary>
    public static string ToStringWithIconReverse(this MoneyType type, float amount, bool thousandsSeparator) =>
        type.GetTextIcon() + ToString(type, amount, thousandsSeparator);
}
