namespace Nimbrel.SaveGameObsSystem;

/// <summary>Copy of a row in the resource table. Changes are only stored by <see cref="Commit"/> or, for new rows, UserResource.Insert.</summary>
public sealed class RowUR
{
    internal const long NoId = -1;

    public long id = NoId;
    public string category = "";
    public string resourceID = "";
    public float amount;
    public string dataJson = "";
    public string flags = "";
    public SyncStatus syncStatus = SyncStatus.NotSync;
    public Type? dataType;

    public RowUR() { }

    /// <param name="data">Data of the row: an object to serialise, or a JSON string.</param>
    public RowUR(long id, object? data)
    {
        this.id = id;
        dataJson = JsonOf(data);
    }

    /// <param name="data">Data of the row: an object to serialise, or a JSON string.</param>
    public RowUR(string category, string resourceID, float amount, object? data, SyncStatus syncStatus)
        : this(category, resourceID, amount, data, "", syncStatus) { }

    /// <param name="data">Data of the row: an object to serialise, or a JSON string.</param>
    public RowUR(string category, string resourceID, float amount, object? data, string flags, SyncStatus syncStatus)
    {
        this.category = category;
        this.resourceID = resourceID;
        this.amount = amount;
        dataJson = JsonOf(data);
        this.flags = flags;
        this.syncStatus = syncStatus;
    }

    public long ID => id;
    public string DataJson => dataJson;
    public Type? DataType => dataType;

    public static void SetId(RowUR row, long id) => row.id = id;

    public static void LockDataType<T>(IEnumerable<RowUR> rows) => LockDataType(rows, typeof(T));

    public static void LockDataType(IEnumerable<RowUR> rows, Type type)
    {
        foreach (var row in rows) row.LockDataType(type);
    }

    public void LockDataType<T>() => LockDataType(typeof(T));

    /// <summary>Restricts the data to the given type. Reading or setting another type then throws.</summary>
    public void LockDataType(Type type) => dataType = type;

    public void UnlockDataType() => dataType = null;

    public T? GetData<T>() where T : class
    {
        CheckDataType(typeof(T));
        return RecordJson.Read<T>(dataJson);
    }

    /// <summary>Sets the data from a JSON string, which is stored as is.</summary>
    public void SetData(string? json) => dataJson = json ?? "";

    public void SetData(object? data)
    {
        if (data is not null) CheckDataType(data.GetType());
        dataJson = RecordJson.Write(data);
    }

    /// <summary>Saves the row's values. Returns false if the save has no such row.</summary>
    public bool Commit()
    {
        if (id != NoId) return SaveGameObs.UR?.Commit(this) ?? false;
        Log.Info("<color=red>ItemUR không có id để Commit</color>");
        return false;
    }

    private static string JsonOf(object? data) => data as string ?? RecordJson.Write(data);

    private void CheckDataType(Type type)
    {
        if (dataType is not null && dataType != type)
            throw new InvalidCastException($"The data of this row is a {dataType.Name}, not a {type.Name}.");
    }
}
