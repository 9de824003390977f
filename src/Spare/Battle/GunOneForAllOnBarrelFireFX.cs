namespace GunSystem.OneForAll;

/// <summary>Plays a muzzle flash for each barrel that fires.</summary>
public sealed class GunOneForAllOnBarrelFireFX : GunOneForAllFireFx
{
    protected override void OnWake() => gunOneForAll.Events.OnBarrelFire.AddListener(OnBarrelFire);

    private void OnBarrelFire(BarrelFireEventData data)
    {
        PlaySfx();
        PlayVfxOfBarrel(data.creationData);
    }
}

/// <summary>Plays a muzzle flash in the direction of fire for each wave of bullets.</summary>
public sealed class GunOneForAllOnWaveFireFX : GunOneForAllFireFx
{
    protected override void OnWake() => gunOneForAll.Events.OnWaveFire.AddListener(OnWaveFire);

    private void OnWaveFire(WaveFireEventData data)
    {
        PlaySfx();
        PlayVfx(data.creationData.waveIndex, null, data.waveDirection);
    }
}
