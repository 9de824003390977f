namespace Nimbrel.SoundSystem.UI;

/// <summary>Turns sound channels on and off. Changes take effect immediately and are saved when the screen closes.</summary>
public sealed class VolumeToggle : Component
{
    private bool isShowing;
    private bool isChanged;

    public required Toggle toggle;

    /// <summary>Channels that the toggle controls. The toggle shows the state of the first one.</summary>
    public List<SoundType> listSoundType = [];

    protected override void OnWake() => toggle.Changed.AddListener(_ =>
    {
        if (isShowing) return;
        isChanged = true;
        Apply(alsoSave: false);
    });

    protected override void OnEnabled()
    {
        if (listSoundType.Count == 0) return;
        isShowing = true;
        toggle.IsOn = SoundManager.GetSoundVolume(listSoundType[0]) > 0f;
        isShowing = false;
    }

    protected override void OnDisabled()
    {
        if (isChanged) Apply(alsoSave: true);
        isChanged = false;
    }

    private void Apply(bool alsoSave)
    {
        foreach (var type in listSoundType) SoundManager.SetSoundVolume(type, toggle.IsOn ? 1f : 0f, alsoSave);
    }
}
