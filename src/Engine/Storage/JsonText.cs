using System.Text.Json;

namespace Nimbrel.Engine;

/// <summary>How data files are read, and clear words about faulty ones. The asset builder uses them too.</summary>
public static class JsonText
{
    /// <summary>Designers may leave notes in their files, and a comma behind the last entry.</summary>
    public static readonly JsonDocumentOptions DataFile = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>The same for whoever reads token by token.</summary>
    public static readonly JsonReaderOptions DataFileTokens = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>The member of that name, or an error that misses it by name.</summary>
    public static JsonElement Require(this JsonElement json, string member) =>
        json.TryGetProperty(member, out var value) ? value : throw new JsonException($"There is no \"{member}\" in {json.GetRawText()}");

    /// <summary>Reads a file that the asset builder wrote.</summary>
    public static JsonDocument ReadBuilt(string file)
    {
        try
        {
            return JsonDocument.Parse(File.ReadAllBytes(file));
        }
        catch (JsonException error)
        {
            throw new InvalidDataException($"{file} is damaged. Copy or unpack the game again, or delete the file and build anew.", error);
        }
    }

    /// <summary>What is wrong with the text, and in which line, counted from 1 as in an editor.</summary>
    public static string Explain(this Exception error)
    {
        if (error is not JsonException { LineNumber: { } line, Path: var path }) return error.Message;
        var what = error.Message.Split([" | LineNumber: ", " LineNumber: "], StringSplitOptions.None)[0];
        // With a path, the first line may be that of a part of the text.
        return path is not null && line == 0 ? what : $"line {line + 1}: {what}";
    }
}
