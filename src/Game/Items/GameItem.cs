using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vantoria.Items;

/// <summary>An item id with an amount, such as a price or a reward.</summary>
public class GameItem
{
    public string id = "";
    public float amount;

    public GameItem()
    {
    }

    public GameItem(string id, float amount = 0f)
    {
        this.id = id;
        this.amount = amount;
    }

    public virtual GameItem Clone() => new(id, amount);

    public override string ToString() => FormattableString.Invariant($"{amount} {id}");
}

/// <summary>Entry in a weighted random selection of items.</summary>
public sealed class GameItemProbability
{
    public string id = "";
    public float amount;
    public float probability;

    public GameItemProbability Clone() => new() { id = id, amount = amount, probability = probability };

    public static GameItemProbability? FromJson(string json) => ItemJson.Read(json, ItemJson.Default.GameItemProbability);
}

/// <summary>Ids of the items that the code refers to.</summary>
public static class GameItemIdCommon
{
    public const string coin = "coin";
    public const string gem = "gem";
    public const string boom = "boom";
    public const string shieldHp = "shield_hp";
    public const string superPower = "super_power";
    public const string bulletLevelUp = "bullet_level_up";
    public const string slowTime = "slow_time";
    public const string life = "life";
    public const string fragment = "fragment";
    public const string droneTicket = "drone_ticket";
    public const string energyForever = "infinite_energy_forever";
    public const string evolutionStone1 = "evolution_stone_1";
    public const string ship10 = "ship_10";
}

public static class GameItemExtension
{
    public static bool IsMoneyId(string? itemId) => itemId is GameItemIdCommon.coin or GameItemIdCommon.gem;

    /// <summary>Adds the amount to the item with the same id, or appends the item.</summary>
    public static void AddItemMerge(this List<GameItem> list, GameItem item)
    {
        if (list.Find(x => x.id == item.id) is { } same) same.amount += item.amount;
        else list.Add(item);
    }

    public static void AddListItemMerge(this List<GameItem> list, List<GameItem> newList)
    {
        foreach (var item in newList) list.AddItemMerge(item);
    }
}

/// <summary>Reads items from JSON, such as {"id": "gem", "amount": 10}.</summary>
public static class GameItemParser
{
    /// <summary>Parses an item. Returns null if the JSON is null or empty.</summary>
    public static GameItem? FromJson(string? json) => ItemJson.Read(json, ItemJson.Default.GameItem);

    public static GameItem? FromJToken(JsonElement token) => token.Deserialize(ItemJson.Default.GameItem);

    /// <summary>Parses a list of items. Returns null if the JSON is null or empty.</summary>
    public static List<GameItem>? ListFromJson(string? json) => ItemJson.Read(json, ItemJson.Default.ListGameItem);
}

[JsonSourceGenerationOptions(IncludeFields = true, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true)]
[JsonSerializable(typeof(List<GameItem>))]
[JsonSerializable(typeof(List<GameItemProbability>))]
internal sealed partial class ItemJson : JsonSerializerContext
{
    public static T? Read<T>(string? json, System.Text.Json.Serialization.Metadata.JsonTypeInfo<T> type) where T : class =>
        string.IsNullOrWhiteSpace(json) ? null : JsonSerializer.Deserialize(json, type);
}
