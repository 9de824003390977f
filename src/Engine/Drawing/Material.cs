using System.Numerics;

namespace Nimbrel.Engine;

public enum BlendMode { Normal, Additive }

/// <summary>A shader parameter of one to four numbers.</summary>
public readonly record struct MaterialValue(Vector4 Value, int Size);

/// <summary>How a surface is drawn: a blend mode, and for special looks a shader from assets/Shaders with its parameters.</summary>
public sealed class Material
{
    private static int lastId;
    private readonly Dictionary<string, MaterialValue> values = [];
    private readonly Dictionary<string, Texture> textures = [];

    public static Material Default { get; } = new();

    /// <summary>Adds light instead of covering.</summary>
    public static Material Additive { get; } = new() { Blend = BlendMode.Additive };

    public int Id { get; } = Interlocked.Increment(ref lastId);

    public BlendMode Blend { get; init; }

    /// <summary>The shader's file name without extension, and with ":2" its pass 2; none draws the picture as it is.</summary>
    public string? Shader { get; init; }

    /// <summary>For the backend; change them with Set.</summary>
    public Dictionary<string, MaterialValue> Values => values;
    public Dictionary<string, Texture> Textures => textures;

    public void Set(string name, float value) => values[name] = new MaterialValue(new Vector4(value, 0f, 0f, 0f), 1);
    public void Set(string name, Color value) => values[name] = new MaterialValue(value, 4);
    public void Set(string name, Texture value) => textures[name] = value;

    public float GetFloat(string name) => values.TryGetValue(name, out var found) ? found.Value.X : 0f;

    /// <summary>The same look with parameters of its own.</summary>
    public Material Copy()
    {
        var copy = new Material { Blend = Blend, Shader = Shader };
        foreach (var (name, value) in values) copy.values[name] = value;
        foreach (var (name, texture) in textures) copy.textures[name] = texture;
        return copy;
    }

    /// <summary>The colour as vertices carry it: multiplied by its alpha, which is 0 where light is added.</summary>
    public Vector4 Tint(in Color color) =>
        new(color.R * color.A, color.G * color.A, color.B * color.A, Blend == BlendMode.Additive ? 0f : color.A);
}
