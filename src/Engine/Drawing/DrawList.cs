using System.Numerics;
using System.Runtime.CompilerServices;

namespace Nimbrel.Engine;

/// <summary>One corner of what is drawn.</summary>
public struct Vertex
{
    public Vector2 Position;

    /// <summary>From the picture's upper left corner to its lower right one, 0 to 1.</summary>
    public Vector2 Uv;

    /// <summary>See <see cref="Material.Tint"/>.</summary>
    public Vector4 Tint;

    /// <summary>For glyphs: how far the shape is grown, as a part of the distance that the texture knows.</summary>
    public float Grow;
}

/// <summary>Quads that one call to the GPU draws.</summary>
public struct DrawCommand
{
    public Texture Texture;

    /// <summary>Only when it has a shader; the blend mode is in the vertices.</summary>
    public Material? Material;

    /// <summary>What may be drawn on, from -1 to 1 across the target.</summary>
    public Rect Clip;

    public int FirstQuad;
    public int QuadCount;
}

/// <summary>Commands that share a target and a view.</summary>
public struct DrawPass
{
    /// <summary>None for the window.</summary>
    public RenderTarget? Target;

    /// <summary>Filled with this colour first.</summary>
    public Color? Clear;

    /// <summary>The picture that it is a step on the way to; none for the window.</summary>
    public RenderTarget? Output;

    /// <summary>From the pass's own units to -1 … 1 across the target.</summary>
    public Matrix3x2 View;

    public int FirstCommand;
    public int CommandCount;
}

/// <summary>
/// The frame's picture as plain data: quads of four vertices (lower left, upper left, upper right, lower right) in drawing order.
/// Neighbours with the same texture, shader and clip become one command.
/// </summary>
public sealed class DrawList
{
    public static readonly Rect Everything = new(new Vector2(-1f), new Vector2(1f));

    /// <summary>The window's corners, in the order of a quad's vertices.</summary>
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

    /// <summary>The sky that goes on around the picture in a window of another shape. None if nobody named one: then the last one stays.</summary>
    public Sprite? Surroundings { get; set; }

    /// <summary>For the passes that begin from now on.</summary>
    public RenderTarget? Output { get; set; }

    /// <summary>World units to -1 … 1, of the pass that is being filled.</summary>
    public Matrix3x2 View { get; private set; } = Matrix3x2.Identity;

    public void Clear()
    {
        quadCount = commandCount = passCount = 0;
        texture = null;
        material = null;
        Surroundings = null;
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

    /// <summary>Draws only inside this rectangle, and inside those pushed before, until it is popped. In the pass's units.</summary>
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

    /// <summary>The corners of all quads from this one on, to be changed once more.</summary>
    public Span<Vertex> Since(int quad) => vertices.AsSpan(quad * 4, (quadCount - quad) * 4);

    /// <summary>What was drawn since this quad has no hole, so that nothing below needs to be drawn where it fills the window.</summary>
    internal void MarkOpaque(int quad)
    {
        // Between several there might be a gap.
        if (quadCount == quad + 1) opaque.Add((passCount - 1, commandCount - 1, quad));
    }

    /// <summary>
    /// Empties the commands whose quads lie below a picture that fills the window. They stay in the list, so that their textures are
    /// loaded by the time they come in sight.
    /// </summary>
    internal void DropHidden()
    {
        // Looked at last, since what a stage or a live copy shows is faded and moved after it was drawn.
        var at = opaque.Count - 1;
        while (at >= 0 && !FillsWindow(opaque[at])) at--;
        if (at < 0) return;
        var cover = opaque[at];
        for (var i = 0; i <= cover.Pass; i++)
        {
            ref var pass = ref passes[i];
            // What another picture shows may be seen anywhere.
            if (pass.Output is not null) continue;
            pass.Clear = null;
            var end = Math.Min(pass.FirstCommand + pass.CommandCount, cover.Command);
            for (var j = pass.FirstCommand; j < end; j++) commands[j].QuadCount = 0;
        }
        ref var first = ref commands[cover.Command];
        first.QuadCount -= cover.Quad - first.FirstQuad;
        first.FirstQuad = cover.Quad;
    }

    private bool FillsWindow((int Pass, int Command, int Quad) place)
    {
        ref readonly var pass = ref passes[place.Pass];
        ref readonly var command = ref commands[place.Command];
        if (pass.Target is not null || command.Material is not null) return false;
        if (!Reaches(command.Clip.Min, Corners[0]) || !Reaches(command.Clip.Max, Corners[2])) return false;
        for (var i = 0; i < 4; i++)
        {
            ref readonly var vertex = ref vertices[place.Quad * 4 + i];
            if (!(vertex.Tint.W >= 1f) || !Reaches(Vector2.Transform(vertex.Position, pass.View), Corners[i])) return false;
        }
        return true;

        static bool Reaches(Vector2 point, Vector2 corner)
        {
            // Half a pixel of the largest window is wider.
            const float Tolerance = 0.0001f;
            var way = point * corner;
            return MathF.Min(way.X, way.Y) >= 1f - Tolerance;
        }
    }

    /// <summary>Room for this many quads, to be filled by the caller at once.</summary>
    public Span<Vertex> Add(Texture texture, Material material, int quads = 1)
    {
        var shaded = material.Shader is null ? null : material;
        if (texture != this.texture || shaded != this.material || clipChanged) StartCommand(texture, shaded);
        if ((quadCount + quads) * 4 > vertices.Length) Array.Resize(ref vertices, Math.Max(vertices.Length * 2, (quadCount + quads) * 4));
        var room = vertices.AsSpan(quadCount * 4, quads * 4);
        quadCount += quads;
        commands[commandCount - 1].QuadCount += quads;
        return room;
    }

    /// <summary>
    /// An upright rectangle in the space of <paramref name="place"/>. The uv corners belong to its lower left and upper right corner.
    /// </summary>
    public void Quad(Texture texture, Material material, in Matrix3x2 place, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Vector4 tint)
    {
        // Without any colour there is nothing to see, but the texture is loaded: it may be about to appear.
        var isSeen = tint != Vector4.Zero || material.Shader is not null;
        var v = Add(texture, material, isSeen ? 1 : 0);
        if (isSeen) Fill(v, place, min, max, uvMin, uvMax, tint);
    }

    /// <summary>Stretches a whole sprite over an area.</summary>
    public void Sprite(Sprite sprite, Material material, in Matrix3x2 place, in Rect area, in Color color) =>
        Quad(sprite.Texture, material, place, area.Min, area.Max, sprite.UvMin, sprite.UvMax, material.Tint(color));

    /// <summary>A rectangle of plain colour.</summary>
    public void Box(in Matrix3x2 place, in Rect area, Color color, Material? material = null)
    {
        material ??= Material.Default;
        Quad(Texture.White, material, place, area.Min, area.Max, Vector2.Zero, Vector2.One, material.Tint(color));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal static void Fill(Span<Vertex> v, in Matrix3x2 place, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, in Vector4 tint,
        float grow = 0f)
    {
        var right = new Vector2(place.M11, place.M12) * (max.X - min.X);
        var up = new Vector2(place.M21, place.M22) * (max.Y - min.Y);
        var corner = Vector2.Transform(min, place);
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
        // A clip that was pushed and popped without drawing changes nothing.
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
