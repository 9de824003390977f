using System.Text.Json;

namespace Nimbrel.Engine;

/// <summary>Clear words about faulty JSON. The asset builder uses them too.</summary>
public static class JsonText
{
    /// <summary>The member of that name, or an error that misses it by name.</summary>
    public static JsonElement Need(this JsonElement json, string member) =>
        json.TryGetProperty(member, out var value) ? value : throw new JsonException($"There is no \"{member}\" in {json.GetRawText()}");

    /// <summary>What is wrong, and in which line, counted from 1 as in an editor.</summary>
    public static string Explain(this JsonException error) =>
        error.LineNumber is { } line ? $"line {line + 1}: {error.Message.Split([" Path: ", " LineNumber: "], StringSplitOptions.None)[0]}" : error.Message;
}
