using System.Text.Json;
using Nimbrel.SaveGameObsSystem;

namespace Vantoria.OldSaves;

/// <summary>A document of the player who is logged in to the older store. Before a login it reads as new, and nothing is saved.</summary>
internal sealed class OldDocument<T>(string id, Func<T> create) where T : class
{
    public T Load() => SaveGameObs.UD?.Load(id, create) ?? create();

    public void Save(T record) => SaveGameObs.UD?.Save(id, record);

    /// <summary>Loads the record, changes it and saves it whole.</summary>
    public T Change(Action<T> change)
    {
        var record = Load();
        change(record);
        Save(record);
        return record;
    }
}

/// <summary>Things of one kind that the player of the older store owns: a row for each, with a record.</summary>
/// <param name="name">Tells a record whose it is. The row knows, never the record's text.</param>
internal sealed class OldRows<T>(string category, Func<T> create, Action<T, string> name) where T : class
{
    public List<RowUR> All => SaveGameObs.UR?.GetListWithCategory(category).ToList() ?? [];

    public List<string> Ids => [.. All.Select(row => row.resourceID)];

    public RowUR? Find(string id) => SaveGameObs.UR?.GetFirst(category, id);

    public T? Get(string id) => Find(id) is { } row ? Read(row) : null;

    /// <summary>The record, or a new one that is not stored.</summary>
    public T GetOrNew(string id) => Get(id) ?? Create(id);

    public T Create(string id)
    {
        var record = create();
        name(record, id);
        return record;
    }

    public T Read(RowUR row)
    {
        T? record = null;
        try
        {
            record = row.GetData<T>();
        }
        catch (JsonException error)
        {
            Log.Error($"The record of {category} {row.resourceID} cannot be read and counts as new: {error.Message}");
        }
        record ??= create();
        name(record, row.resourceID);
        return record;
    }

    public bool Insert(string id, T record) =>
        SaveGameObs.UR?.Insert(new RowUR(category, id, 1f, record, SyncStatus.NotSync)) ?? false;

    /// <summary>The row, inserted when there is none; none before a login.</summary>
    public RowUR? FindOrInsert(string id)
    {
        if (Find(id) is null) Insert(id, create());
        return Find(id);
    }

    public bool Write(RowUR row, T record)
    {
        row.SetData(record);
        return row.Commit();
    }

    /// <summary>Changes the record, which is made when there is none.</summary>
    public void Change(string id, Action<T> change)
    {
        if (FindOrInsert(id) is not { } row) return;
        var record = Read(row);
        change(record);
        Write(row, record);
    }
}

/// <summary>Numbers as the names of rows.</summary>
internal static class OldId
{
    /// <summary>0 for what is no number.</summary>
    public static int Number(string id) => int.TryParse(id, System.Globalization.CultureInfo.InvariantCulture, out var number) ? number : 0;

    public static string Of(int number) => number.ToString(System.Globalization.CultureInfo.InvariantCulture);
}

/// <summary>A value that is found once for each login to the older store, so that the next player never gets it.</summary>
internal sealed class PerLogin<T>
{
    private readonly WeakReference<object> login = new(new());
    private T? value;

    /// <summary>Answers nothing when it was not found since the login.</summary>
    public bool TryGet([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? found)
    {
        var isOfNow = SaveGameObs.IsLoggedIn() && login.TryGetTarget(out var owner) && owner == SaveGameObs.UD;
        found = isOfNow ? value : default;
        return isOfNow && found is not null;
    }

    public T Set(T found)
    {
        if (SaveGameObs.IsLoggedIn()) login.SetTarget(SaveGameObs.UD!);
        return value = found;
    }
}
