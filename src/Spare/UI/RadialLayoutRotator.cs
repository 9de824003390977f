namespace Vantoria.UI;

/// <summary>Lets what stands in a circle go round.</summary>
public sealed class RadialLayoutRotator : Component
{
    public required RadialLayout radialLayout;

    /// <summary>Degrees a second.</summary>
    public float rotationSpeed = 5f;

    protected override void OnUpdate()
    {
        var angle = Time.Now * rotationSpeed % 360f;
        radialLayout.StartAngle = angle < 0f ? angle + 360f : angle;
    }
}
