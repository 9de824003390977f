namespace GunSystem.OneForAll;

/// <summary>A flash for each barrel's shots.</summary>
public sealed class GunOneForAllOnBarrelFireFX : GunOneForAllFireFx
{
    protected override void OnWake() => gunOneForAll.Events.OnBarrelFire.AddListener(OnBarrelFire);

    private void OnBarrelFire(BarrelFireEventData data)
    {
        PlaySfx();
        PlayVfxOfBarrel(data.creationData);
    }
}

/// <summary>A flash for each wave, where the template put it.</summary>
public sealed class GunOneForAllOnWaveFireFX : GunOneForAllFireFx
{
    protected override void OnWake() => gunOneForAll.Events.OnWaveFire.AddListener(OnWaveFire);

    private void OnWaveFire(WaveFireEventData data)
    {
        PlaySfx();
        PlayVfx(data.creationData.waveIndex, null, data.waveDirection);
    }
}
