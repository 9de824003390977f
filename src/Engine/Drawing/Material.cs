using System.Numerics;

namespace Nimbrel.Engine;

public enum BlendMode { Normal, Additive }

/// <summary>How a surface is drawn: a blend mode, and for special looks a shader from assets/Shaders with its parameters.</summary>
public sealed class Material
{
    private static int lastId;
    private readonly Dictionary<string, Vector4> values = [];
    private readonly Dictionary<string, Texture> textures = [];

    public static Material Default { get; } = new();

    /// <summary>Adds light instead of covering.</summary>
    public static Material Additive { get; } = new() { Blend = BlendMode.Additive };

    public int Id { get; } = Interlocked.Increment(ref lastId);

    public BlendMode Blend { get; init; }

    /// <summary>The shader's file name without extension; none draws the picture as it is.</summary>
    public string? Shader { get; init; }

    public IReadOnlyDictionary<string, Vector4> Values => values;
    public IReadOnlyDictionary<string, Texture> Textures => textures;

    /// <summary>Grows with every change of a parameter.</summary>
    public int Version { get; private set; }

    public void Set(string name, float value) => Set(name, new Vector4(value, 0f, 0f, 0f));

    public void Set(string name, Color value) => Set(name, (Vector4)value);

    public void Set(string name, Vector4 value)
    {
        values[name] = value;
        Version++;
    }

    public void Set(string name, Texture value)
    {
        textures[name] = value;
        Version++;
    }

    public float GetFloat(string name) => values.TryGetValue(name, out var value) ? value.X : 0f;

    /// <summary>The colour as vertices carry it: multiplied by its alpha, which is 0 where light is added.</summary>
    public Vector4 Tint(in Color color) =>
        new(color.R * color.A, color.G * color.A, color.B * color.A, Blend == BlendMode.Additive ? 0f : color.A);
}
