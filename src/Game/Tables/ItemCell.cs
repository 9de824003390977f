namespace GameDataTable;

/// <summary>
/// Reads items from table cells and applies <see cref="GameConfigLibrary.gameDataModifier"/> to their amounts. An empty cell contains no items.
/// </summary>
internal static class ItemCell
{
    public static List<GameItem> ReadList(string json)
    {
        var items = GameItemParser.ListFromJson(json) ?? [];
        foreach (var item in items) ScaleMoney(item);
        return items;
    }

    /// <summary>Reads a single reward and multiplies its amount by the modifier, even if the reward is not money.</summary>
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
