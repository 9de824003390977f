namespace Vantoria.Framework;

/// <summary>Lets the picture of a beam run along it.</summary>
public sealed class LaserMaterialOffset : Component
{
    public required LineRenderer laser;

    /// <summary>Pictures a second.</summary>
    public float offsetSpeed = 10f;

    public bool use;

    // The picture repeats, so only the fraction counts, and that stays exact.
    protected override void OnUpdate()
    {
        if (use) laser.TextureOffset = (laser.TextureOffset + Time.Delta * offsetSpeed) % 1f;
    }
}
