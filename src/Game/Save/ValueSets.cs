namespace Nimbrel.SaveGameSystem;

/// <summary>Extension methods that treat the children of a node or database as a list of values. Duplicates are possible.</summary>
public static class ValueSets
{
    public static bool HasChildValue<T>(this NodeHolder holder, T value) => Has(holder, ValueKind.Of<T>(), value);
    public static bool HasChildValue_DateTime(this NodeHolder holder, DateTime value) => Has(holder, ValueKind.DateTime, value);

    /// <summary>True if a child has the given date. Always false if the argument has a time of day.</summary>
    public static bool HasChildValue_Date(this NodeHolder holder, DateTime value) => Has(holder, ValueKind.Date, value);
    public static bool HasChildValue_Time(this NodeHolder holder, DateTime value) => Has(holder, ValueKind.Time, value);

    public static SGNode AddChildValue<T>(this NodeHolder holder, T value) => Add(holder, ValueKind.Of<T>(), value);
    public static SGNode AddChildValue_DateTime(this NodeHolder holder, DateTime value) => Add(holder, ValueKind.DateTime, value);
    public static SGNode AddChildValue_Date(this NodeHolder holder, DateTime value) => Add(holder, ValueKind.Date, value);
    public static SGNode AddChildValue_Time(this NodeHolder holder, DateTime value) => Add(holder, ValueKind.Time, value);

    public static void AddChildValueRange<T>(this NodeHolder holder, IEnumerable<T> values) => AddRange(holder, ValueKind.Of<T>(), values);

    public static void AddChildValueRange_DateTime(this NodeHolder holder, IEnumerable<DateTime> values) =>
        AddRange(holder, ValueKind.DateTime, values);

    public static void AddChildValueRange_Date(this NodeHolder holder, IEnumerable<DateTime> values) => AddRange(holder, ValueKind.Date, values);
    public static void AddChildValueRange_Time(this NodeHolder holder, IEnumerable<DateTime> values) => AddRange(holder, ValueKind.Time, values);

    /// <summary>Deletes the first child with the given value. Returns false if there is none.</summary>
    public static bool DeleteChildValue<T>(this NodeHolder holder, T value) => Delete(holder, ValueKind.Of<T>(), value);
    public static bool DeleteChildValue_DateTime(this NodeHolder holder, DateTime value) => Delete(holder, ValueKind.DateTime, value);

    /// <summary>Deletes the first child with the given date. The argument's time of day is ignored.</summary>
    public static bool DeleteChildValue_Date(this NodeHolder holder, DateTime value) => Delete(holder, ValueKind.Date, value.Date);
    public static bool DeleteChildValue_Time(this NodeHolder holder, DateTime value) => Delete(holder, ValueKind.Time, value);

    public static int DeleteAllChildValue<T>(this NodeHolder holder, Func<T, bool> match) => DeleteAll(holder, ValueKind.Of<T>(), match);

    public static int DeleteAllChildValue_DateTime(this NodeHolder holder, Func<DateTime, bool> match) =>
        DeleteAll(holder, ValueKind.DateTime, match);

    public static int DeleteAllChildValue_Date(this NodeHolder holder, Func<DateTime, bool> match) => DeleteAll(holder, ValueKind.Date, match);
    public static int DeleteAllChildValue_Time(this NodeHolder holder, Func<DateTime, bool> match) => DeleteAll(holder, ValueKind.Time, match);

    /// <summary>Reads a child's value. If there is no such child, returns false and the default value, without creating the child.</summary>
    public static bool TryGetChildValue<T>(this NodeHolder holder, string key, T defaultValue, out T value) =>
        TryGet(holder, ValueKind.Of<T>(), key, defaultValue, out value);

    public static bool TryGetChildValue<T>(this NodeHolder holder, string key, out T value) =>
        TryGet(holder, ValueKind.Of<T>(), key, ValueKind.Of<T>().Default, out value);

    public static bool TryGetChildValue_DateTime(this NodeHolder holder, string key, DateTime defaultValue, out DateTime value) =>
        TryGet(holder, ValueKind.DateTime, key, defaultValue, out value);

    public static bool TryGetChildValue_DateTime(this NodeHolder holder, string key, out DateTime value) =>
        TryGet(holder, ValueKind.DateTime, key, default, out value);

    public static bool TryGetChildValue_Date(this NodeHolder holder, string key, DateTime defaultValue, out DateTime value) =>
        TryGet(holder, ValueKind.Date, key, defaultValue, out value);

    public static bool TryGetChildValue_Date(this NodeHolder holder, string key, out DateTime value) =>
        TryGet(holder, ValueKind.Date, key, default, out value);

