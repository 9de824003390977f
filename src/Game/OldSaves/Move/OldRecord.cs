using System.Globalization;
using System.Text.Json;
using Nimbrel.SaveGameSystem;

namespace Vantoria.OldSaves;

/// <summary>A JSON record of the legacy save. Missing members and those of an unexpected type are read as null.</summary>
internal sealed class OldRecord(JsonElement json)
{
    /// <summary>Parses a record. Null or an empty string gives an empty record.</summary>
    public static OldRecord Parse(string? text)
    {
        var json = JsonElement.Parse(text is { Length: > 0 } ? text : "{}");
        return json.ValueKind == JsonValueKind.Object ? new(json) : throw new JsonException("Not a JSON object.");
    }

    public float? GetFloat(string member) => GetNumber(member) is { } number && float.IsFinite((float)number) ? (float)number : null;

    public int? GetInt(string member) => GetNumber(member) is { } number ? ToInt(number) : null;

    /// <summary>Returns a member as an amount. Negative numbers become 0.</summary>
    public int? GetAmount(string member) => GetInt(member) is { } amount ? Math.Max(0, amount) : null;

    /// <summary>Returns a member as a boolean. Any string except "false" and "0" counts as true.</summary>
    public bool? GetBool(string member) => Find(member) switch
    {
        { ValueKind: JsonValueKind.True } => true,
        { ValueKind: JsonValueKind.False } => false,
        { ValueKind: JsonValueKind.Number } number => number.GetDouble() != 0,
        { ValueKind: JsonValueKind.String } text when text.GetString() is { Length: > 0 } word =>
            !word.Equals("false", StringComparison.OrdinalIgnoreCase) && word != "0",
        _ => null,
    };

    public string? GetText(string member) => Find(member) is { } value ? TextOf(value) : null;

    /// <summary>Returns a member as a date. Null if it is missing or means "never".</summary>
    public DateTime? GetTime(string member) => OldTime.Read(GetText(member)) is var moment && moment > DateTime.MinValue ? moment : null;

    public IEnumerable<OldRecord> GetRecords(string member) =>
        GetList(member).Where(entry => entry.ValueKind == JsonValueKind.Object).Select(entry => new OldRecord(entry));

    public IEnumerable<string> GetTexts(string member) => GetList(member).Select(TextOf).OfType<string>().Distinct();

    public IEnumerable<int> GetInts(string member) => GetList(member).Select(NumberOf).OfType<double>().Select(ToInt).Distinct();

    private JsonElement? Find(string member) => json.TryGetProperty(member, out var value) ? value : null;

    private IEnumerable<JsonElement> GetList(string member) =>
        Find(member) is { ValueKind: JsonValueKind.Array } list ? list.EnumerateArray() : Enumerable.Empty<JsonElement>();

    private double? GetNumber(string member) => Find(member) is { } value ? NumberOf(value) : null;

    private static double? NumberOf(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.Number => value.GetDouble(),
        JsonValueKind.String when double.TryParse(value.GetString(), NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
            && !double.IsNaN(number) => number,
        _ => null,
    };

    private static string? TextOf(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.String when value.GetString() is { Length: > 0 } text => text,
        JsonValueKind.Number => value.GetRawText(),
        _ => null,
    };

    private static int ToInt(double number) => (int)Math.Clamp(number, int.MinValue, int.MaxValue);
}

/// <summary>Writes legacy values to the current save. Null leaves the current value unchanged.</summary>
internal static class OldValues
{
    extension(SGNode node)
    {
        public void Put(string key, int? value)
        {
            if (value is { } newValue) node[key].IntValue = newValue;
        }

        public void Put(string key, float? value)
        {
            if (value is { } newValue) node[key].FloatValue = newValue;
        }

        public void Put(string key, bool? value)
        {
            if (value is { } newValue) node[key].BoolValue = newValue;
        }

        public void Put(string key, string? value)
        {
            if (value is not null) node[key].StringValue = value;
        }

        public void Put(string key, DateTime? value)
        {
            if (value is { } newValue) node[key].DateTimeValue = newValue;
        }

        /// <summary>Replaces all values of the list at the given key.</summary>
        public void PutList<T>(string key, IEnumerable<T> values)
        {
            node[key].DeleteAllChild();
            node[key].AddChildValueRange(values);
        }
    }
}
