namespace GameDataTable;

/// <summary>One bullet of a gun's shot: where it leaves the gun, in which direction, how hard it hits and how fast it flies.</summary>
public sealed class BulletData
{
    /// <summary>Seconds between two shots.</summary>
    public float fireRate;

    /// <summary>Where the bullet starts, seen from the gun.</summary>
    public float posX, posY, posZ;

    /// <summary>Degrees from the gun's up direction; positive turns counter-clockwise.</summary>
    public float angleZ;

    public float physicDamage;
    public float speed;

    /// <summary>Width of the shot, for beams.</summary>
    public float size;

    /// <summary>Seconds that one shot of a beam lasts.</summary>
    public float fireDuration;

    public Vector2 GetLocalPosition() => new(posX, posY);

    public Vector2 GetWorldPosition(Transform parent) => parent.TransformPoint(GetLocalPosition());

    public Vector2 GetDirectionUp(Transform parent) => parent.Up.Rotated(angleZ);
}
