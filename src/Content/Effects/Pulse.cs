namespace Vantoria.Content.Effects;

/// <summary>Breathes: its object swells and shrinks a little.</summary>
public sealed class Pulse : Component
{
    public float amount = 0.04f;

    /// <summary>Times a second.</summary>
    public float rate = 1.6f;

    protected override void OnUpdate() => Transform.LocalScale = new Vector2(1f + amount * MathF.Sin(MathF.Tau * rate * Time.Now));
}
