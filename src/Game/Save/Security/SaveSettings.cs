namespace Nimbrel.SaveGameSystem.Security;

/// <summary>
/// Keys that encrypt saves, from "Settings/Save". Every copy of the game contains them, so they only prevent casual editing. Never log them.
/// </summary>
internal sealed class SaveSettings
{
    private const string Path = "Settings/Save";

    public required string vector;
    public required string wrappingKey;
    public required string olderWrappingKey;
    public required string fallbackPassword;
    public required string setupPassword;
    public required string passwordHolderKey;
    public required string preferenceKey;
    public required string gameDataPassword;
    public required string gameDataKey;

    public static SaveSettings Current => Resources.Load<SaveSettings>(Path)
        ?? throw new FileNotFoundException($"\"{Path}\" is missing under {Resources.Root}: build the assets");
}
