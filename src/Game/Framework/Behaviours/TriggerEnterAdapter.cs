namespace PhysicAdapter;

/// <summary>Forwards OnTriggerEnter of its object to a callback.</summary>
public sealed class TriggerEnterAdapter : Component
{
    public Action<Collider>? onEnterTrigger;

    protected override void OnTriggerEnter(Collider other) => onEnterTrigger?.Invoke(other);
}
