namespace GunSystem.OneForAll;

/// <summary>State of a <see cref="GunOneForAll"/> burst at the moment when it fires a bullet.</summary>
public record struct BulletCreationData
{
    public BulletData bulletData;
    public int numberBulletData;
    public int bulletDataIndex;
    public float bulletDataProgress;
    public float bulletDataAngle;

    public int numberWave;
    public int waveIndex;
    public float waveProgress;
    public float waveAngle;

    public int numberBarrel;
    public int barrelIndex;
    public float barrelProgress;
    public float barrelAngle;

    public int numberBullet;
    public int bulletIndex;
    public float bulletProgress;
    public float bulletAngle;

    public Vector2 firePosition;
    public Vector2 fireDirection;
    public float bulletSpeed;
    public Bullet? bullet;
}

public readonly record struct WaveFireEventData(BulletCreationData creationData, Vector2 waveDirection);

/// <param name="centerDirection">Direction of the fan's centre at the moment of the shot.</param>
public readonly record struct BarrelFireEventData(BulletCreationData creationData, Vector2 centerDirection);

public readonly record struct CreateOneBulletEventData(BulletCreationData creationData);

public sealed class GunOneForAllEvent
{
    /// <summary>Raised whenever a barrel starts to fire its part of a wave of bullets.</summary>
    public Listeners<WaveFireEventData> OnWaveFire { get; } = [];

    /// <summary>Raised after each bullet that a barrel fires.</summary>
    public Listeners<BarrelFireEventData> OnBarrelFire { get; } = [];

    /// <summary>Raised before each bullet is fired.</summary>
    public Listeners<CreateOneBulletEventData> OnCreateOneBullet { get; } = [];
}
