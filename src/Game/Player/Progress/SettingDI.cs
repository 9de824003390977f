using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Graphics settings that the player has chosen.</summary>
public static class SettingDI
{
    public const string setting_key = "setting";

    private const int NotChosen = -1;

    /// <summary>1 for on, 0 for off, -1 if the player has not chosen.</summary>
    public static int Bloom { get => Node["bloom"].GetInt(NotChosen); set => Node["bloom"].IntValue = value; }

    private static SGNode Node => SaveGame.Default[setting_key];

    public static bool IsBloom() => Bloom == NotChosen ? GameConfigLibrary.defaultSettingBloom : Bloom == 1;

    public static void SetIsBloom(bool isOn) => Bloom = isOn ? 1 : 0;
}
