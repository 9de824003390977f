namespace Nimbrel.SoundSystem.UI;

/// <summary>A slider for the volume of one or several channels. Every move is heard and saved at once.</summary>
public sealed class VolumeSlider : Component
{
    private bool isShowing;

    public required Slider slider;

    /// <summary>The slider shows the first one.</summary>
    public List<SoundType> listSoundType = [];

    protected override void OnWake() => slider.Changed.AddListener(_ => Apply());

    protected override void OnEnabled()
    {
        if (listSoundType.Count == 0) return;
        isShowing = true;
        slider.Value = slider.Min + (slider.Max - slider.Min) * SoundManager.GetSoundVolume(listSoundType[0]);
        isShowing = false;
    }

    private void Apply()
    {
        if (isShowing) return;
        foreach (var type in listSoundType) SoundManager.SetSoundVolume(type, slider.Progress, alsoSave: true);
    }
}
