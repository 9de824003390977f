namespace GameDataTable;

/// <summary>Reads items from table cells, and multiplies money by <see cref="GameConfigLibrary.gameDataModifier"/>.</summary>
internal static class ItemCell
{
    public static List<GameItem> ReadList(string json)
    {
        var items = GameItemParser.ListFromJson(json) ?? [];
        foreach (var item in items) ScaleMoney(item);
        return items;
    }

    /// <summary>Reads one item and multiplies its amount by <see cref="GameConfigLibrary.gameDataModifier"/>, even if it is not money.</summary>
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
