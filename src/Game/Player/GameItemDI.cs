using System.Globalization;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Result of granting items. Chests of evolution stones are opened immediately, so the result lists their contents.</summary>
public sealed class PlusGameItemResult
{
    public bool success;
    public List<GameItem> listPlussed = [];

    public PlusGameItemResult()
    {
    }

    public PlusGameItemResult(bool success) => this.success = success;

    public PlusGameItemResult(bool success, string id, float amount) : this(success, new GameItem(id, amount))
    {
    }

    public PlusGameItemResult(bool success, GameItem item) : this(success, [item])
    {
    }

    public PlusGameItemResult(bool success, List<GameItem> listPlussed) => (this.success, this.listPlussed) = (success, listPlussed);
}

/// <summary>Gives access to all items that a player can own, whatever class stores them.</summary>
public static class GameItemDI
{
    public const string game_item_key = ItemStock.game_item_key;

    private const string ChestEvolutionStonePrefix = "chest_evolution_stone_";
    private const string EvolutionStonePrefix = "evolution_stone_";

    /// <summary>Emits when the amount of an item changes. Money, energy, ships and drones have their own streams.</summary>
    public static Subject<GameItemAmountChangedData> onAmountChanged => ItemStock.onAmountChanged;

    public static float GetAmount(string id)
    {
        var type = GameItemTable.GetType(id);
        switch (type)
        {
            case GameItemType.Null:
                Log.Error("Chưa code GetAmount cho gameItemType này: " + type);
                return 0f;
            case GameItemType.Money when id == MoneyDI.coinId: return MoneyDI.Coin;
            case GameItemType.Money when id == MoneyDI.gemId: return MoneyDI.Gem;
            case GameItemType.Money:
                Log.Error("Chưa code cho MoneyType này: " + id);
                return 0f;
            case GameItemType.Energy: return EnergyDI.Amount;
            case GameItemType.InfiniteEnergy:
                Log.Error("Đừng dùng GetAmount để lấy InfiniteEnergy :)))");
                return 0f;
            case GameItemType.Ship: return ShipDI.IsShipUnlocked(id) ? 1f : 0f;
            case GameItemType.Drone: return DroneDI.IsDroneUnlocked(id) ? 1f : 0f;
            default: return ItemStock.GetAmount(type, id);
        }
    }

    public static int GetAmountInt(string id) => (int)GetAmount(id);

    public static long GetAmountLong(string id) => (long)GetAmount(id);

    /// <summary>True if the player has at least this amount of the item. Always true for energy while it is infinite.</summary>
    public static bool IsEnough(string id, float amount) =>
        (GameItemTable.GetType(id) == GameItemType.Energy && EnergyDI.IsInfiniteEnergy) || amount <= GetAmount(id);

    public static PlusGameItemResult PlusItem(string id, float amount, object? itemData = null) => PlusItem(id, amount, itemData, null, null);

    public static PlusGameItemResult PlusItem(string id, float amount, string? where, string? reason) => PlusItem(id, amount, null, where, reason);

    /// <param name="itemData">Not used by any type of item yet.</param>
    /// <param name="where">Recorded by analytics for coins and gems, like <paramref name="reason"/>.</param>
    public static PlusGameItemResult PlusItem(string id, float amount, object? itemData, string? where, string? reason)
    {
        var type = GameItemTable.GetType(id);
        switch (type)
        {
            case GameItemType.Normal or GameItemType.EvolutionStone or GameItemType.TicketUseShip or GameItemType.Chest:
                ItemStock.Plus(type, id, amount);
                break;
            case GameItemType.Money:
                MoneyDI.PlusMoney(id, amount, where, reason);
                break;
            case GameItemType.Energy:
                EnergyDI.PlusEnergy((int)amount);
                break;
            case GameItemType.InfiniteEnergy:
                PlusInfiniteEnergy(id, (int)amount);
                break;
            case GameItemType.Ship:
                ShipDI.UnlockShip(id);
                break;
            case GameItemType.Drone:
                DroneDI.UnlockDrone(id);
                break;
            case GameItemType.SpecialMission:
                SpecialMissionDI.PlusItem((int)amount);
                break;
            case GameItemType.ChestEvolutionStone:
                return OpenChestEvolutionStone(id, amount);
            default:
                Log.Error("Chưa code plus game item cho loại này: " + type);
                return new(false);
        }
        return new(true, id, amount);
    }

    /// <summary>Grants all items. If granting one of them throws an exception, the player receives none.</summary>
    public static PlusGameItemResult PlusListItem(List<GameItem> items, string? where = null, string? reason = null)
    {
        var result = new PlusGameItemResult(true);
        SaveGame.Default.Change(() =>
        {
            foreach (var item in items) result.listPlussed.AddListItemMerge(PlusItem(item.id, item.amount, where, reason).listPlussed);
        });
        return result;
    }

    /// <summary>Removes items. Returns false and changes nothing if the player has too few.</summary>
    public static bool MinusItem(string id, float amount, string? where = null, string? reason = null)
    {
        if (amount < 0f) return false;
        if (amount == 0f) return true;
        var type = GameItemTable.GetType(id);
        switch (type)
        {
            case GameItemType.Null:
                Log.Error("Chưa code Minus cho gameItemType này: " + type);
                return false;
            case GameItemType.Money: return MoneyDI.MinusMoney(id, amount, where, reason).result == TransactionResult.Success;
            case GameItemType.Energy: return EnergyDI.MinusEnergy((int)amount);
            case GameItemType.InfiniteEnergy:
                Log.Error("Không thể trừ InfiniteEnergy, thực ra có nhưng chúng ta không nên làm vậy :)))");
                return false;
            case GameItemType.Ship:
                Log.Error("Không thể trừ ship");
                return false;
            case GameItemType.Drone:
                Log.Error("Không thể trừ drone");
                return false;
            default: return ItemStock.Minus(type, id, amount);
        }
    }

    private static void PlusInfiniteEnergy(string id, int amount)
    {
        if (id == GameItemIdCommon.energyForever) EnergyDI.SetInfiniteEnergyForever(true);
        else if (GameItemTable.GetEnergyDays(id) is > 0 and var days) EnergyDI.AddInfiniteEnergyDay(days * amount);
        else Log.Error("Chưa code infinite energy này: " + id);
    }

    /// <summary>Opens evolution stone chests. "chest_evolution_stone_1_3" gives stone 1, 2 or 3 at random.</summary>
    private static PlusGameItemResult OpenChestEvolutionStone(string id, float amount)
    {
        var range = id[ChestEvolutionStonePrefix.Length..].Split('_');
        var (min, max) = (int.Parse(range[0], CultureInfo.InvariantCulture), int.Parse(range[1], CultureInfo.InvariantCulture));
        var stones = new List<GameItem>();
        for (var i = 0; i < amount; i++) stones.AddItemMerge(new GameItem(EvolutionStonePrefix + Rng.Range(min, max + 1), 1f));
        PlusListItem(stones);
        return new(true, stones);
    }
}
