namespace Vantoria.UI;

public static class CellReuse
{
    /// <summary>Shows a given number of cells. Creates missing cells, and deactivates surplus ones so that they can be reused.</summary>
    public static void ShowCount<T>(this List<T> cells, int count, Func<T> make) where T : Component
    {
        while (cells.Count < count) cells.Add(make());
        for (var i = 0; i < cells.Count; i++) cells[i].Object.Active = i < count;
    }
}
