using System.Text.Json;
using Nimbrel.SaveGameObsSystem;

namespace Vantoria.OldSaves;

/// <summary>A JSON document in the logged-in player's legacy save. Without a login, changes are not saved.</summary>
internal sealed class OldDocument<T>(string id, Func<T> create) where T : class
{
    public T Load() => SaveGameObs.UD?.Load(id, create) ?? create();

    public void Save(T record) => SaveGameObs.UD?.Save(id, record);

    /// <summary>Loads the document, changes it and saves it.</summary>
    public T Change(Action<T> change)
    {
        var record = Load();
        change(record);
        Save(record);
        return record;
    }
}

/// <summary>The logged-in player's legacy records of one category.</summary>
/// <param name="setId">Sets the id of a loaded record, whose JSON does not contain it.</param>
internal sealed class OldRows<T>(string category, Func<T> create, Action<T, string> setId) where T : class
{
    public List<RowUR> All => SaveGameObs.UR?.GetListWithCategory(category).ToList() ?? [];

    public List<string> Ids => [.. All.Select(row => row.resourceID)];

    public RowUR? Find(string id) => SaveGameObs.UR?.GetFirst(category, id);

    public T? Get(string id) => Find(id) is { } row ? Read(row) : null;

    /// <summary>Returns the record with the given id, or a new record that is not stored.</summary>
    public T GetOrNew(string id) => Get(id) ?? Create(id);

    public T Create(string id)
    {
        var record = create();
        setId(record, id);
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
            Log.Error($"Cannot read the {category} record of {row.resourceID}, so its defaults are used: {error.Message}");
        }
        record ??= create();
        setId(record, row.resourceID);
        return record;
    }

    public bool Insert(string id, T record) =>
        SaveGameObs.UR?.Insert(new RowUR(category, id, 1f, record, SyncStatus.NotSync)) ?? false;

    /// <summary>Returns the row with the given id, and creates it if necessary. Null if no player is logged in.</summary>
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

    /// <summary>Changes the record with the given id, after creating it if necessary. Does nothing if nobody is logged in.</summary>
    public void Change(string id, Action<T> change)
    {
        if (FindOrInsert(id) is not { } row) return;
        var record = Read(row);
        change(record);
        Write(row, record);
    }
}

/// <summary>Converts numbers to row ids and back.</summary>
internal static class OldId
{
    /// <summary>Converts a row id to a number. Returns 0 if it is not a number.</summary>
    public static int ToNumber(string id) => int.TryParse(id, System.Globalization.CultureInfo.InvariantCulture, out var number) ? number : 0;

    public static string ToId(int number) => number.ToString(System.Globalization.CultureInfo.InvariantCulture);
}

/// <summary>Caches a value of the legacy save until the next login.</summary>
internal sealed class LoginCache<T>
{
    private readonly WeakReference<object> login = new(new());
    private T? cachedValue;

    /// <summary>Gets the cached value. Returns false if none has been set since the login.</summary>
    public bool TryGet([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? value)
    {
        var isCurrent = SaveGameObs.IsLoggedIn() && login.TryGetTarget(out var cachedLogin) && cachedLogin == SaveGameObs.UD;
        value = isCurrent ? cachedValue : default;
        return isCurrent && value is not null;
    }

    public T Set(T value)
    {
        if (SaveGameObs.IsLoggedIn()) login.SetTarget(SaveGameObs.UD!);
        return cachedValue = value;
    }
}
