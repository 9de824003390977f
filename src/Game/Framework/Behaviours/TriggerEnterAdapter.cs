namespace PhysicAdapter;

/// <summary>Tells others what enters the colliders of its object.</summary>
public sealed class TriggerEnterAdapter : Component
{
    public Action<Collider>? onEnterTrigger;

    protected override void OnTriggerEnter(Collider other) => onEnterTrigger?.Invoke(other);
}
