using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;

namespace DataSystem.Language;

/// <summary>The language that the player chose.</summary>
public static class LanguageDI
{
    public const string language_key = "language";
    public const string language_id_key = "language_id";

    public static string GetLanguageIdSelected() => Node.GetString("en");

    public static void SetLanguageIdSelected(string languageId) => Node.StringValue = languageId;

    /// <summary>
    /// What the start of the game does with the choice. A language that the game no longer has gives way to the default one,
    /// but stays stored for the day it returns.
    /// </summary>
    public static void ApplyLanguageSelected() => Apply(GetLanguageIdSelected());

    public static void Apply(string chosen)
    {
        var isKnown = LocalizationManager.GetListLanguageId().Contains(chosen.Trim().ToLowerInvariant());
        LocalizationManager.SetLanguage(isKnown ? chosen : LocalizationManager.GetDefaultLanguageId());
    }

    private static SGNode Node => SaveGame.Default[language_key][language_id_key];
}
