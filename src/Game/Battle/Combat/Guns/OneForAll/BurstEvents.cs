namespace GunSystem.OneForAll;

/// <summary>All that a burst knows about one bullet. Each level fills its own part and hands a copy down.</summary>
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

/// <param name="centerDirection">Where the middle of the fan points at this moment.</param>
public readonly record struct BarrelFireEventData(BulletCreationData creationData, Vector2 centerDirection);

public readonly record struct CreateOneBulletEventData(BulletCreationData creationData);

public sealed class GunOneForAllEvent
{
    /// <summary>Once for each barrel of a wave, when that barrel begins.</summary>
    public Listeners<WaveFireEventData> OnWaveFire { get; } = [];

    /// <summary>After each bullet.</summary>
    public Listeners<BarrelFireEventData> OnBarrelFire { get; } = [];

    /// <summary>Before each bullet is sent off.</summary>
    public Listeners<CreateOneBulletEventData> OnCreateOneBullet { get; } = [];
}
