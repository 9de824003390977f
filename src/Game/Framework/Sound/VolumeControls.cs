namespace Nimbrel.SoundSystem.UI;

/// <summary>A slider that sets and saves the volume of one or more channels.</summary>
public sealed class VolumeSlider : Component
{
    private bool isUpdatingSlider;

    public required Slider slider;

    /// <summary>Channels whose volume the slider changes. The slider displays the volume of the first one.</summary>
    public List<SoundType> listSoundType = [];

    protected override void OnWake() => slider.Changed.AddListener(_ => Apply());

    protected override void OnEnabled()
    {
        if (listSoundType.Count == 0) return;
        isUpdatingSlider = true;
        slider.Value = slider.Min + (slider.Max - slider.Min) * SoundManager.GetSoundVolume(listSoundType[0]);
        isUpdatingSlider = false;
    }

    private void Apply()
    {
        if (isUpdatingSlider) return;
        foreach (var type in listSoundType) SoundManager.SetSoundVolume(type, slider.Progress, alsoSave: true);
    }
}
