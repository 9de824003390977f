namespace GameDataTable;

/// <summary>Reads the items in table cells. Money in them is written before scaling; an empty cell holds nothing.</summary>
internal static class ItemCell
{
    public static List<GameItem> ReadList(string json)
    {
        var items = GameItemParser.ListFromJson(json) ?? [];
        foreach (var item in items) ScaleMoney(item);
        return items;
    }

    public static GameItem ScaleMoney(GameItem item)
    {
        if (GameItemExtension.IsMoneyId(item.id)) item.amount = GameConfigLibrary.CeilGameDataModifier(item.amount);
        return item;
    }
}
