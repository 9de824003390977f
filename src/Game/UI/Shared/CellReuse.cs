namespace Vantoria.UI;

public static class CellReuse
{
    /// <summary>Shows the given number of cells. Surplus cells are deactivated and reused later.</summary>
    public static void ShowCount<T>(this List<T> cells, int count, Func<T> make) where T : Component
    {
        while (cells.Count < count) cells.Add(make());
        for (var i = 0; i < cells.Count; i++) cells[i].Object.Active = i < count;
    }
}
