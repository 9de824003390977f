using System.Collections;
using System.Reflection;
using Nimbrel.DataTableSystem.SoTableSystem;

namespace Game.Tests.Data;

/// <summary>Reads everything that designers write and names each slip. Run it after every edit.</summary>
public class ContentTests
{
    [Fact]
    public void Every_table_is_sound()
    {
        using var host = new Host();
        var faults = new List<string>();
        foreach (var table in AllTables()) ReadTable(table, host, faults);
        Assert.True(faults.Count == 0, $"{faults.Count} faults in assets/Database:\n" + string.Join("\n", faults));
    }

    private static IEnumerable<Type> AllTables() =>
        typeof(ShipTable).Assembly.GetTypes().Where(t => !t.IsAbstract && RowOf(t) is not null).OrderBy(t => t.Name);

    private static Type? RowOf(Type table)
    {
        for (var at = table.BaseType; at is not null; at = at.BaseType)
            if (at.IsGenericType && at.GetGenericTypeDefinition() == typeof(SoTable<,>)) return at.GenericTypeArguments[1];
        return null;
    }

    private static void ReadTable(Type table, Host host, List<string> faults)
    {
        host.ClearLogs();
        var flags = BindingFlags.Static | BindingFlags.Public | BindingFlags.FlattenHierarchy;
        var name = table.Name;
        var rows = ((IList)table.GetProperty("Rows", flags)!.GetValue(null)!).Cast<object>().ToList();
        Drain(host, faults, name);
        if (rows.Count == 0) faults.Add($"{name}: has no rows.");
        if (table.GetProperty("DictRow", flags) is { } index) Try(() => index.GetValue(null), host, faults, name);

        var properties = RowOf(table)!.GetProperties(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
        for (var i = 0; i < rows.Count; i++)
            foreach (var property in properties)
                Try(() => property.GetValue(rows[i]), host, faults, $"{name}, row {i + 1} ({KeyOf(rows[i], properties)}), {property.Name}");
    }

    /// <summary>The first column is enough to find a row by.</summary>
    private static object? KeyOf(object row, PropertyInfo[] properties) => properties[0].GetValue(row);

    private static void Try(Action read, Host host, List<string> faults, string where)
    {
        try
        {
            read();
        }
        catch (TargetInvocationException error)
        {
            faults.Add($"{where}: {error.InnerException!.Message}");
        }
        Drain(host, faults, where);
    }

    private static void Drain(Host host, List<string> faults, string where)
    {
        faults.AddRange(host.Errors.Select(error => $"{where}: {error}"));
        host.ClearLogs();
    }
}
