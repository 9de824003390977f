using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>The game's random numbers. After a call to <see cref="Seed"/>, they are the same in every run.</summary>
public static class Rng
{
    public static Random Source { get; set; } = new();

    /// <summary>Random numbers for effects and sounds. They have their own source, so that seeded battles stay repeatable.</summary>
    public static Random ForEffects { get; private set; } = new(1);

    static Rng() => Statics.OnReset(() => ForEffects = new Random(1));

    /// <summary>Random number from 0 to 1, both inclusive.</summary>
    public static float Value => (float)(Source.Next() / (double)(int.MaxValue - 1));

    /// <summary>Returns a random integer from min (inclusive) to max (exclusive), or min if they are equal.</summary>
    public static int Range(int min, int max) => min == max ? min : max > min ? Source.Next(min, max) : Source.Next(max + 1, min + 1);

    /// <summary>Returns a random number from min to max, both inclusive.</summary>
    public static float Range(float min, float max) => min + (max - min) * Value;

    /// <summary>Returns a random point in a circle around the origin, uniformly distributed.</summary>
    public static Vector2 InCircle(float radius) => Vector2.UnitY.Rotated(Range(0f, 360f)) * (radius * MathF.Sqrt(Value));

    public static void Seed(int seed) => Source = new Random(seed);
}

/// <summary>A range from which effects and sounds pick a random number.</summary>
public readonly record struct FloatRange(float Low, float High)
{
    public static implicit operator FloatRange(float value) => new(value, value);
    public static implicit operator FloatRange((float Low, float High) ends) => new(ends.Low, ends.High);

    public float Draw() => Low == High ? Low : Low + (High - Low) * Rng.ForEffects.NextSingle();
}
