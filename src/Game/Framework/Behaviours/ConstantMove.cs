namespace Vantoria.Framework;

public sealed class ConstantMove : Component
{
    public Vector2 direction;

    /// <summary>Speed in units per second.</summary>
    public float speed;

    protected override void OnUpdate() => Transform.Position += direction.Normalized * (speed * Time.Delta);
}
