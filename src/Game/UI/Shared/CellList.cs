namespace Vantoria.UI;

/// <summary>Shows one cell for each row. A cell is made once and stays as long as its row does.</summary>
/// <param name="rows">Read anew at every <see cref="Fill"/>; rows are the same when they are equal.</param>
public sealed class CellList<TRow>(SceneObject container, Func<IEnumerable<TRow>> rows, Func<TRow, SceneObject> makeCell)
{
    private readonly List<(TRow Row, SceneObject Cell)> shown = [];

    public void Fill()
    {
        var old = shown.ToList();
        shown.Clear();
        foreach (var row in rows())
        {
            var at = old.FindIndex(x => EqualityComparer<TRow>.Default.Equals(x.Row, row));
            var cell = at >= 0 ? old[at].Cell : makeCell(row);
            if (at >= 0) old.RemoveAt(at);
            else container.Add(cell);
            cell.SiblingIndex = shown.Count;
            shown.Add((row, cell));
        }
        foreach (var (_, cell) in old) cell.DestroyNow();
    }
}
