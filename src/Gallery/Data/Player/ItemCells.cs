namespace Vantoria.Gallery;

/// <summary>One cell for each countable item. A tap gives the player one more of the item, or opens a chest of stones at once.</summary>
internal static class ItemCells
{
    /// <summary>Id of the item for unlimited energy. It has no cell, because the page could not take it away again.</summary>
    private const string UnlimitedEnergyId = "infinite_energy_forever";

    private static readonly GameItemType[] Shown =
        [GameItemType.EvolutionStone, GameItemType.Normal, GameItemType.TicketUseShip, GameItemType.ChestEvolutionStone, GameItemType.InfiniteEnergy];

    public static SceneObject All() => Kit.Cells(UiRect.Fill(8f, 14f, 8f, 14f),
        () => GameItemTable.Rows.Where(row => Shown.Contains(row.Type) && row.Id != UnlimitedEnergyId).OrderBy(row => Array.IndexOf(Shown, row.Type)),
        Cell, columns: 6, size: new(94f, 112f));

    private static SceneObject Cell(GameItemRow item)
    {
        var isCounted = item.Type is not (GameItemType.ChestEvolutionStone or GameItemType.InfiniteEnergy);
        var cell = Kit.ItemCell(item.Type switch
        {
            GameItemType.EvolutionStone => Tone.Violet,
            GameItemType.Normal => Tone.Blue,
            GameItemType.TicketUseShip => Tone.Green,
            _ => Tone.Amber,
        }, item.Icon).AsSelectable(() => PlayerPage.Grant(item.Id, 1f));
        return isCounted ? cell.With(new AutoRefresh(() => cell.Label().Text = $"{GameItemDI.GetAmountInt(item.Id)}", Holdings.OfPlayer.Listen))
            : cell;
    }
}
