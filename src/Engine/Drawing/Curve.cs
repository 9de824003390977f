namespace Nimbrel.Engine;

/// <summary>A number that changes along a line or over a life, through values at even distances.</summary>
public sealed class Curve(params float[] values)
{
    public static Curve One { get; } = new(1f);

    /// <summary>As much as the time: 0 at the begin, 1 at the end.</summary>
    public static Curve Linear { get; } = new(0f, 1f);

    /// <summary>From 0 to 1, slow at both ends.</summary>
    public static Curve EaseInOut { get; } = new([.. Enumerable.Range(0, 65).Select(i => i / 64f).Select(t => t * t * (3f - 2f * t))]);

    /// <summary>The value at a part from 0 to 1.</summary>
    public float At(float part)
    {
        var at = Math.Clamp(part, 0f, 1f) * (values.Length - 1);
        var below = (int)at;
        return below + 1 >= values.Length ? values[^1] : values[below] + (values[below + 1] - values[below]) * (at - below);
    }

    public static implicit operator Curve(float value) => new(value);
}
