namespace Nimbrel.Engine;

/// <summary>A colour that changes along a line or over a particle's life, interpolated between evenly spaced colours.</summary>
public sealed class Gradient(params Color[] colors)
{
    public static Gradient White { get; } = new(Color.White);

    public Color At(float fraction)
    {
        var position = Math.Clamp(fraction, 0f, 1f) * (colors.Length - 1);
        var index = (int)position;
        return index + 1 >= colors.Length ? colors[^1] : Color.Lerp(colors[index], colors[index + 1], position - index);
    }

    public static implicit operator Gradient(Color color) => new(color);
}
