namespace Vantoria.Battle;

/// <summary>Bullet whose heading swings from side to side around the direction of the shot.</summary>
public class BulletSine : SteeredBullet
{
    private float fireAngle;

    /// <summary>Angular frequency of the swing, in radians per second.</summary>
    public float frequency = 5f;

    /// <summary>Maximum swing to each side in degrees. The bullet starts at this angle.</summary>
    public float startAngle = 45f;

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        fireAngle = Transform.Rotation;
    }

    protected override void Steer(float step)
    {
        Transform.Rotation = fireAngle + startAngle * MathF.Cos(FlightTime * frequency);
        FlyAhead(bulletSpeed);
    }
}

/// <summary>Bullet that turns slowly to one side and back again.</summary>
public class BulletSineSpecial : SteeredBullet
{
    /// <summary>Highest turn rate in degrees per second.</summary>
    public float rotateSpeed;

    protected override void Steer(float step)
    {
        Transform.Rotation += rotateSpeed * MathF.Sin(FlightTime) * step;
        FlyAhead(bulletSpeed);
    }
}

/// <summary>Bullet that flies in a curve with a constant turn rate.</summary>
public class CurveBullet : SteeredBullet
{
    /// <summary>Turn rate in degrees per second.</summary>
    public float rotateSpeed = 15f;

    protected internal override void RestoreSettings(Bullet prototype) => rotateSpeed = ((CurveBullet)prototype).rotateSpeed;

    protected override void Steer(float step)
    {
        Transform.Rotation += rotateSpeed * step;
        FlyAhead(bulletSpeed);
    }
}

/// <summary>Bullet that is reflected once at the edge of the play area, towards a given point.</summary>
public class BulletReflectionToPointInScreen : SteeredBullet
{
    private bool reflected;

    /// <summary>Target of the reflected bullet, as a fraction of the play area from its bottom left corner.</summary>
    public Vector2 convergencePoint = new(0.5f, 0.3f);

    public float bulletRadius = 0.1f;

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        reflected = false;
    }

    protected override void Steer(float step)
    {
        if (reflected || ScreenInWorld.Instance is var screen && screen.IsInScreen(Transform.Position, bulletRadius)) return;
        reflected = true;
        Log.Info("reflect");
        var point = screen.BottomLeft + screen.BoxSizeInWorld * convergencePoint;
        rigidbody2D.Velocity = (point - Transform.Position).Normalized * (bulletSpeed * bulletSpeedModifier);
    }
}
