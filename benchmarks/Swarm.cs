namespace Vantoria.Benchmarks;

/// <summary>The scene of all contact benchmarks: 5,000 bullets fly through 60 targets.</summary>
public static class Swarm
{
    public const int Bullets = 5000;
    public const int Targets = 60;
    public const float BulletRadius = 0.1f;
    public const float TargetRadius = 0.35f;
    public const float Step = 0.02f;

    public static readonly Vector2 HalfSize = new(4.6f, 7.4f);

    /// <summary>Returns random positions and velocities for moving objects. They are the same on every call.</summary>
    public static IEnumerable<(Vector2 Position, Vector2 Velocity)> Create(int count, float speed)
    {
        var random = new Random(7);
        for (var i = 0; i < count; i++)
        {
            var position = new Vector2(random.NextSingle() * 2f - 1f, random.NextSingle() * 2f - 1f) * HalfSize;
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            yield return (position, new Vector2(cos, sin) * speed);
        }
    }

    public static bool IsOutside(Vector2 position) => MathF.Abs(position.X) > HalfSize.X || MathF.Abs(position.Y) > HalfSize.Y;

    /// <summary>Returns the opposite position, where a body that has left the area enters it again.</summary>
    public static Vector2 WrapAround(Vector2 position) => Vector2.Clamp(-position, -HalfSize, HalfSize);
}
