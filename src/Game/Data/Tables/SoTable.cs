namespace Nimbrel.DataTableSystem.SoTableSystem;

/// <summary>
/// A table of game data: the rows of one file under "Database/", read through static members of its own class.
/// It loads at its first use and stays for the rest of the run. Main thread only.
/// </summary>
public abstract class SoTable<TTable, TRow>
    where TTable : SoTable<TTable, TRow>, new()
    where TRow : class, new()
{
    private static TTable? m_instance;
    private List<TRow> m_listRow = [];

    static SoTable() => Statics.OnReset(() => m_instance = null);

    /// <summary>The table's own rows in the order of the file; a table that did not load has none.</summary>
    public static List<TRow> Rows => Instance?.m_listRow ?? [];

    /// <summary>Loads the table ahead of its first use. The index waits for the first look-up.</summary>
    public static void CacheTable() => _ = Rows;

    /// <summary>Puts other rows in the place of the loaded ones.</summary>
    public static void InitTable(List<TRow> rows)
    {
        ArgumentNullException.ThrowIfNull(rows);
        // Nothing is loaded for it.
        var table = m_instance ?? new TTable();
        table.SetListRow(rows);
        m_instance = table;
    }

    /// <summary>None after a failed load; each later use tries again.</summary>
    protected static TTable? Instance
    {
        get
        {
            if (m_instance is null && (m_instance = Load()) is null) Log.Error("Get Instance failed!");
            return m_instance;
        }
    }

    /// <summary>The resource path of the table's file.</summary>
    protected internal abstract string InstancePath { get; }

    protected List<TRow> listRow
    {
        get => m_listRow;
        set => m_listRow = value;
    }

    /// <summary>The first row that fits; without one, the log says what was looked for.</summary>
    protected static TRow? FindRow(Predicate<TRow> fits, string complaint, string wanted)
    {
        var row = Rows.Find(fits);
        if (row is null) Log.Error(complaint + wanted);
        return row;
    }

    protected virtual void SetListRow(List<TRow> rows) => m_listRow = rows;

    /// <summary>None, after a word in the log, when there is no such table.</summary>
    protected virtual List<TRow>? LoadListRow() => TableReader.Load<TRow>(InstancePath, fault => Log.Error(fault));

    private static TTable? Load()
    {
        var table = new TTable();
        if (table.LoadListRow() is not { } rows) return null;
        table.m_listRow = rows;
        return table;
    }
}
