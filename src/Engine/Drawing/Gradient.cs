namespace Nimbrel.Engine;

/// <summary>A colour that changes along a line or over a life, through colours at even distances.</summary>
public sealed class Gradient(params Color[] colors)
{
    public static Gradient White { get; } = new(Color.White);

    public Color At(float part)
    {
        var at = Math.Clamp(part, 0f, 1f) * (colors.Length - 1);
        var below = (int)at;
        return below + 1 >= colors.Length ? colors[^1] : Color.Lerp(colors[below], colors[below + 1], at - below);
    }

    public static implicit operator Gradient(Color color) => new(color);
}
