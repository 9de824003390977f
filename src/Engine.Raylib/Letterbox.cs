using System.Diagnostics;
using System.Numerics;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>Fills the letterbox bars with a dark, blurred image of the sky.</summary>
internal sealed unsafe class Letterbox(uint indices, GpuShader sprites, Func<Texture, uint> getTextureId)
{
    /// <summary>Width and height in texels to which the sky is scaled down in order to blur it.</summary>
    private const int BlurSize = 20;

    private const float Brightness = 0.55f;

    /// <summary>Brightness of the line between the game and the letterbox bars, relative to the bars.</summary>
    private const float EdgeBrightness = 1.5f;

    /// <summary>Width of the line between the game and the letterbox bars, in reference pixels.</summary>
    private const float EdgeWidth = 2f;

    /// <summary>Duration of the fade to another sky. A faster one would distract.</summary>
    private const double FadeSeconds = 0.8;

    /// <summary>Fraction cropped from each edge of the sky's sprite, where mipmaps blend in neighbouring sprites.</summary>
    private const float EdgeMargin = 0.12f;

    private readonly GpuBuffer buffer = new(indices, quads: 6);
    private readonly GpuShader blurred = GpuShader.ForLetterbox();
    private readonly GpuTexture reducedSky = GpuTexture.CreateTarget(BlurSize, BlurSize, isHdr: false);
    private readonly DrawList quads = new();
    private GpuTexture? image;
    private Sprite? sky;
    private long fadeStart;

    /// <summary>Progress of the bars' fade to the new sky, from 0 to 1.</summary>
    private double fadeProgress;

    /// <param name="newSky">Sprite of the sky that the bars fade to. Null to keep the current one.</param>
    public void Draw(Sprite? newSky, (int Width, int Height) window, (int X, int Y, int Width, int Height) game)
    {
        if (newSky is not null && newSky != sky)
        {
            (fadeStart, fadeProgress) = (sky is null ? 0 : Stopwatch.GetTimestamp(), 0.0);
            sky = newSky;
        }
        if (sky is null || (game.Width >= window.Width && game.Height >= window.Height)) return;

        if (image?.Width != window.Width || image.Height != window.Height)
        {
            image?.Unload();
            image = GpuTexture.CreateTarget(window.Width, window.Height, isHdr: false, isCopiedExactly: true);
            (fadeStart, fadeProgress) = (0, 0.0);
        }
        Rlgl.ActiveTextureSlot(0);
        if (fadeProgress < 1.0) RenderImage(image, sky, game);
        Rlgl.Viewport(0, 0, window.Width, window.Height);
        Rlgl.DisableColorBlend();
        Copy(sprites, image.Id, first: 2, count: 4);
        Rlgl.EnableColorBlend();
    }

    public void Unload()
    {
        image?.Unload();
        reducedSky.Unload();
        blurred.Unload();
        buffer.Unload();
    }

    private void RenderImage(GpuTexture image, Sprite sky, (int X, int Y, int Width, int Height) game)
    {
        var progress = Math.Min(1.0, Stopwatch.GetElapsedTime(fadeStart).TotalSeconds / FadeSeconds);
        BuildQuads(sky, (float)((progress - fadeProgress) / (1.0 - fadeProgress)), new Vector2(image.Width, image.Height), game);
        fadeProgress = progress;

        Rlgl.EnableFramebuffer(reducedSky.Framebuffer);
        Rlgl.Viewport(0, 0, BlurSize, BlurSize);
        Copy(sprites, getTextureId(sky.Texture), first: 0, count: 1);

        Rlgl.EnableFramebuffer(image.Framebuffer);
        Rlgl.Viewport(0, 0, image.Width, image.Height);
        Copy(blurred, reducedSky.Id, first: 1, count: 1);
        Rlgl.DisableFramebuffer();
    }

    /// <summary>Builds six quads: the downscaled sky, the blurred sky, the two bars and their bright edges.</summary>
    private void BuildQuads(Sprite sky, float opacity, Vector2 window, (int X, int Y, int Width, int Height) game)
    {
        quads.Clear();
        quads.BeginPass(null, Matrix3x2.Identity);
        // Crop the sky to the window's aspect ratio.
        var visibleSize = window / sky.PixelSize;
        var half = visibleSize / MathF.Max(visibleSize.X, visibleSize.Y) * (0.5f - EdgeMargin) * (sky.UvMax - sky.UvMin);
        var middle = (sky.UvMin + sky.UvMax) * 0.5f;
        Add(Vector2.Zero, Vector2.One, middle - half, middle + half, new Vector4(opacity));
        Add(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.One, Vector4.One);

        var (min, max) = (new Vector2(game.X, game.Y) / window, new Vector2(game.X + game.Width, game.Y + game.Height) / window);
        var edge = new Vector2(MathF.Max(1f, MathF.Round(EdgeWidth * game.Width / FrameRenderer.ReferenceSize.X))) / window;
        // Direction of the bars: vertical if they are at the sides of the game.
        var barAxis = game.Width < window.X ? Vector2.UnitY : Vector2.UnitX;
        var light = new Vector4(EdgeBrightness, EdgeBrightness, EdgeBrightness, 1f);
        AddCopy(Vector2.Zero, Vector2.Max(min, barAxis), Vector4.One);
        AddCopy(Vector2.Min(max, Vector2.One - barAxis), Vector2.One, Vector4.One);
        AddCopy((min - edge) * (Vector2.One - barAxis), Vector2.Max(min, barAxis), light);
        AddCopy(Vector2.Min(max, Vector2.One - barAxis), Vector2.Max(max + edge, barAxis), light);
        fixed (Vertex* start = quads.Vertices) Rlgl.UpdateVertexBuffer(buffer.VertexBuffer, start, quads.Vertices.Length * sizeof(Vertex), 0);

        void AddCopy(Vector2 min, Vector2 max, Vector4 tint) => Add(min, max, min, max, tint);

        // Adds a quad. Positions run from 0 to 1 across the window.
        void Add(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Vector4 tint) =>
            quads.Quad(Texture.White, Material.Default, Matrix3x2.Identity, min * 2f - Vector2.One, max * 2f - Vector2.One, uvMin, uvMax, tint);
    }

    private void Copy(GpuShader shader, uint texture, int first, int count)
    {
        shader.Use();
        shader.Set("viewX", Vector3.UnitX);
        shader.Set("viewY", Vector3.UnitY);
        if (shader == blurred) shader.Set("light", new Vector4(Brightness), 1);
        Rlgl.EnableTexture(texture);
        Rlgl.EnableVertexArray(buffer.VertexArray);
        Rlgl.DrawVertexArrayElements(first * 6, count * 6, null);
    }
}
