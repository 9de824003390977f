namespace Vantoria.UI;

public sealed class RadialLayoutRotator : Component
{
    public required RadialLayout radialLayout;

    /// <summary>Rotation speed in degrees per second.</summary>
    public float rotationSpeed = 5f;

    protected override void OnUpdate()
    {
        var angle = Time.Now * rotationSpeed % 360f;
        radialLayout.StartAngle = angle < 0f ? angle + 360f : angle;
    }
}
