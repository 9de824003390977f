using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;

namespace DataSystem.Language;

/// <summary>Stores and applies the language that the player has chosen.</summary>
public static class LanguageDI
{
    public const string language_key = "language";
    public const string language_id_key = "language_id";

    public static string GetLanguageIdSelected() => Node.GetString("en");

    public static void SetLanguageIdSelected(string languageId) => Node.StringValue = languageId;

    /// <summary>Applies the chosen language, or the default if the game no longer supports it.</summary>
    public static void ApplyLanguageSelected() => Apply(GetLanguageIdSelected());

    public static void Apply(string languageId)
    {
        var isKnown = LocalizationManager.GetListLanguageId().Contains(languageId.Trim().ToLowerInvariant());
        LocalizationManager.SetLanguage(isKnown ? languageId : LocalizationManager.GetDefaultLanguageId());
    }

    private static SGNode Node => SaveGame.Default[language_key][language_id_key];
}
