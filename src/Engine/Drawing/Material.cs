using System.Numerics;

namespace Nimbrel.Engine;

public enum BlendMode { Normal, Additive }

/// <summary>A shader parameter of one to four floats.</summary>
public readonly record struct MaterialValue(Vector4 Value, int Size);

/// <summary>Blend mode and optional shader of a renderer, with the shader's parameters.</summary>
public sealed class Material
{
    private static int lastId;
    private readonly Dictionary<string, MaterialValue> values = [];
    private readonly Dictionary<string, Texture> textures = [];

    public static Material Default { get; } = new();

    /// <summary>Material that adds its colour to the background instead of covering it.</summary>
    public static Material Additive { get; } = new() { Blend = BlendMode.Additive };

    public int Id { get; } = Interlocked.Increment(ref lastId);

    public BlendMode Blend { get; init; }

    /// <summary>The shader's file name without extension, followed by ":2" for the shader's second pass. Null for the default shader.</summary>
    public string? Shader { get; init; }

    /// <summary>Shader parameters for the backend. Use Set to change them.</summary>
    public Dictionary<string, MaterialValue> Values => values;
    public Dictionary<string, Texture> Textures => textures;

    public void Set(string name, float value) => values[name] = new MaterialValue(new Vector4(value, 0f, 0f, 0f), 1);
    public void Set(string name, Color value) => values[name] = new MaterialValue(value, 4);
    public void Set(string name, Texture value) => textures[name] = value;

    /// <summary>Sets a vec4 to the texture coordinates of the sprite's lower left and upper right corner.</summary>
    public void SetArea(string name, Sprite sprite) => Set(name, new Color(sprite.UvMin.X, sprite.UvMin.Y, sprite.UvMax.X, sprite.UvMax.Y));

    public float GetFloat(string name) => values.TryGetValue(name, out var found) ? found.Value.X : 0f;

    /// <summary>Returns a copy whose parameters can be changed independently.</summary>
    public Material Copy()
    {
        var copy = new Material { Blend = Blend, Shader = Shader };
        foreach (var (name, value) in values) copy.values[name] = value;
        foreach (var (name, texture) in textures) copy.textures[name] = texture;
        return copy;
    }

    /// <summary>Returns the premultiplied vertex colour, with an alpha of 0 for additive blending.</summary>
    public Vector4 Tint(in Color color) =>
        new(color.R * color.A, color.G * color.A, color.B * color.A, Blend == BlendMode.Additive ? 0f : color.A);
}
