namespace Nimbrel.DataTableSystem.SoTableSystem;

/// <summary>A table of game data, loaded on first use. Main thread only.</summary>
public abstract class SoTable<TTable, TRow>
    where TTable : SoTable<TTable, TRow>, new()
    where TRow : class, new()
{
    private static TTable? m_instance;
    private List<TRow> m_listRow = [];

    static SoTable() => Statics.OnReset(() => m_instance = null);

    /// <summary>The table's rows in file order. Changing the list changes the table.</summary>
    public static List<TRow> Rows => Instance?.m_listRow ?? [];

    /// <summary>Loads the table before its first use. The index is still built only at the first lookup.</summary>
    public static void CacheTable() => _ = Rows;

    /// <summary>Replaces all rows of the table.</summary>
    public static void InitTable(List<TRow> rows)
    {
        ArgumentNullException.ThrowIfNull(rows);
        // The new rows replace all others, so the file need not be loaded.
        var table = m_instance ?? new TTable();
        table.SetListRow(rows);
        m_instance = table;
    }

    /// <summary>The table. Null if loading has failed, in which case the next use tries again.</summary>
    protected static TTable? Instance
    {
        get
        {
            if (m_instance is null && (m_instance = Load()) is null) Log.Error("Get Instance failed!");
            return m_instance;
        }
    }

    /// <summary>Resource path of the table's file.</summary>
    protected internal abstract string InstancePath { get; }

    protected List<TRow> listRow
    {
        get => m_listRow;
        set => m_listRow = value;
    }

    /// <summary>Returns the first matching row. Logs an error and returns null if there is none.</summary>
    protected static TRow? FindRow(Predicate<TRow> match, string errorPrefix, string key)
    {
        var row = Rows.Find(match);
        if (row is null) Log.Error(errorPrefix + key);
        return row;
    }

    protected virtual void SetListRow(List<TRow> rows) => m_listRow = rows;

    /// <summary>Loads the rows from the file. Returns null if it is missing or invalid.</summary>
    protected virtual List<TRow>? LoadListRow() => TableReader.Load<TRow>(InstancePath, error => Log.Error(error));

    private static TTable? Load()
    {
        var table = new TTable();
        if (table.LoadListRow() is not { } rows) return null;
        table.m_listRow = rows;
        return table;
    }
}
