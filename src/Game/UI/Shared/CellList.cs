namespace Vantoria.UI;

/// <summary>Shows one cell for each row. On a refill, rows that are still present keep their cells.</summary>
/// <param name="rows">Returns the current rows. Called on every <see cref="Fill"/>.</param>
public sealed class CellList<TRow>(SceneObject container, Func<IEnumerable<TRow>> rows, Func<TRow, SceneObject> makeCell)
{
    private readonly List<(TRow Row, SceneObject Cell)> shown = [];

    public void Fill()
    {
        var old = shown.ToList();
        shown.Clear();
        foreach (var row in rows())
        {
            var index = old.FindIndex(x => EqualityComparer<TRow>.Default.Equals(x.Row, row));
            var cell = index >= 0 ? old[index].Cell : makeCell(row);
            if (index >= 0) old.RemoveAt(index);
            else container.Add(cell);
            cell.SiblingIndex = shown.Count;
            shown.Add((row, cell));
        }
        foreach (var (_, cell) in old) cell.DestroyNow();
    }
}
