using System.Text.Json;

namespace GameDataTable;

/// <summary>One way to unlock a ship.</summary>
public sealed class ShipPriceData
{
    /// <summary>Campaign level that must be completed first, or 0 for none.</summary>
    public int requiredLevel;

    public required PriceData priceData;
}

/// <summary>Reads the prices of a ship from JSON, such as [{"priceData": {…}, "requiredLevel": 10}].</summary>
public static class ShipPriceDataParser
{
    /// <summary>Reads a list of prices. Skips entries whose price type is unknown.</summary>
    public static List<ShipPriceData> ParseListFromJson(string json) =>
        json.Length == 0 ? [] : [.. Resources.ParseJson(json).EnumerateArray().Select(ParseFromJToken).OfType<ShipPriceData>()];

    public static ShipPriceData? ParseFromJToken(JsonElement token)
    {
        if (PriceDataParser.ParseFromJToken(token.Require("priceData")) is not { } price) return null;
        return new ShipPriceData
        {
            priceData = price,
            requiredLevel = token.TryGetProperty("requiredLevel", out var level) ? level.GetInt32() : 0,
        };
    }
}
