using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Triangles with a picture on them. Places in the picture run from its lower left corner (0, 0) to its upper right one (1, 1).</summary>
public sealed class Mesh
{
    public Vector2[] Points { get; set; } = [];
    public Vector2[] Uvs { get; set; } = [];

    /// <summary>One a point, or none for white.</summary>
    public Color[] Colors { get; set; } = [];

    /// <summary>Three points a triangle.</summary>
    public int[] Triangles { get; set; } = [];
}

/// <summary>Shows a mesh where its object stands.</summary>
public sealed class MeshRenderer : Renderer
{
    public Mesh? Mesh { get; set; }
    public Sprite? Sprite { get; set; }
    public Color Color { get; set; } = Color.White;

    protected internal override void Draw(DrawList list)
    {
        if (Mesh is not { Triangles.Length: > 0 } mesh) return;
        var texture = Sprite?.Texture ?? Texture.White;
        var (uvMin, uvMax) = Sprite is { } sprite ? (sprite.UvMin, sprite.UvMax) : (Vector2.Zero, Vector2.One);
        ref readonly var place = ref Transform.World;
        var v = list.Add(texture, Material, mesh.Triangles.Length / 3);
        for (var triangle = 0; triangle < mesh.Triangles.Length / 3; triangle++)
        {
            for (var corner = 0; corner < 3; corner++)
            {
                var point = mesh.Triangles[triangle * 3 + corner];
                v[triangle * 4 + corner] = new Vertex
                {
                    Position = Vector2.Transform(mesh.Points[point], place),
                    Uv = mesh.Uvs.Length > 0 ? uvMin + mesh.Uvs[point] * (uvMax - uvMin) : uvMin,
                    Tint = Material.Tint(mesh.Colors.Length > 0 ? mesh.Colors[point] * Color : Color),
                };
            }
            // A quad whose last corners are one point is a triangle.
            v[triangle * 4 + 3] = v[triangle * 4 + 2];
        }
    }
}
