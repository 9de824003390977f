namespace Nimbrel.SoundSystem;

/// <summary>The volumes that the player chose, from 0 to 1.</summary>
public static class SoundSettingDI
{
    public static float MusicVolume { get; set; } = 1f;
    public static float SFXVolume { get; set; } = 1f;
    public static float UIVolume { get; set; } = 1f;
    public static void Save(SoundType t, float v) {}
}
