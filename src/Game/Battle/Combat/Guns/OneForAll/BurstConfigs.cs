namespace GunSystem.OneForAll;

/// <summary>Determines whether a <see cref="GunOneForAll"/> fires the rows of its bullet data in parallel or one after another.</summary>
public sealed class BulletDataConfig
{
    public float restTimeBetweenBulletData;
    public bool parallel;
}

/// <summary>Settings for the waves of bullets that a <see cref="GunOneForAll"/> fires, one after another or in parallel.</summary>
public sealed class WaveConfig
{
    public int numberWave = 1;
    public float restTimeBetweenWave;
    public bool parallel;
}

/// <summary>Settings for the barrels of a <see cref="GunOneForAll"/>. The barrels form a fan.</summary>
public sealed class BarrelConfig
{
    public int numberBarrel = 5;
    public float restTimeBetweenBarrel;
    public bool parallel = true;
    public float fromAngle = -45f;
    public float toAngle = 45f;

    /// <summary>Rotation of the barrels while they fire.</summary>
    public GunRotateConfig rotateConfig = new();

    public OffsetConfig offsetConfig = new();

    public float EvaluateAngle(float progress) => fromAngle + Math.Clamp(progress, 0f, 1f) * (toAngle - fromAngle);
}

/// <summary>Settings for the bullets that a barrel of a <see cref="GunOneForAll"/> fires one after another.</summary>
public sealed class BulletConfig
{
    public int numberBullet = 5;
    public float restTimeBetweenBullet = 0.1f;
    public GunIncreaseSpeedConfig increaseSpeedConfig = new();
}

public enum GunIncreaseSpeedMode
{
    None = 0,
    Normal = 1,
    Random = 2,
}

/// <summary>Extra speed of a barrel's bullets. It grows from bullet to bullet or is random.</summary>
public sealed class GunIncreaseSpeedConfig
{
    public GunIncreaseSpeedMode increaseSpeedMode;
    public float increaseSpeed;
    public Curve increaseSpeedEase = Curve.Linear;

    public float EvaluateIncreaseSpeed(float progress)
    {
        switch (increaseSpeedMode)
        {
            case GunIncreaseSpeedMode.None:
                return 0f;
            case GunIncreaseSpeedMode.Normal:
                return increaseSpeed * Math.Clamp(increaseSpeedEase.At(progress), 0f, 1f);
            case GunIncreaseSpeedMode.Random:
                return Rng.Range(0f, increaseSpeed);
            default:
                Log.Error($"Chưa code increase speed mode này: {increaseSpeedMode}");
                return 0f;
        }
    }
}

/// <summary>Offsets of the barrels, relative to the muzzle position that the bullet data defines.</summary>
public sealed class OffsetConfig
{
    /// <summary>True if offsets are in the gun's local space, false if they are in world space.</summary>
    public bool relativeWithTransform = true;

    /// <summary>True if offsets rotate with the direction of the shot.</summary>
    public bool relativeWithRotateConfig;

    /// <summary>Position of each barrel relative to the gun's muzzle.</summary>
    public List<Vector2> listOffset = [];

    public bool enableRandomOffset;

    /// <summary>Full width and height of the area for random offsets.</summary>
    public Vector2 randomOffsetRange = new(0.3f);

    public Vector2 GetOffset(int index)
    {
        var offset = index >= 0 && index < listOffset.Count ? listOffset[index] : Vector2.Zero;
        if (!enableRandomOffset) return offset;
        var half = randomOffsetRange / 2f;
        return offset + new Vector2(Rng.Range(-half.X, half.X), Rng.Range(-half.Y, half.Y));
    }
}
