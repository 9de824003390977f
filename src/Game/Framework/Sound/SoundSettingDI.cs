using Nimbrel.SaveGameSystem;

namespace Nimbrel.SoundSystem;

/// <summary>Stores the volumes chosen by the player, from 0 to 1. They are saved as whole percentages.</summary>
public static class SoundSettingDI
{
    public static SGNode RootNode => SaveGame.Default["sound_setting"];

    public static float MusicVolume { get => Get("music_volume"); set => Set("music_volume", value); }
    public static float SFXVolume { get => Get("sfx_volume"); set => Set("sfx_volume", value); }
    public static float UIVolume { get => Get("ui_volume"); set => Set("ui_volume", value); }

    private static float Get(string key) => RootNode[key].GetInt(100) / 100f;

    // Multiply as decimal, because 0.53f * 100 is slightly less than 53.
    private static void Set(string key, float value) => RootNode[key].SetInt(value > 0f ? (int)((decimal)MathF.Min(value, 1f) * 100m) : 0);
}
