namespace Vantoria.Framework;

/// <summary>Scrolls the texture of a laser beam.</summary>
public sealed class LaserMaterialOffset : Component
{
    public required LineRenderer laser;

    /// <summary>Scroll speed in texture lengths per second.</summary>
    public float offsetSpeed = 10f;

    public bool use;

    // Keeps only the fractional part of the offset, since a growing number would lose precision over time.
    protected override void OnUpdate()
    {
        if (use) laser.TextureOffset = (laser.TextureOffset + Time.Delta * offsetSpeed) % 1f;
    }
}
