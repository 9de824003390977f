namespace Nimbrel.SoundSystem;

/// <summary>Mutes the sound effects while the game is paused. Music and UI sounds continue.</summary>
public sealed class MuteAllSfxWhenPause : Component
{
    private bool isMute;

    protected override void OnUpdate() => Mute(Time.Scale == 0f);

    protected override void OnDestroyed() => Mute(false);

    private void Mute(bool mute)
    {
        if (isMute == mute) return;
        isMute = mute;
        // Unmuting restores the saved volume, since the player may have changed it during the pause.
        SoundManager.SetSoundVolume(SoundType.SFX, mute ? 0f : SoundManager.GetSoundVolume(SoundType.SFX), alsoSave: false);
    }
}