    public static bool TryGetChildValue_Time(this NodeHolder holder, string key, DateTime defaultValue, out DateTime value) =>
        TryGet(holder, ValueKind.Time, key, defaultValue, out value);

    public static bool TryGetChildValue_Time(this NodeHolder holder, string key, out DateTime value) =>
        TryGet(holder, ValueKind.Time, key, default, out value);

    private static bool Has<T>(NodeHolder holder, ValueKind<T> kind, T value) => holder.Any(child => kind.Matches(child, value));

    private static SGNode Add<T>(NodeHolder holder, ValueKind<T> kind, T value)
    {
        lock (holder.Tree)
        {
            var child = holder.AddChild();
            kind.Write(child, value);
            return child;
        }
    }

    private static void AddRange<T>(NodeHolder holder, ValueKind<T> kind, IEnumerable<T> values)
    {
        lock (holder.Tree)
            foreach (var value in values) Add(holder, kind, value);
    }

    private static bool Delete<T>(NodeHolder holder, ValueKind<T> kind, T value)
    {
        lock (holder.Tree)
        {
            var match = holder.FirstOrDefault(child => kind.Includes(child) && kind.Matches(child, value));
            match?.Delete();
            return match is not null;
        }
    }

    private static int DeleteAll<T>(NodeHolder holder, ValueKind<T> kind, Func<T, bool> match) =>
        holder.DeleteAllChild(child => kind.Includes(child) && match(kind.Read(child, kind.Default)));

    private static bool TryGet<T>(NodeHolder holder, ValueKind<T> kind, string key, T defaultValue, out T value)
    {
        var exists = holder.TryGetChild(key, out var child);
        value = exists ? kind.Read(child!, defaultValue) : defaultValue;
        return exists;
    }
}

/// <summary>How values of one type are read, written and compared.</summary>
/// <param name="OnlyStrings">True to skip child nodes that are not strings.</param>
internal sealed record ValueKind<T>(
    T Default, Func<SGNode, T, T> Read, Action<SGNode, T> Write, Func<SGNode, T, bool> Matches, bool OnlyStrings = false)
{
    public bool Includes(SGNode child) => !OnlyStrings || child.NodeType == NodeType.String;
}

internal static class ValueKind
{
    public static readonly ValueKind<DateTime> DateTime = new(
        SGNode.DefaultDateTime, (n, or) => n.GetDateTime(or), (n, v) => n.SetDateTime(v), (n, v) => n.DateTimeValue == v, OnlyStrings: true);

    public static readonly ValueKind<DateTime> Date = new(
        SGNode.DefaultDate, (n, or) => n.GetDate(or), (n, v) => n.SetDate(v), (n, v) => n.DateValue == v, OnlyStrings: true);

    public static readonly ValueKind<DateTime> Time = new(
        SGNode.DefaultTime, (n, or) => n.GetTime(or), (n, v) => n.SetTime(v), (n, v) => n.EqualsTime(v), OnlyStrings: true);

    private static readonly object[] Plain =
    [
        new ValueKind<string>("", (n, or) => n.GetString(or), (n, v) => n.SetString(v), (n, v) => n.StringValue == v, OnlyStrings: true),
        new ValueKind<int>(0, (n, or) => n.GetInt(or), (n, v) => n.SetInt(v), (n, v) => n.IntValue == v),
        new ValueKind<float>(0, (n, or) => n.GetFloat(or), (n, v) => n.SetFloat(v), (n, v) => IsNear(n.FloatValue, v)),
        new ValueKind<long>(0, (n, or) => n.GetLong(or), (n, v) => n.SetLong(v), (n, v) => n.LongValue == v),
        new ValueKind<decimal>(0, (n, or) => n.GetDecimal(or), (n, v) => n.SetDecimal(v), (n, v) => n.DecimalValue == v),
        // Booleans are stored as numbers, as in all existing saves.
        new ValueKind<bool>(false, (n, or) => n.GetBool(or), (n, v) => n.SetInt(v ? 1 : 0), (n, v) => n.BoolValue == v),
    ];

    public static ValueKind<T> Of<T>() => Cache<T>.Kind ?? throw new NotSupportedException(
        $"The save tree has no lists of {typeof(T).Name}: use string, int, float, long, decimal or bool, "
        + "and for dates the methods that end in _DateTime, _Date or _Time");

    private static bool IsNear(float a, float b) =>
        MathF.Abs(a - b) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);

    private static class Cache<T>
    {
        public static readonly ValueKind<T>? Kind = Plain.OfType<ValueKind<T>>().FirstOrDefault();
    }
}
