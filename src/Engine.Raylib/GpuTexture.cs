using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>A texture on the GPU, and the framebuffer that draws into it when it is a target.</summary>
internal sealed unsafe class GpuTexture
{
    private const int MagFilter = 0x2800;
    private const int MinFilter = 0x2801;
    private const int WrapS = 0x2802;
    private const int WrapT = 0x2803;
    private const int Nearest = 0x2600;
    private const int Linear = 0x2601;
    private const int LinearOfNearestMipmap = 0x2701;
    private const int ClampToEdge = 0x812f;
    private const int Repeat = 0x2901;

    public uint Id { get; private set; }
    public uint Framebuffer { get; private set; }
    public int Width { get; private set; }
    public int Height { get; private set; }

    public static GpuTexture Upload(Pixels pixels, bool repeats)
    {
        var format = pixels.Channels == 1 ? PixelFormat.UncompressedGrayscale : PixelFormat.UncompressedR8G8B8A8;
        var made = new GpuTexture
        {
            Id = Rlgl.LoadTexture(pixels.Start, pixels.Width, pixels.Height, format, pixels.Levels),
            Width = pixels.Width,
            Height = pixels.Height,
        };
        // Pictures are drawn at twice their size and shown smaller.
        SetFilter(made.Id, LinearOfNearestMipmap, repeats);
        return made;
    }

    /// <param name="isCopied">Pixel by pixel, which needs no filter.</param>
    public static GpuTexture Target(int width, int height, bool keepsBrightness, bool isCopied = false)
    {
        var made = new GpuTexture
        {
            Id = Rlgl.LoadTexture(null, width, height, keepsBrightness ? PixelFormat.UncompressedR16G16B16A16 : PixelFormat.UncompressedR8G8B8A8, 1),
            Framebuffer = Rlgl.LoadFramebuffer(),
            Width = width,
            Height = height,
        };
        SetFilter(made.Id, isCopied ? Nearest : Linear, repeats: false);
        Rlgl.FramebufferAttach(made.Framebuffer, made.Id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        if (!Rlgl.FramebufferComplete(made.Framebuffer)) Log.Error($"A render target of {width} x {height} cannot be drawn into.");
        return made;
    }

    public void Unload()
    {
        if (Id == 0) return;
        if (Framebuffer != 0) Rlgl.UnloadFramebuffer(Framebuffer);
        Rlgl.UnloadTexture(Id);
        Id = Framebuffer = 0;
    }

    private static void SetFilter(uint id, int smaller, bool repeats)
    {
        Rlgl.TextureParameters(id, MagFilter, smaller == Nearest ? Nearest : Linear);
        Rlgl.TextureParameters(id, MinFilter, smaller);
        Rlgl.TextureParameters(id, WrapS, repeats ? Repeat : ClampToEdge);
        Rlgl.TextureParameters(id, WrapT, repeats ? Repeat : ClampToEdge);
    }
}
