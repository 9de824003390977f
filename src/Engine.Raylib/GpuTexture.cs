using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>A texture on the GPU, and the framebuffer that draws into it when it is a target.</summary>
internal sealed unsafe class GpuTexture
{
    private const int MagFilter = 0x2800;
    private const int MinFilter = 0x2801;
    private const int WrapS = 0x2802;
    private const int WrapT = 0x2803;
    private const int Linear = 0x2601;
    private const int LinearOfNearestMipmap = 0x2701;
    private const int ClampToEdge = 0x812f;
    private const int Repeat = 0x2901;

    public uint Id { get; private set; }
    public uint Framebuffer { get; private set; }
    public int Width { get; private set; }
    public int Height { get; private set; }

    /// <summary>The texture of a picture; a file that cannot be read leaves it white and is logged.</summary>
    public static GpuTexture Load(Texture texture)
    {
        if (texture.Pixels is { } pixels)
        {
            var copy = texture.Kind == TextureKind.Straight ? (byte[])pixels.Clone() : pixels;
            if (texture.Kind == TextureKind.Straight) Multiply(copy);
            fixed (byte* start = copy) return Upload(start, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, texture.Repeats);
        }

        var image = Raylib.LoadImage(texture.File!);
        if (image.Data == null)
        {
            Log.Error($"The picture {texture.File} cannot be read; it is drawn white. Build the assets again.");
            fixed (byte* white = new byte[] { 255, 255, 255, 255 }) return Upload(white, 1, 1, PixelFormat.UncompressedR8G8B8A8, repeats: true);
        }
        var wanted = texture.Kind == TextureKind.Distance ? PixelFormat.UncompressedGrayscale : PixelFormat.UncompressedR8G8B8A8;
        if (image.Format != wanted) Raylib.ImageFormat(ref image, wanted);
        if (texture.Kind == TextureKind.Straight) Multiply(new Span<byte>(image.Data, image.Width * image.Height * 4));
        var loaded = Upload(image.Data, image.Width, image.Height, wanted, texture.Repeats);
        Raylib.UnloadImage(image);
        return loaded;
    }

    public static GpuTexture Target(int width, int height, bool keepsBrightness)
    {
        var made = new GpuTexture
        {
            Id = Rlgl.LoadTexture(null, width, height, keepsBrightness ? PixelFormat.UncompressedR16G16B16A16 : PixelFormat.UncompressedR8G8B8A8, 1),
            Framebuffer = Rlgl.LoadFramebuffer(),
            Width = width,
            Height = height,
        };
        SetFilter(made.Id, Linear, repeats: false);
        Rlgl.FramebufferAttach(made.Framebuffer, made.Id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        if (!Rlgl.FramebufferComplete(made.Framebuffer)) Log.Error($"A render target of {width} x {height} cannot be drawn into.");
        return made;
    }

    public void Unload()
    {
        if (Framebuffer != 0) Rlgl.UnloadFramebuffer(Framebuffer);
        Rlgl.UnloadTexture(Id);
        Id = Framebuffer = 0;
    }

    private static GpuTexture Upload(void* data, int width, int height, PixelFormat format, bool repeats)
    {
        var made = new GpuTexture { Id = Rlgl.LoadTexture(data, width, height, format, 1), Width = width, Height = height };
        // Pictures are drawn at twice their size and shown smaller.
        int levels;
        if (width > 4) Rlgl.GenTextureMipmaps(made.Id, width, height, format, &levels);
        SetFilter(made.Id, width > 4 ? LinearOfNearestMipmap : Linear, repeats);
        return made;
    }

    private static void SetFilter(uint id, int smaller, bool repeats)
    {
        Rlgl.TextureParameters(id, MagFilter, Linear);
        Rlgl.TextureParameters(id, MinFilter, smaller);
        Rlgl.TextureParameters(id, WrapS, repeats ? Repeat : ClampToEdge);
        Rlgl.TextureParameters(id, WrapT, repeats ? Repeat : ClampToEdge);
    }

    private static void Multiply(Span<byte> pixels)
    {
        foreach (ref var pixel in MemoryMarshal.Cast<byte, uint>(pixels))
        {
            var alpha = pixel >> 24;
            if (alpha == 255) continue;
            // Two channels in one multiplication.
            var redBlue = (pixel & 0xff00ff) * alpha + 0x800080;
            redBlue = redBlue + (redBlue >> 8 & 0xff00ff) >> 8 & 0xff00ff;
            var green = (pixel >> 8 & 0xff) * alpha + 0x80;
            green = green + (green >> 8) >> 8;
            pixel = alpha << 24 | green << 8 | redBlue;
        }
    }
}
