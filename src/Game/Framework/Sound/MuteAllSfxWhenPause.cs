namespace Nimbrel.SoundSystem;

/// <summary>Silences the battle while the game stands still; music and the interface go on.</summary>
public sealed class MuteAllSfxWhenPause : Component
{
    private bool isMute;

    protected override void OnUpdate() => Mute(Time.Scale == 0f);

    protected override void OnDestroyed() => Mute(false);

    private void Mute(bool mute)
    {
        if (isMute == mute) return;
        isMute = mute;
        // The player may have chosen another volume meanwhile, so the saved one counts.
        SoundManager.SetSoundVolume(SoundType.SFX, mute ? 0f : SoundManager.GetSoundVolume(SoundType.SFX), alsoSave: false);
    }
}
