using System.Text.Json;

namespace Nimbrel.Utilities;

/// <summary>Address and parameters of the translation service. Loaded from the resource "Settings/WebTranslate".</summary>
public sealed class WebTranslateSettings
{
    public string address = "";

    /// <summary>Parameters that every request contains in addition to the languages and the text.</summary>
    public Dictionary<string, string> parameters = [];
}

/// <summary>Translates strings with a web service. Used by developers to prepare the game's translations.</summary>
public sealed class WebTranslateClient(HttpClient http, WebTranslateSettings settings)
{
    private const string Separator = "{$$$$$}";

    /// <summary>Translates one string. Throws an exception if the request fails or the response cannot be read.</summary>
    public async Task<string> TranslateText(string fromLanguageId, string toLanguageId, string text)
    {
        if (settings.address == "")
            throw new InvalidOperationException("No translation service is configured: set its address in \"Settings/WebTranslate\".");
        var query = new Dictionary<string, string>(settings.parameters) { ["sl"] = fromLanguageId, ["tl"] = toLanguageId, ["q"] = text };
        var address = settings.address + "?" + string.Join('&', query.Select(x => $"{x.Key}={Uri.EscapeDataString(x.Value)}"));
        using var response = JsonDocument.Parse(await http.GetStringAsync(address));
        return string.Concat(response.RootElement[0].EnumerateArray().Select(segment => segment[0].GetString()));
    }

    /// <summary>Translates all strings in one request.</summary>
    public async Task<List<string>> TranslateListText(string fromLanguageId, string toLanguageId, IReadOnlyList<string> listText) =>
        [.. (await TranslateText(fromLanguageId, toLanguageId, string.Join(Separator, listText))).Split(Separator)];
}
