using System.Numerics;
using System.Runtime.CompilerServices;

namespace Nimbrel.Engine;

/// <summary>A corner of a quad. A quad's corners are listed clockwise, from the lower left.</summary>
public struct Vertex
{
    public Vector2 Position;

    /// <summary>Texture coordinates. (0, 0) is the image's upper left corner, (1, 1) the lower right one.</summary>
    public Vector2 Uv;

    /// <summary>Colour as returned by <see cref="Material.Tint"/>: premultiplied by alpha, with an alpha of 0 for additive blending.</summary>
    public Vector4 Tint;

    /// <summary>For glyphs: width of the outline, as a fraction of the distance field's range.</summary>
    public float Grow;
}

/// <summary>Quads that are drawn with one draw call.</summary>
public struct DrawCommand
{
    public Texture Texture;

    /// <summary>Null for the standard shader, which blends additively if the alpha of <see cref="Vertex.Tint"/> is 0.</summary>
    public Material? Material;

    /// <summary>Area that may be drawn to, in clip space (-1 to 1).</summary>
    public Rect Clip;

    public int FirstQuad;
    public int QuadCount;
}

/// <summary>Draw commands that share a target and a view.</summary>
public struct DrawPass
{
    /// <summary>Target that the pass draws into. Null for the window.</summary>
    public RenderTarget? Target;

    /// <summary>Colour to which the target is cleared before drawing. Null to keep its content.</summary>
    public Color? Clear;

    /// <summary>Where the finished image goes after effects have been applied to <see cref="Target"/>. Null for the window.</summary>
    public RenderTarget? Output;

    /// <summary>Transforms the pass's vertices to clip space (-1 to 1).</summary>
    public Matrix3x2 View;

    public int FirstCommand;
    public int CommandCount;
}

/// <summary>A frame as plain data: quads in drawing order, grouped into draw commands and passes.</summary>
public sealed class DrawList
{
    public static readonly Rect Everything = new(new Vector2(-1f), new Vector2(1f));

    /// <summary>The window's corners in clip space, in the order of a quad's vertices.</summary>
    private static readonly Vector2[] Corners = [new(-1f, -1f), new(-1f, 1f), new(1f, 1f), new(1f, -1f)];

    private readonly List<Rect> outerClips = [];
    private readonly List<(int Pass, int Command, int Quad)> opaque = [];
    private Vertex[] vertices = new Vertex[4 * 4096];
    private DrawCommand[] commands = new DrawCommand[256];
    private DrawPass[] passes = new DrawPass[8];
    private int quadCount;
    private int commandCount;
    private int passCount;
    private Texture? texture;
    private Material? material;
    private Rect clip = Everything;
    private bool clipChanged;

    public int QuadCount => quadCount;
    public ReadOnlySpan<Vertex> Vertices => vertices.AsSpan(0, quadCount * 4);
    public ReadOnlySpan<DrawCommand> Commands => commands.AsSpan(0, commandCount);
    public ReadOnlySpan<DrawPass> Passes => passes.AsSpan(0, passCount);

    /// <summary>The sky that fills the letterbox bars around the game. Null to keep the previous frame's sky.</summary>
    public Sprite? LetterboxSky { get; set; }

    /// <summary>Render target for the final image, or null for the window. Applies to passes that begin afterwards.</summary>
    public RenderTarget? Output { get; set; }

    /// <summary>Transforms the current pass's vertices to clip space (-1 to 1).</summary>
    public Matrix3x2 View { get; private set; } = Matrix3x2.Identity;

    public void Clear()
    {
        quadCount = commandCount = passCount = 0;
        texture = null;
        material = null;
        LetterboxSky = null;
        Output = null;
        clip = Everything;
        outerClips.Clear();
        opaque.Clear();
    }

    public void BeginPass(RenderTarget? target, in Matrix3x2 view, Color? clear = null)
    {
        if (passCount == passes.Length) Array.Resize(ref passes, passCount * 2);
        passes[passCount++] = new DrawPass { Target = target, Output = Output, View = view, Clear = clear, FirstCommand = commandCount };
        View = view;
        clip = Everything;
        outerClips.Clear();
        texture = null;
    }

    /// <summary>Clips drawing to a rectangle until <see cref="PopClip"/> is called. Earlier clip rectangles still apply.</summary>
    /// <param name="area">In the coordinate system of the vertices.</param>
    public void PushClip(in Rect area)
    {
        outerClips.Add(clip);
        var a = Vector2.Transform(area.Min, View);
        var b = Vector2.Transform(area.Max, View);
        clip = clip.Intersect(new Rect(Vector2.Min(a, b), Vector2.Max(a, b)));
        clipChanged = true;
    }

    public void PopClip()
    {
        clip = outerClips[^1];
        outerClips.RemoveAt(outerClips.Count - 1);
        clipChanged = true;
    }

    /// <summary>Returns the vertices of the given quad and all later ones, so that the caller can change them.</summary>
    public Span<Vertex> GetVerticesSince(int quad) => vertices.AsSpan(quad * 4, (quadCount - quad) * 4);

    /// <summary>Marks a quad as opaque. Quads that it hides need not be drawn.</summary>
    internal void MarkOpaque(int quad)
    {
        // Images made of several quads are not marked as opaque, since they may have gaps.
        if (quadCount == quad + 1) opaque.Add((passCount - 1, commandCount - 1, quad));
    }

