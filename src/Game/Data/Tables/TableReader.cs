using System.Reflection;
using System.Text;
using System.Text.Json;

namespace Nimbrel.DataTableSystem.SoTableSystem;

/// <summary>Sets the column name of a property. The default is the property's camelCase name.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class ColumnAttribute(string name) : System.Attribute
{
    public string Name { get; } = name;
}

/// <summary>Reads a JSON array into rows. Each settable property of the row class is a column.</summary>
public static class TableReader
{
    /// <summary>Returns the file's rows. Null if the file is invalid. Unreadable cells keep their defaults.</summary>
    public static List<TRow>? Load<TRow>(string path, Action<string> reportError) where TRow : class, new()
    {
        if (Resources.FileOf(path, ".json") is not { } file)
        {
            reportError($"\"{path}\" is not a table: the file does not exist.");
            return null;
        }
        try
        {
            return Read<TRow>(File.ReadAllBytes(file), path, reportError);
        }
        catch (JsonException error)
        {
            reportError($"\"{path}\" is not a table: {error.Explain()}");
            return null;
        }
    }

    public static List<TRow> Read<TRow>(ReadOnlySpan<byte> json, string path, Action<string> reportError) where TRow : class, new()
    {
        if (json.StartsWith("\uFEFF"u8)) json = json[3..];
        var reader = new Utf8JsonReader(json, JsonText.DataFileTokens);
        var columns = Columns<TRow>.All;
        var rows = new List<TRow>();
        reader.Read();
        if (reader.TokenType != JsonTokenType.StartArray) throw new JsonException("It must be a list of rows.");
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
        {
            if (reader.TokenType != JsonTokenType.StartObject) throw new JsonException($"Row {rows.Count + 1} must be an object.");
            var row = new TRow();
            // Rows usually name their columns in the same order, so the search continues after the last match.
            var next = 0;
            while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
            {
                var column = Find(columns, ref next, ref reader);
                var name = column is null ? reader.GetString() : column.Name;
                reader.Read();
                var start = (int)reader.TokenStartIndex;
                var wasRead = column is not null && column.Read(row, ref reader, json);
                reader.Skip();
                if (wasRead) continue;
                var cellText = Encoding.UTF8.GetString(json[start..(int)reader.BytesConsumed]);
                var where = $"\"{path}\", row {rows.Count + 1}, line {json[..start].Count((byte)'\n') + 1}";
                reportError(column is null
                    ? $"{where}: there is no column \"{name}\"."
                    : $"{where}, column \"{name}\": expected {column.Expected}, found {cellText}.");
            }
            rows.Add(row);
        }
        // Throws if anything follows the closing bracket.
        reader.Read();
        return rows;
    }

    private static Column<TRow>? Find<TRow>(Column<TRow>[] columns, ref int next, ref Utf8JsonReader reader)
    {
        for (var tries = 0; tries < columns.Length; tries++)
        {
            var column = columns[next];
            next = next + 1 == columns.Length ? 0 : next + 1;
            if (reader.ValueTextEquals(column.Utf8Name)) return column;
        }
        return null;
    }

    private static class Columns<TRow>
    {
        public static readonly Column<TRow>[] All = Array.ConvertAll(
            Array.FindAll(typeof(TRow).GetProperties(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic), p => p.CanWrite),
            Column<TRow>.Of);
    }

    private abstract class Column<TRow>(PropertyInfo property)
    {
        public string Name { get; } = property.GetCustomAttribute<ColumnAttribute>()?.Name ?? char.ToLowerInvariant(property.Name[0])
            + property.Name[1..];
        public byte[] Utf8Name => field ??= Encoding.UTF8.GetBytes(Name);
        public abstract string Expected { get; }

        /// <summary>Reads a cell into the row's property. Returns false if the cell has the wrong type.</summary>
        public abstract bool Read(TRow row, ref Utf8JsonReader reader, ReadOnlySpan<byte> json);

