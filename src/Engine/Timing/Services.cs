namespace Nimbrel.Engine;

/// <summary>The calendar. Tests may set it to next Tuesday.</summary>
public static class Clock
{
    public static TimeProvider Source { get; set; } = TimeProvider.System;

    public static DateTime Now => Source.GetLocalNow().DateTime;
    public static DateTime UtcNow => Source.GetUtcNow().UtcDateTime;
    public static DateTime Today => Now.Date;
}

/// <summary>The game's one source of chance. Seed it, and every draw repeats.</summary>
public static class Rng
{
    public static Random Source { get; set; } = new();

    /// <summary>From 0 to 1, both included.</summary>
    public static float Value => (float)(Source.Next() / (double)(int.MaxValue - 1));

    /// <summary>A whole number from min up to, but without, max; min when they are equal.</summary>
    public static int Range(int min, int max) => min == max ? min : max > min ? Source.Next(min, max) : Source.Next(max + 1, min + 1);

    /// <summary>A number between the two, both included.</summary>
    public static float Range(float min, float max) => min + (max - min) * Value;

    public static void Seed(int seed) => Source = new Random(seed);
}