    /// <summary>Drops all quads that are hidden behind an opaque quad that fills the window. Call this only when the list is complete.</summary>
    internal void DropHidden()
    {
        // Check the opaque quads only now, because WorldView and Mirror can move or fade them until the list is complete.
        var index = opaque.Count - 1;
        while (index >= 0 && !FillsWindow(opaque[index])) index--;
        if (index < 0) return;
        var cover = opaque[index];
        for (var i = 0; i <= cover.Pass; i++)
        {
            ref var pass = ref passes[i];
            // Keep passes that draw to a render target, because a later quad may show the target in front of the opaque one.
            if (pass.Output is not null) continue;
            pass.Clear = null;
            var end = Math.Min(pass.FirstCommand + pass.CommandCount, cover.Command);
            // Empty the commands instead of removing them, so that the backend still loads their textures.
            for (var j = pass.FirstCommand; j < end; j++) commands[j].QuadCount = 0;
        }
        ref var first = ref commands[cover.Command];
        first.QuadCount -= cover.Quad - first.FirstQuad;
        first.FirstQuad = cover.Quad;
    }

    private bool FillsWindow((int Pass, int Command, int Quad) entry)
    {
        ref readonly var pass = ref passes[entry.Pass];
        ref readonly var command = ref commands[entry.Command];
        if (pass.Target is not null || command.Material is not null) return false;
        if (!Reaches(command.Clip.Min, Corners[0]) || !Reaches(command.Clip.Max, Corners[2])) return false;
        for (var i = 0; i < 4; i++)
        {
            ref readonly var vertex = ref vertices[entry.Quad * 4 + i];
            if (!(vertex.Tint.W >= 1f) || !Reaches(Vector2.Transform(vertex.Position, pass.View), Corners[i])) return false;
        }
        return true;

        static bool Reaches(Vector2 point, Vector2 corner)
        {
            // A distance in clip space: less than half a pixel, even in an 8K window.
            const float Tolerance = 0.0001f;
            var distance = point * corner;
            return MathF.Min(distance.X, distance.Y) >= 1f - Tolerance;
        }
    }

    /// <summary>Adds quads and returns their vertices. The caller must fill these immediately.</summary>
    public Span<Vertex> Add(Texture texture, Material material, int quads = 1)
    {
        var shaded = material.Shader is null ? null : material;
        if (texture != this.texture || shaded != this.material || clipChanged) StartCommand(texture, shaded);
        if ((quadCount + quads) * 4 > vertices.Length) Array.Resize(ref vertices, Math.Max(vertices.Length * 2, (quadCount + quads) * 4));
        var newVertices = vertices.AsSpan(quadCount * 4, quads * 4);
        quadCount += quads;
        commands[commandCount - 1].QuadCount += quads;
        return newVertices;
    }

    /// <summary>Adds a rectangle. uvMin and uvMax are the texture coordinates of its lower left and upper right corners.</summary>
    public void Quad(Texture texture, Material material, in Matrix3x2 world, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Vector4 tint)
    {
        // An invisible quad is skipped, but its texture is loaded in case it fades in.
        var isSeen = tint != Vector4.Zero || material.Shader is not null;
        var v = Add(texture, material, isSeen ? 1 : 0);
        if (isSeen) Fill(v, world, min, max, uvMin, uvMax, tint);
    }

    /// <summary>Adds a sprite that is stretched over an area.</summary>
    public void Sprite(Sprite sprite, Material material, in Matrix3x2 world, in Rect area, in Color color) =>
        Quad(sprite.Texture, material, world, area.Min, area.Max, sprite.UvMin, sprite.UvMax, material.Tint(color));

    /// <summary>Adds a rectangle of plain colour.</summary>
    public void Box(in Matrix3x2 world, in Rect area, Color color, Material? material = null)
    {
        material ??= Material.Default;
        Quad(Texture.White, material, world, area.Min, area.Max, Vector2.Zero, Vector2.One, material.Tint(color));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal static void Fill(Span<Vertex> v, in Matrix3x2 world, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, in Vector4 tint,
        float grow = 0f)
    {
        var right = new Vector2(world.M11, world.M12) * (max.X - min.X);
        var up = new Vector2(world.M21, world.M22) * (max.Y - min.Y);
        var corner = Vector2.Transform(min, world);
        v[3] = new Vertex { Position = corner + right, Uv = new Vector2(uvMax.X, uvMin.Y), Tint = tint, Grow = grow };
        v[0] = new Vertex { Position = corner, Uv = uvMin, Tint = tint, Grow = grow };
        v[1] = new Vertex { Position = corner + up, Uv = new Vector2(uvMin.X, uvMax.Y), Tint = tint, Grow = grow };
        v[2] = new Vertex { Position = corner + right + up, Uv = uvMax, Tint = tint, Grow = grow };
    }

    private void StartCommand(Texture texture, Material? material)
    {
        if (passCount == 0) throw new InvalidOperationException("Nothing can be drawn before a pass has begun.");
        clipChanged = false;
        (this.texture, this.material) = (texture, material);
        // Continue the last command if a clip area was pushed and popped without drawing.
        if (commandCount > passes[passCount - 1].FirstCommand)
        {
            ref var last = ref commands[commandCount - 1];
            if (last.Texture == texture && last.Material == material && last.Clip == clip) return;
        }
        if (commandCount == commands.Length) Array.Resize(ref commands, commandCount * 2);
        commands[commandCount++] = new DrawCommand { Texture = texture, Material = material, Clip = clip, FirstQuad = quadCount };
        passes[passCount - 1].CommandCount++;
    }
}
