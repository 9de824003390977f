using System.Collections;
using System.Reflection;
using Nimbrel.DataTableSystem.SoTableSystem;
using Nimbrel.LocalizationSystem;

namespace Game.Tests.Data;

/// <summary>Reads everything that designers write and names each slip in a line of its own. Run it after every edit.</summary>
public sealed class ContentTests : IDisposable
{
    private const BindingFlags OfTable = BindingFlags.Static | BindingFlags.Public | BindingFlags.FlattenHierarchy;
    private const BindingFlags OfRow = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private readonly Host host = new();
    private readonly List<string> faults = [];

    public ContentTests() => LocalizationManager.SetLanguage("vi");

    public void Dispose() => host.Dispose();

    [Fact]
    public void Every_cell_can_be_read_and_names_known_items_and_texts()
    {
        foreach (var table in AllTables())
        {
            var name = table.Name;
            Try(name, () => Assert.NotNull(table.GetProperty("Rows", OfTable)!.GetValue(null)));
            var rows = RowsOf(table);
            if (rows.Count == 0) faults.Add($"{name}: has no rows.");
            if (table.GetProperty("DictRow", OfTable) is { } index) Try(name, () => index.GetValue(null));
            foreach (var (row, where) in rows)
            {
                foreach (var property in row.GetType().GetProperties(OfRow))
                    Try($"{where}, {property.Name}", () => Check(property, property.GetValue(row)));
                if (row is VipBenefitDescriptionRow line) Try($"{where}, text", () => line.GetTextDescription());
            }
        }
        Report();
    }

    [Fact]
    public void Every_picture_exists() => AllExist(typeof(Sprite));

    [Fact(Skip = "Until the waves, enemies, drones and popups that the tables name are made.")]
    public void Every_template_exists() => AllExist(typeof(Template));

    private void AllExist(Type kind)
    {
        foreach (var (row, where) in AllTables().SelectMany(RowsOf))
        foreach (var property in row.GetType().GetProperties(OfRow))
            if (property.PropertyType == kind && property.GetValue(row) is null)
                faults.Add($"{where}, {property.Name}: there is none.");
        Report();
    }

    /// <summary>Checks what a derived cell refers to.</summary>
    private static void Check(PropertyInfo property, object? value)
    {
        switch (value)
        {
            case GameItem item: CheckItem(item.id, item.amount); break;
            case GameItemProbability item: CheckItem(item.id, item.amount); break;
            case PriceData_GameItem price: CheckItem(price.gameItemId, price.amount); break;
            case PriceData_IAP { productId: "" }: throw new InvalidDataException("the store product has no id.");
            case Sprite { IsPlaceholder: true } missing: throw new InvalidDataException($"there is no picture \"{missing.Name}\".");
            case ShipPriceData option: Check(property, option.priceData); break;
            case string key when property.Name == "KeyName": LocalizationManager.GetText(key, TextGroup.Name); break;
            case string: break;
            case IEnumerable list:
                foreach (var entry in list) Check(property, entry);
                break;
        }
    }

    private static void CheckItem(string id, float amount)
    {
        GameItemTable.GetType(id);
        if (amount <= 0f) throw new InvalidDataException($"there is an amount of {amount} of \"{id}\".");
    }

    private static IEnumerable<Type> AllTables() =>
        typeof(ShipTable).Assembly.GetTypes().Where(type => !type.IsAbstract && IsTable(type)).OrderBy(type => type.Name);

    private static bool IsTable(Type? type) =>
        type is not null && (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(SoTable<,>) || IsTable(type.BaseType));

    /// <summary>The rows, each with words that find it: its place and its first two columns.</summary>
    private static List<(object Row, string Where)> RowsOf(Type table) =>
        [.. ((IList)table.GetProperty("Rows", OfTable)!.GetValue(null)!).Cast<object>().Select((row, i) =>
            (row, $"{table.Name}, row {i + 1} ({string.Join(", ", row.GetType().GetProperties(OfRow).Where(x => !x.Name.EndsWith("Json")).Take(2).Select(x => x.GetValue(row)))})"))];

    private void Try(string where, Action read)
    {
        host.ClearLogs();
        try
        {
            read();
        }
        catch (Exception error)
        {
            faults.Add($"{where}: {error.GetBaseException().Message}");
        }
        // A missing text is no error to the game, but it is one to its authors.
        faults.AddRange(host.Logs.Where(x => x.Level >= LogLevel.Error || x.Text.Contains("Cannot found text"))
            .Select(x => $"{where}: {x.Text.Replace("<color=red>", "").Replace("</color>", "")}"));
    }

    private void Report() => Assert.True(faults.Count == 0, $"{faults.Count} faults in assets/Database:\n" + string.Join("\n", faults));
}
