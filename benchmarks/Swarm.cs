namespace Vantoria.Benchmarks;

/// <summary>The scene that all contact figures share: 5,000 bullets fly in all directions through 60 targets, and come back in at the other side.</summary>
public static class Swarm
{
    public const int Bullets = 5000;
    public const int Targets = 60;
    public const float BulletRadius = 0.1f;
    public const float TargetRadius = 0.35f;
    public const float Step = 0.02f;

    public static readonly Vector2 Half = new(4.6f, 7.4f);

    /// <summary>Places and velocities, the same on every call.</summary>
    public static IEnumerable<(Vector2 Position, Vector2 Velocity)> Of(int count, float speed)
    {
        var random = new Random(7);
        for (var i = 0; i < count; i++)
        {
            var at = new Vector2(random.NextSingle() * 2f - 1f, random.NextSingle() * 2f - 1f) * Half;
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            yield return (at, new Vector2(cos, sin) * speed);
        }
    }

    public static bool IsOut(Vector2 at) => MathF.Abs(at.X) > Half.X || MathF.Abs(at.Y) > Half.Y;

    /// <summary>The same way, seen from the other side.</summary>
    public static Vector2 Back(Vector2 at) => Vector2.Clamp(-at, -Half, Half);
}