        public static Column<TRow> Of(PropertyInfo property)
        {
            var type = property.PropertyType;
            if (type == typeof(string)) return new TextColumn<TRow>(property);
            if (type == typeof(int)) return new IntColumn<TRow>(property);
            if (type == typeof(float)) return new FloatColumn<TRow>(property);
            if (type == typeof(bool)) return new BoolColumn<TRow>(property);
            if (type.IsEnum) return new EnumColumn<TRow>(property);
            throw new NotSupportedException(
                $"{typeof(TRow).Name}.{property.Name}: a column holds a string, a number, true or false, or an enumeration, not {type.Name}.");
        }
    }

    private sealed class TextColumn<TRow>(PropertyInfo property) : Column<TRow>(property)
    {
        private readonly Action<TRow, string> set = property.SetMethod!.CreateDelegate<Action<TRow, string>>();

        public override string Expected => "a string, a list or an object";

        public override bool Read(TRow row, ref Utf8JsonReader reader, ReadOnlySpan<byte> json)
        {
            if (reader.TokenType == JsonTokenType.String)
            {
                set(row, reader.GetString()!);
                return true;
            }
            if (reader.TokenType is not (JsonTokenType.StartArray or JsonTokenType.StartObject)) return false;
            // Keep the JSON text of a list or an object. The row parses it on demand.
            var start = (int)reader.TokenStartIndex;
            reader.Skip();
            set(row, Encoding.UTF8.GetString(json[start..(int)reader.BytesConsumed]));
            return true;
        }
    }

    private sealed class IntColumn<TRow>(PropertyInfo property) : Column<TRow>(property)
    {
        private readonly Action<TRow, int> set = property.SetMethod!.CreateDelegate<Action<TRow, int>>();

        public override string Expected => "a whole number";

        public override bool Read(TRow row, ref Utf8JsonReader reader, ReadOnlySpan<byte> json)
        {
            if (reader.TokenType != JsonTokenType.Number || !reader.TryGetInt32(out var value)) return false;
            set(row, value);
            return true;
        }
    }

    private sealed class FloatColumn<TRow>(PropertyInfo property) : Column<TRow>(property)
    {
        private readonly Action<TRow, float> set = property.SetMethod!.CreateDelegate<Action<TRow, float>>();

        public override string Expected => "a number";

        public override bool Read(TRow row, ref Utf8JsonReader reader, ReadOnlySpan<byte> json)
        {
            if (reader.TokenType != JsonTokenType.Number || !reader.TryGetSingle(out var value) || !float.IsFinite(value)) return false;
            set(row, value);
            return true;
        }
    }

    private sealed class BoolColumn<TRow>(PropertyInfo property) : Column<TRow>(property)
    {
        private readonly Action<TRow, bool> set = property.SetMethod!.CreateDelegate<Action<TRow, bool>>();

        public override string Expected => "true or false";

        public override bool Read(TRow row, ref Utf8JsonReader reader, ReadOnlySpan<byte> json)
        {
            if (reader.TokenType is not (JsonTokenType.True or JsonTokenType.False)) return false;
            set(row, reader.GetBoolean());
            return true;
        }
    }

    private sealed class EnumColumn<TRow>(PropertyInfo property) : Column<TRow>(property)
    {
        private readonly Action<TRow, int> set = property.SetMethod!.CreateDelegate<Action<TRow, int>>();
        private readonly Dictionary<string, int> members =
            Enum.GetValues(property.PropertyType).Cast<object>().ToDictionary(x => x.ToString()!, x => (int)x);

        public override string Expected => "one of " + string.Join(", ", members.Keys);

        public override bool Read(TRow row, ref Utf8JsonReader reader, ReadOnlySpan<byte> json)
        {
            if (reader.TokenType != JsonTokenType.String || !members.TryGetValue(reader.GetString()!, out var value)) return false;
            set(row, value);
            return true;
        }
    }
}
