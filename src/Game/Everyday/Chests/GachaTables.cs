using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>A chest that can be bought with gems.</summary>
public sealed class GachaRow
{
    /// <summary>Id of the chest, also used for its game item in the inventory.</summary>
    public string Id { get; init; } = "";

    public string KeyName { get; init; } = "";
    public int PriceGem { get => GameConfigLibrary.CeilGameDataModifier(field); init; }

    /// <summary>Number of hours after opening a chest before another one can be bought.</summary>
    public int LimitBuyInHours { get; init; }

    public bool IsUseLimitBuy => LimitBuyInHours > 0;
}

public sealed class GachaTable : SoTableOneId<GachaTable, GachaRow, string>
{
    protected internal override string InstancePath => "Database/Gacha Table";

    public static Sprite? GetIcon(string chestId) => GameItemTable.GetIcon(chestId);

    protected override string GetRowId(GachaRow row) => row.Id;
}

/// <summary>One slot of a chest. Opening the chest gives one of the slot's items, or nothing.</summary>
public sealed class GachaSlotRow
{
    public string Id { get; init; } = "";
    public int Slot { get; init; }

    /// <summary>Probability in percent that the slot gives an item.</summary>
    public float Probability { get; init; }

    internal string ListItemDataJson { get; init; } = "";

    public List<GameItemProbability> ListItem => field ??= ReadItems();

    /// <summary>Picks one of the slot's items at random. Null if the slot has no items.</summary>
    public GameItem? RandomItem()
    {
        var picked = WeightedPick.Draw(ListItem, item => item.probability);
        return picked < 0 ? null : new GameItem(ListItem[picked].id, ListItem[picked].amount);
    }

    private List<GameItemProbability> ReadItems()
    {
        var items = ItemJson.Read(ListItemDataJson, ItemJson.Default.ListGameItemProbability) ?? [];
        foreach (var item in items)
            if (GameItemExtension.IsMoneyId(item.id)) item.amount = GameConfigLibrary.CeilGameDataModifier(item.amount);
        return items;
    }
}

public sealed class GachaSlotTable : SoTableTwoId<GachaSlotTable, GachaSlotRow, string, int>
{
    protected internal override string InstancePath => "Database/Gacha Slot Table";

    public static List<GachaSlotRow> GetListSlot(string chestId) => GetListRowByIdWithLog(chestId);

    public static List<GameItemProbability>? GetListItemOfSlot(string chestId, int slot) => GetRowByIdWithLog(chestId, slot)?.ListItem;

    protected override void GetRowId(GachaSlotRow row, out string id1, out int id2) => (id1, id2) = (row.Id, row.Slot);
}
