namespace Nimbrel.Engine;

/// <summary>A value that changes along a line or over a particle's life, interpolated between evenly spaced values.</summary>
public sealed class Curve(params float[] values)
{
    public static Curve One { get; } = new(1f);

    /// <summary>Rises linearly from 0 to 1.</summary>
    public static Curve Linear { get; } = new(0f, 1f);

    /// <summary>Rises from 0 to 1, slowly at both ends.</summary>
    public static Curve EaseInOut { get; } = new([.. Enumerable.Range(0, 65).Select(i => i / 64f).Select(t => t * t * (3f - 2f * t))]);

    /// <summary>Returns the value at a position on the curve, from 0 (start) to 1 (end).</summary>
    public float At(float fraction)
    {
        var position = Math.Clamp(fraction, 0f, 1f) * (values.Length - 1);
        var index = (int)position;
        return index + 1 >= values.Length ? values[^1] : values[index] + (values[index + 1] - values[index]) * (position - index);
    }

    public static implicit operator Curve(float value) => new(value);
}
