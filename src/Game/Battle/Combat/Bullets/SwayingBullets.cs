namespace Vantoria.Battle;

/// <summary>Swings its heading from side to side around the direction of the shot.</summary>
public class BulletSine : SteeredBullet
{
    private float fireAngle;

    /// <summary>Radians a second.</summary>
    public float frequency = 5f;

    /// <summary>Degrees to each side; it begins on this one.</summary>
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

/// <summary>Turns slowly one way and back again.</summary>
public class BulletSineSpecial : SteeredBullet
{
    /// <summary>Degrees a second at the widest of the swing.</summary>
    public float rotateSpeed;

    protected override void Steer(float step)
    {
        Transform.Rotation += rotateSpeed * MathF.Sin(FlightTime) * step;
        FlyAhead(bulletSpeed);
    }
}

/// <summary>Curls steadily.</summary>
public class CurveBullet : SteeredBullet
{
    /// <summary>Degrees a second.</summary>
    public float rotateSpeed = 15f;

    protected internal override void TakeSettingsOf(Bullet original) => rotateSpeed = ((CurveBullet)original).rotateSpeed;

    protected override void Steer(float step)
    {
        Transform.Rotation += rotateSpeed * step;
        FlyAhead(bulletSpeed);
    }
}

/// <summary>Turns once at the edge of the play area, toward a point inside.</summary>
public class BulletReflectionToPointInScreen : SteeredBullet
{
    private bool reflected;

    /// <summary>Parts of the play area's width and height, from its bottom left corner.</summary>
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
        var point = screen.BottomLeft + screen.BoxSizeInWorld * convergencePoint;
        rigidbody2D.Velocity = (point - Transform.Position).Normalized * (bulletSpeed * bulletSpeedModifier);
    }
}
