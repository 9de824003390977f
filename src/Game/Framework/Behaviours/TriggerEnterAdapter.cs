namespace PhysicAdapter;

/// <summary>Forwards its object's OnTriggerEnter to a callback.</summary>
public sealed class TriggerEnterAdapter : Component
{
    public Action<Collider>? onEnterTrigger;

    protected override void OnTriggerEnter(Collider other) => onEnterTrigger?.Invoke(other);
}
