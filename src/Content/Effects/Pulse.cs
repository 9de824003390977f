namespace Vantoria.Content.Effects;

/// <summary>Makes its object grow and shrink slightly in a steady rhythm.</summary>
public sealed class Pulse : Component
{
    public float amount = 0.04f;

    /// <summary>Pulses per second.</summary>
    public float rate = 1.6f;

    protected override void OnUpdate() => Transform.LocalScale = new Vector2(1f + amount * MathF.Sin(MathF.Tau * rate * Time.Now));
}
