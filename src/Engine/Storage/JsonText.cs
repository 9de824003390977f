using System.Text.Json;

namespace Nimbrel.Engine;

/// <summary>Helpers for reading JSON data files and for clear error messages. Also used by the asset builder.</summary>
public static class JsonText
{
    /// <summary>Allows comments and trailing commas in data files.</summary>
    public static readonly JsonDocumentOptions DataFile = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>The same options as <see cref="DataFile"/>, for reading a file with Utf8JsonReader.</summary>
    public static readonly JsonReaderOptions DataFileTokens = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>Returns the member with the given name. Throws an exception if it is missing.</summary>
    public static JsonElement Require(this JsonElement json, string member) =>
        json.TryGetProperty(member, out var value) ? value : throw new JsonException($"There is no \"{member}\" in {json.GetRawText()}");

    /// <summary>Reads a JSON file that the asset builder wrote.</summary>
    public static JsonDocument ReadBuilt(string file)
    {
        try
        {
            return JsonDocument.Parse(File.ReadAllBytes(file));
        }
        catch (JsonException error)
        {
            throw new InvalidDataException($"{file} is damaged. Copy or unpack the game again, or delete the file and build the assets again.",
                error);
        }
    }

    /// <summary>Returns the error message, with the line number counted from 1 as in an editor.</summary>
    public static string Explain(this Exception error)
    {
        if (error is not JsonException { LineNumber: { } line, Path: var path }) return error.Message;
        var what = error.Message.Split([" | LineNumber: ", " LineNumber: "], StringSplitOptions.None)[0];
        // With a JSON path, line 0 probably counts from a nested element that was parsed separately, so omit it.
        return path is not null && line == 0 ? what : $"line {line + 1}: {what}";
    }
}
