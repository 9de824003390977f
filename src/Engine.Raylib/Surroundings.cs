using System.Diagnostics;
using System.Numerics;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>
/// The sky around the game in a window of another shape: blurred, dark and still. It is painted once for each sky and window size; a frame
/// only copies it.
/// </summary>
internal sealed unsafe class Surroundings(uint indices, GpuShader sprites, Func<Texture, uint> idOf)
{
    /// <summary>As many colours along each edge of the window are left of the sky.</summary>
    private const int Colors = 20;

    private const float Light = 0.55f;

    /// <summary>The game's edge shines a little; its width in reference pixels.</summary>
    private const float EdgeLight = 1.5f, EdgeWidth = 2f;

    /// <summary>Another sky comes slowly: nobody should look there.</summary>
    private const double FadeSeconds = 0.8;

    /// <summary>The neighbours on the same page shine into a picture's small copies.</summary>
    private const float Margin = 0.12f;

    private readonly GpuBuffer buffer = new(indices, quads: 6);
    private readonly GpuShader blurred = GpuShader.ForSurroundings();
    private readonly GpuTexture colors = GpuTexture.Target(Colors, Colors, keepsBrightness: false);
    private readonly DrawList quads = new();
    private GpuTexture? painted;
    private Sprite? sky;
    private long begin;

    /// <summary>How much of this sky has taken the place of the one before.</summary>
    private double mixed;

    /// <param name="next">None for the same sky as before.</param>
    public void Draw(Sprite? next, (int Width, int Height) window, (int X, int Y, int Width, int Height) game)
    {
        if (next is not null && next != sky)
        {
            (begin, mixed) = (sky is null ? 0 : Stopwatch.GetTimestamp(), 0.0);
            sky = next;
        }
        if (sky is null || (game.Width >= window.Width && game.Height >= window.Height)) return;

        if (painted?.Width != window.Width || painted.Height != window.Height)
        {
            painted?.Unload();
            painted = GpuTexture.Target(window.Width, window.Height, keepsBrightness: false, isCopied: true);
            (begin, mixed) = (0, 0.0);
        }
        Rlgl.ActiveTextureSlot(0);
        if (mixed < 1.0) Paint(painted, sky, game);
        Rlgl.Viewport(0, 0, window.Width, window.Height);
        Rlgl.DisableColorBlend();
        Copy(sprites, painted.Id, first: 2, count: 4);
        Rlgl.EnableColorBlend();
    }

    public void Unload()
    {
        painted?.Unload();
        colors.Unload();
        blurred.Unload();
        buffer.Unload();
    }

    private void Paint(GpuTexture painted, Sprite sky, (int X, int Y, int Width, int Height) game)
    {
        var now = Math.Min(1.0, Stopwatch.GetElapsedTime(begin).TotalSeconds / FadeSeconds);
        Place(sky, (float)((now - mixed) / (1.0 - mixed)), new Vector2(painted.Width, painted.Height), game);
        mixed = now;

        Rlgl.EnableFramebuffer(colors.Framebuffer);
        Rlgl.Viewport(0, 0, Colors, Colors);
        Copy(sprites, idOf(sky.Texture), first: 0, count: 1);

        Rlgl.EnableFramebuffer(painted.Framebuffer);
        Rlgl.Viewport(0, 0, painted.Width, painted.Height);
        Copy(blurred, colors.Id, first: 1, count: 1);
        Rlgl.DisableFramebuffer();
    }

    /// <summary>The sky, the whole window, and what lies on both sides of the game with its edges.</summary>
    private void Place(Sprite sky, float part, Vector2 window, (int X, int Y, int Width, int Height) game)
    {
        quads.Clear();
        quads.BeginPass(null, Matrix3x2.Identity);
        // As much of the sky as has the window's shape.
        var shown = window / sky.PixelSize;
        var half = shown / MathF.Max(shown.X, shown.Y) * (0.5f - Margin) * (sky.UvMax - sky.UvMin);
        var middle = (sky.UvMin + sky.UvMax) * 0.5f;
        Add(Vector2.Zero, Vector2.One, middle - half, middle + half, new Vector4(part));
        Add(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.One, Vector4.One);

        var (min, max) = (new Vector2(game.X, game.Y) / window, new Vector2(game.X + game.Width, game.Y + game.Height) / window);
        var edge = new Vector2(MathF.Max(1f, MathF.Round(EdgeWidth * game.Width / FrameRenderer.ReferenceSize.X))) / window;
        // Only one of both directions has room.
        var along = game.Width < window.X ? Vector2.UnitY : Vector2.UnitX;
        var light = new Vector4(EdgeLight, EdgeLight, EdgeLight, 1f);
        AddPart(Vector2.Zero, Vector2.Max(min, along), Vector4.One);
        AddPart(Vector2.Min(max, Vector2.One - along), Vector2.One, Vector4.One);
        AddPart((min - edge) * (Vector2.One - along), Vector2.Max(min, along), light);
        AddPart(Vector2.Min(max, Vector2.One - along), Vector2.Max(max + edge, along), light);
        fixed (Vertex* start = quads.Vertices) Rlgl.UpdateVertexBuffer(buffer.Vertices, start, quads.Vertices.Length * sizeof(Vertex), 0);

        void AddPart(Vector2 min, Vector2 max, Vector4 tint) => Add(min, max, min, max, tint);

        // From 0 to 1 across the window.
        void Add(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Vector4 tint) =>
            quads.Quad(Texture.White, Material.Default, Matrix3x2.Identity, min * 2f - Vector2.One, max * 2f - Vector2.One, uvMin, uvMax, tint);
    }

    private void Copy(GpuShader shader, uint texture, int first, int count)
    {
        shader.Use();
        shader.Set("viewX", Vector3.UnitX);
        shader.Set("viewY", Vector3.UnitY);
        if (shader == blurred) shader.Set("light", new Vector4(Light), 1);
        Rlgl.EnableTexture(texture);
        Rlgl.EnableVertexArray(buffer.Array);
        Rlgl.DrawVertexArrayElements(first * 6, count * 6, null);
    }
}
