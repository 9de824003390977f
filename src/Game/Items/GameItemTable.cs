using Nimbrel.DataTableSystem.SoTableSystem;
using Nimbrel.LocalizationSystem;

namespace Vantoria.Items;

/// <summary>Converts item types to and from the strings that the save game uses.</summary>
public static class GameItemTypeExtension
{
    private static readonly Dictionary<GameItemType, string> Texts = new()
    {
        [GameItemType.Normal] = "normal",
        [GameItemType.Money] = "money",
        [GameItemType.Energy] = "energy",
        [GameItemType.InfiniteEnergy] = "infinite_energy",
        [GameItemType.Ship] = "ship",
        [GameItemType.Drone] = "drone",
        [GameItemType.EvolutionStone] = "evolution_stone",
        [GameItemType.TicketUseShip] = "ticket_use_ship",
        [GameItemType.Chest] = "chest",
        [GameItemType.SpecialMission] = "special_mission",
        [GameItemType.ChestEvolutionStone] = "chest_evolution_stone",
    };

    private static readonly Dictionary<string, GameItemType> Types = Texts.ToDictionary(x => x.Value, x => x.Key);

    public static string? ToString(GameItemType type)
    {
        if (Texts.TryGetValue(type, out var text)) return text;
        Log.Error("Không tìm thấy loại game item type này: " + type);
        return null;
    }

    public static GameItemType FromString(string text)
    {
        if (Types.TryGetValue(text, out var type)) return type;
        Log.Error("Không tìm thấy loại game item type này: " + text);
        return GameItemType.Null;
    }
}

public sealed class GameItemRow
{
    public string Id { get; init; } = "";
    public GameItemType Type { get; init; }
    public string KeyName { get; init; } = "";

    /// <summary>Name of the icon in the folder "GameItem/Icon".</summary>
    internal string LinkIcon { get; init; } = "";

    public Sprite? Icon => field ??= Art.Find("GameItem/Icon/" + LinkIcon);
}

/// <summary>Table of all items that the player can own, win or pay with.</summary>
public sealed class GameItemTable : SoTableOneId<GameItemTable, GameItemRow, string>
{
    protected internal override string InstancePath => "Database/Game Item Table";

    public static GameItemType GetType(string id) => Find(id)?.Type ?? GameItemType.Null;

    public static string GetKeyName(string id) => Find(id)?.KeyName ?? "";

    public static string GetName(string id) => Find(id) is { } row ? LocalizationManager.GetText(row.KeyName, TextGroup.Name) ?? "" : "";

    public static Sprite? GetIcon(string id) => Find(id)?.Icon;

    /// <summary>Returns the number of days of infinite energy that the item gives. 0 if the energy is permanent or the item gives none.</summary>
    public static int GetEnergyDays(string id) => id switch
    {
        "infinite_energy_1_day" => 1,
        "infinite_energy_2_day" => 2,
        _ => 0,
    };

    protected override string GetRowId(GameItemRow row) => row.Id;

    private static GameItemRow? Find(string id) => DictRow.Find(id, "Không tìm thấy game item này: ");
}
