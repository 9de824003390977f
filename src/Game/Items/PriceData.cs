using System.Text.Json;

namespace Vantoria.Items;

public enum PriceType { Null = -1, GameItem, Ads, IAP }

/// <summary>Base class for prices, which are paid with an item, by watching ads or with real money.</summary>
public abstract class PriceData
{
    public PriceType priceType;
}

public class PriceData_GameItem : PriceData
{
    public string gameItemId = "";
    public float amount;

    public PriceData_GameItem() => priceType = PriceType.GameItem;
}

public class PriceData_Ads : PriceData
{
    /// <summary>Number of ads to watch.</summary>
    public int amount;

    public PriceData_Ads() => priceType = PriceType.Ads;
}

public class PriceData_IAP : PriceData
{
    public string productId = "";

    public PriceData_IAP() => priceType = PriceType.IAP;
}

public static class PriceTypeExtension
{
    public static PriceType FromString(string? text)
    {
        switch (text)
        {
            case "game_item": return PriceType.GameItem;
            case "ads": return PriceType.Ads;
            case "iap": return PriceType.IAP;
        }
        Log.Error("Chưa code FromString cho loại price type này: " + text);
        return PriceType.Null;
    }
}

/// <summary>Reads prices from table cells, such as {"priceType": "game_item", "gameItemId": "coin", "amount": 200}.</summary>
public static class PriceDataParser
{
    public static PriceData? ParseFromJson(string json) => ParseFromJToken(Resources.ParseJson(json));

    public static List<PriceData?> ParseListFromJson(string json) => [.. Resources.ParseJson(json).EnumerateArray().Select(ParseFromJToken)];

    /// <summary>Reads one price. Returns null and logs an error if its type is unknown.</summary>
    public static PriceData? ParseFromJToken(JsonElement token)
    {
        var type = PriceTypeExtension.FromString(token.Require("priceType").GetString());
        switch (type)
        {
            case PriceType.GameItem:
                return new PriceData_GameItem { gameItemId = token.Require("gameItemId").GetString()!, amount = token.Require("amount").GetSingle() };
            case PriceType.Ads:
                return new PriceData_Ads { amount = token.TryGetProperty("amount", out var amount) ? amount.GetInt32() : 1 };
            case PriceType.IAP:
                return new PriceData_IAP { productId = token.Require("productId").GetString()! };
        }
        Log.Error("Chưa code parse cho price type này: " + type);
        return null;
    }

    /// <summary>Multiplies prices in coins or gems by <see cref="GameConfigLibrary.gameDataModifier"/>. Other prices stay the same.</summary>
    public static void ApplyGameDataModifier(PriceData price)
    {
        switch (price)
        {
            case PriceData_GameItem item when GameItemExtension.IsMoneyId(item.gameItemId):
                item.amount = GameConfigLibrary.CeilGameDataModifier(item.amount);
                break;
            case PriceData_GameItem or PriceData_Ads or PriceData_IAP:
                break;
            default:
                Log.Error("Chưa code modify game data price type này: " + price.priceType);
                break;
        }
    }

    public static void ApplyGameDataModifier(IEnumerable<PriceData> prices)
    {
        foreach (var price in prices) ApplyGameDataModifier(price);
    }
}
