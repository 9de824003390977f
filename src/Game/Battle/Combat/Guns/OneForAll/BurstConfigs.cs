namespace GunSystem.OneForAll;

/// <summary>The first level of a burst: the gun's rows.</summary>
public sealed class BulletDataConfig
{
    public float restTimeBetweenBulletData;
    public bool parallel;
}

/// <summary>The second level: how often each row is fired.</summary>
public sealed class WaveConfig
{
    public int numberWave = 1;
    public float restTimeBetweenWave;
    public bool parallel;
}

/// <summary>The third level: the fan of each wave.</summary>
public sealed class BarrelConfig
{
    public int numberBarrel = 5;
    public float restTimeBetweenBarrel;
    public bool parallel = true;
    public float fromAngle = -45f;
    public float toAngle = 45f;

    /// <summary>Sweeps the barrels while their bullets leave.</summary>
    public GunRotateConfig rotateConfig = new();

    public OffsetConfig offsetConfig = new();

    public float EvaluateAngle(float progress) => fromAngle + Math.Clamp(progress, 0f, 1f) * (toAngle - fromAngle);
}

/// <summary>The fourth level: what each barrel fires, one bullet after another.</summary>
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

/// <summary>What a barrel's later bullets fly faster by.</summary>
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

/// <summary>Where the barrels stand beside the row's muzzle.</summary>
public sealed class OffsetConfig
{
    /// <summary>Offsets are in the gun's space and not in the world's.</summary>
    public bool relativeWithTransform = true;

    /// <summary>Offsets turn with the shot.</summary>
    public bool relativeWithRotateConfig;

    /// <summary>One for each barrel.</summary>
    public List<Vector2> listOffset = [];

    public bool enableRandomOffset;

    /// <summary>The full size of the box that random offsets come from.</summary>
    public Vector2 randomOffsetRange = new(0.3f);

    public Vector2 GetOffset(int index)
    {
        var offset = index >= 0 && index < listOffset.Count ? listOffset[index] : Vector2.Zero;
        if (!enableRandomOffset) return offset;
        var half = randomOffsetRange / 2f;
        return offset + new Vector2(Rng.Range(-half.X, half.X), Rng.Range(-half.Y, half.Y));
    }
}
