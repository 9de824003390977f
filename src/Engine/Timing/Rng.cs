using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>The game's one source of chance. Seed it, and every draw repeats.</summary>
public static class Rng
{
    public static Random Source { get; set; } = new();

    /// <summary>For what is only seen or heard: one more spark must not change how a recorded battle ends.</summary>
    public static Random Looks { get; private set; } = new(1);

    static Rng() => Statics.OnReset(() => Looks = new Random(1));

    /// <summary>From 0 to 1, both included.</summary>
    public static float Value => (float)(Source.Next() / (double)(int.MaxValue - 1));

    /// <summary>A whole number from min up to, but without, max; min when they are equal.</summary>
    public static int Range(int min, int max) => min == max ? min : max > min ? Source.Next(min, max) : Source.Next(max + 1, min + 1);

    /// <summary>A number between the two, both included.</summary>
    public static float Range(float min, float max) => min + (max - min) * Value;

    /// <summary>A point of the circle around zero, each as likely as any other.</summary>
    public static Vector2 InCircle(float radius) => Vector2.UnitY.Rotated(Range(0f, 360f)) * (radius * MathF.Sqrt(Value));

    public static void Seed(int seed) => Source = new Random(seed);
}

/// <summary>A number for looks and sounds, drawn between two ends. A plain number has no spread.</summary>
public readonly record struct FloatRange(float Low, float High)
{
    public static implicit operator FloatRange(float value) => new(value, value);
    public static implicit operator FloatRange((float Low, float High) ends) => new(ends.Low, ends.High);

    public float Draw() => Low == High ? Low : Low + (High - Low) * Rng.Looks.NextSingle();
}
