using Nimbrel.SaveGameSystem;

namespace Nimbrel.SoundSystem;

/// <summary>The volumes that the player chose, from 0 to 1; saved in whole percents.</summary>
public static class SoundSettingDI
{
    public static SGNode RootNode => SaveGame.Default["sound_setting"];

    public static float MusicVolume { get => Get("music_volume"); set => Set("music_volume", value); }
    public static float SFXVolume { get => Get("sfx_volume"); set => Set("sfx_volume", value); }
    public static float UIVolume { get => Get("ui_volume"); set => Set("ui_volume", value); }

    private static float Get(string key) => RootNode[key].GetInt(100) / 100f;

    // In decimals 0.57 is 57 percent; in floats it may fall a hair short of it.
    private static void Set(string key, float value) => RootNode[key].SetInt(value > 0f ? (int)((decimal)MathF.Min(value, 1f) * 100m) : 0);
}
