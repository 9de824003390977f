namespace GameDataTable;

/// <summary>Settings of one of the bullets that a gun fires with each shot.</summary>
public sealed class BulletData
{
    /// <summary>Seconds between two shots, not shots per second. Only the value of the gun's first bullet is used.</summary>
    public float fireRate;

    /// <summary>Start position relative to the gun.</summary>
    public float posX, posY, posZ;

    /// <summary>Angle in degrees from the gun's up direction, counter-clockwise.</summary>
    public float angleZ;

    public float physicDamage;
    public float speed;

    /// <summary>Width of a beam or lightning bolt. Guns that fire bullets ignore this value.</summary>
    public float size;

    /// <summary>Seconds that the shield lasts, for guns that create a shield. Other guns ignore this value.</summary>
    public float fireDuration;

    public Vector2 GetLocalPosition() => new(posX, posY);

    public Vector2 GetWorldPosition(Transform parent) => parent.TransformPoint(GetLocalPosition());

    public Vector2 GetDirectionUp(Transform parent) => parent.Up.Rotated(angleZ);
}
