namespace Helpers;

/// <summary>Rotates its object at a constant speed, which is chosen at random.</summary>
public sealed class AutoRotateAdvanced : Component
{
    private float rotateSpeed;

    /// <summary>Lower limit of the random speed, in degrees per second.</summary>
    public float minSpeed = 40f;
    public float maxSpeed = 50f;

    public bool randomReverseSpeed = true;
    public bool randomStartRotation = true;

    protected override void OnEnabled()
    {
        rotateSpeed = Rng.Range(minSpeed, maxSpeed);
        if (randomReverseSpeed && !EngineHelper.RandomPercent(50)) rotateSpeed = -rotateSpeed;
        if (randomStartRotation) Transform.LocalRotation = Rng.Range(0, 360);
    }

    protected override void OnUpdate() => Transform.LocalRotation += rotateSpeed * Time.Delta;
}
