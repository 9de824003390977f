using System.Buffers;
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Nimbrel.SaveGameSystem;

/// <summary>Property names in stored records, in UTF-8 for speed.</summary>
internal static class KeyDefine
{
    public static ReadOnlySpan<byte> nodeIdSequence => "nIdSeq"u8;
    public static ReadOnlySpan<byte> childKeySeq => "cSeq"u8;
    public static ReadOnlySpan<byte> listChild => "childs"u8;
    public static ReadOnlySpan<byte> nodeType => "nType"u8;
    public static ReadOnlySpan<byte> nodeId => "nId"u8;
    public static ReadOnlySpan<byte> value => "val"u8;
}

/// <summary>Writes one record as compact JSON. Vietnamese letters are not escaped.</summary>
internal sealed class RecordWriter
{
    private static readonly SearchValues<char> Escaped =
        SearchValues.Create([.. Enumerable.Range(0, 32).Select(c => (char)c), '"', '\\']);

    private readonly ArrayBufferWriter<byte> json = new(256);
    private bool needsComma;

    public RecordWriter() => Open();

    public void Member(ReadOnlySpan<byte> name, long value)
    {
        Name(name);
        Number(value);
    }

    public void Children(IEnumerable<SGNode> children)
    {
        Name(KeyDefine.listChild);
        Open();
        foreach (var child in children)
        {
            Separate();
            Text(child.Key);
            Raw(":"u8);
            Open();
            Member(KeyDefine.nodeType, (int)child.StoredKind);
            if (child.HasNodeId) Member(KeyDefine.nodeId, child.NodeId);
            child.WriteValue(this);
            Close();
        }
        Close();
    }

    public void Value(long value) => Member(KeyDefine.value, value);

    public void Value(float value)
    {
        Name(KeyDefine.value);
        var text = ((double)value).ToString(CultureInfo.InvariantCulture);
        // JSON has no numbers for infinity and NaN, so they are written as strings.
        if (float.IsFinite(value)) Raw(text);
        else Text(text);
    }

    public void Value(string? value)
    {
        Name(KeyDefine.value);
        if (value is null) Raw("null"u8);
        else Text(value);
    }

    /// <summary>Writes a value that is already JSON text.</summary>
    public void StoredValue(string json)
    {
        Name(KeyDefine.value);
        Raw(json);
    }

    public byte[] Finish()
    {
        Close();
        return json.WrittenSpan.ToArray();
    }

    private void Open()
    {
        Raw("{"u8);
        needsComma = false;
    }

    private void Close()
    {
        Raw("}"u8);
        needsComma = true;
    }

    private void Separate()
    {
        if (needsComma) Raw(","u8);
        needsComma = true;
    }

    private void Name(ReadOnlySpan<byte> name)
    {
        Separate();
        Raw("\""u8);
        Raw(name);
        Raw("\":"u8);
    }

    private void Number(long value)
    {
        value.TryFormat(json.GetSpan(20), out var length, default, CultureInfo.InvariantCulture);
        json.Advance(length);
    }

    private void Text(string text)
    {
        Raw("\""u8);
        var rest = text.AsSpan();
        for (int escapedIndex; (escapedIndex = rest.IndexOfAny(Escaped)) >= 0; rest = rest[(escapedIndex + 1)..])
        {
            Raw(rest[..escapedIndex]);
            Raw(rest[escapedIndex] switch
            {
                '"' => "\\\"",
                '\\' => @"\\",
                '\b' => "\\b",
                '\f' => "\\f",
                '\n' => "\\n",
                '\r' => "\\r",
                '\t' => "\\t",
                var other => $"\\u{(int)other:X4}",
            });
        }
        Raw(rest);
        Raw("\""u8);
    }

    private void Raw(ReadOnlySpan<byte> text) => json.Write(text);

    private void Raw(ReadOnlySpan<char> text)
    {
        var length = Encoding.UTF8.GetBytes(text, json.GetSpan(Encoding.UTF8.GetMaxByteCount(text.Length)));
        json.Advance(length);
    }
}

/// <summary>Reads records. Members that are missing or have the wrong type get their defaults.</summary>
internal static class RecordReader
{
    public static IEnumerable<(string Key, JsonElement Entry)> Children(JsonElement record)
    {
        if (!record.TryGetProperty(KeyDefine.listChild, out var children) || children.ValueKind != JsonValueKind.Object) yield break;
        foreach (var child in children.EnumerateObject()) yield return (child.Name, child.Value);
    }

    public static SGNode Node(string key, JsonElement entry, Database database, SGNode? parent)
    {
        if (entry.ValueKind != JsonValueKind.Object) return new SGNode(key, database, parent);
        var kind = (NodeType)Long(entry, KeyDefine.nodeType, (long)NodeType.Undefined);
        var node = new SGNode(key, database, parent, kind, Long(entry, KeyDefine.nodeId, SGConstant.defaultNodeId));
        if (entry.TryGetProperty(KeyDefine.value, out var value)) node.ReadValue(value);
        return node;
    }

    public static long Long(JsonElement record, ReadOnlySpan<byte> name, long missing) =>
        record.TryGetProperty(name, out var value) ? Long(value) : missing;

    /// <summary>Returns a number as a long. Fractions are truncated.</summary>
    public static long Long(JsonElement value)
    {
        if (value.ValueKind == JsonValueKind.Number && value.TryGetInt64(out var whole)) return whole;
        return long.TryParse(Text(value), NumberStyles.Integer, CultureInfo.InvariantCulture, out whole) ? whole : (long)Double(value);
    }

    public static double Double(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.Number => value.GetDouble(),
        JsonValueKind.True => 1,
        _ => double.TryParse(Text(value), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0,
    };

    public static string? Text(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.Null => null,
        JsonValueKind.String => value.GetString(),
        _ => value.GetRawText(),
    };
}
