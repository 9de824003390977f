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

    // Converting to decimal rounds 0.53f to exactly 0.53. As a float, 0.53f * 100 would be truncated to 52.
    private static void Set(string key, float value) => RootNode[key].SetInt(value > 0f ? (int)((decimal)MathF.Min(value, 1f) * 100m) : 0);
}
