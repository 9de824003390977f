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

    /// <summary>One stack of a reward that is scaled, money or not.</summary>
    public static GameItem ReadScaled(string json)
    {
        var item = GameItemParser.FromJson(json) ?? new GameItem();
        item.amount = GameConfigLibrary.CeilGameDataModifier(item.amount);
        return item;
    }

    public static GameItem ScaleMoney(GameItem item)
    {
        if (GameItemExtension.IsMoneyId(item.id)) item.amount = GameConfigLibrary.CeilGameDataModifier(item.amount);
        return item;
    }
}
