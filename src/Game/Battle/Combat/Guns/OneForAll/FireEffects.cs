namespace GunSystem.OneForAll;

/// <summary>Base class for components that play sounds and muzzle flashes for the <see cref="GunOneForAll"/> on the same object.</summary>
public abstract class GunOneForAllFireFx : Component
{
    private int lastFramePlaySfx = -999;

    public SoundData? fireSfx;
    public List<ParticleEmitter?> listFireVfx = [];

    /// <summary>Direction in the effect's local space that is aligned with the shot.</summary>
    public Vector2 fireVfxAxis = Vector2.UnitY;

    protected GunOneForAll gunOneForAll => Object.Require<GunOneForAll>();

    /// <summary>Returns true on the first call in each frame.</summary>
    protected static bool IsFirstInFrame(ref int lastFrame)
    {
        if (lastFrame == Time.FrameCount) return false;
        lastFrame = Time.FrameCount;
        return true;
    }

    protected void PlaySfx()
    {
        if (IsFirstInFrame(ref lastFramePlaySfx)) fireSfx?.PlayIfNotInFrame(Transform.Position);
    }

    /// <param name="position">Position of the effect. If null, the effect stays where it is.</param>
    protected void PlayVfx(int index, Vector2? position, Vector2 direction)
    {
        if (index >= listFireVfx.Count || listFireVfx[index] is not { } effect) return;
        if (position is { } worldPosition) effect.Transform.Position = worldPosition;
        effect.Transform.Rotation = fireVfxAxis.AngleTo(direction);
        effect.Play();
    }

    protected void PlayVfxOfBarrel(in BulletCreationData shot) => PlayVfx(shot.barrelIndex, shot.firePosition, shot.fireDirection);
}

/// <summary>Plays one muzzle flash for all barrels or one for each, depending on <see cref="fireVfxMode"/>.</summary>
public sealed class GunOneForAllFireFxHybrid : GunOneForAllFireFx
{
    public enum FireVfxMode
    {
        OneBarrelFireOneVfx = 0,
        AllBarrelFireOneVfx = 1,
    }

    private int lastFramePlayVfx = -999;

    public FireVfxMode fireVfxMode = FireVfxMode.AllBarrelFireOneVfx;

    protected override void OnWake() => gunOneForAll.Events.OnBarrelFire.AddListener(OnBarrelFire);

    private void OnBarrelFire(BarrelFireEventData data)
    {
        PlaySfx();
        if (fireVfxMode == FireVfxMode.OneBarrelFireOneVfx) PlayVfxOfBarrel(data.creationData);
        else if (IsFirstInFrame(ref lastFramePlayVfx)) PlayVfx(0, data.creationData.firePosition, data.centerDirection);
    }
}
