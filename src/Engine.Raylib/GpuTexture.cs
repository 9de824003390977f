/*
 * Creates textures through Rlgl, either from a Pixels image with its mipmaps or as an empty target
 * with a framebuffer attached. Both factory methods set filtering and wrapping through SetFilter
 * before they return. An instance holds its GPU handles until Unload, which sets Id to 0;
 * RaylibBackend takes an Id of 0 to mean that the texture must be created again.
 */
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>A texture on the GPU, with a framebuffer if it is a render target.</summary>
internal sealed unsafe class GpuTexture
{
    private const int MagFilter = 0x2800;
    private const int MinFilter = 0x2801;
    private const int WrapS = 0x2802;
    private const int WrapT = 0x2803;
    private const int Nearest = 0x2600;
    private const int Linear = 0x2601;
    private const int LinearMipmapNearest = 0x2701;
    private const int ClampToEdge = 0x812f;
    private const int Repeat = 0x2901;

    public uint Id { get; private set; }
    public uint Framebuffer { get; private set; }
    public int Width { get; private set; }
    public int Height { get; private set; }

    public static GpuTexture Upload(Pixels pixels, bool repeats)
    {
        // The format must match the layout of the pixel data: one byte per pixel for one channel,
        // otherwise four.
        var format = pixels.Channels == 1 ? PixelFormat.UncompressedGrayscale : PixelFormat.UncompressedR8G8B8A8;
        var texture = new GpuTexture
        {
            Id = Rlgl.LoadTexture(pixels.Data, pixels.Width, pixels.Height, format, pixels.Levels),
            Width = pixels.Width,
            Height = pixels.Height,
        };
        // Sprites have twice the resolution at which they are shown, so they need mipmaps.
        SetFilter(texture.Id, LinearMipmapNearest, repeats);
        return texture;
    }

    /// <param name="isCopiedExactly">True if the target is only copied pixel by pixel, without filtering.</param>
    public static GpuTexture CreateTarget(int width, int height, bool isHdr, bool isCopiedExactly = false)
    {
        // Null data reserves storage without filling it, so the contents are undefined until
        // something is drawn or cleared.
        var texture = new GpuTexture
        {
            Id = Rlgl.LoadTexture(null, width, height, isHdr ? PixelFormat.UncompressedR16G16B16A16 : PixelFormat.UncompressedR8G8B8A8, 1),
            Framebuffer = Rlgl.LoadFramebuffer(),
            Width = width,
            Height = height,
        };
        // The target has a single level, so its filter must not be one that reads mipmaps.
        SetFilter(texture.Id, isCopiedExactly ? Nearest : Linear, repeats: false);
        Rlgl.FramebufferAttach(texture.Framebuffer, texture.Id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        if (!Rlgl.FramebufferComplete(texture.Framebuffer))
            Log.Error($"Cannot create a render target of {width} x {height} pixels, so nothing is drawn into it.");
        return texture;
    }

    public void Unload()
    {
        // Makes a repeated call do nothing, which RaylibBackend.FreeUnused relies on for targets
        // already unloaded on a resize.
        if (Id == 0) return;
        if (Framebuffer != 0) Rlgl.UnloadFramebuffer(Framebuffer);
        Rlgl.UnloadTexture(Id);
        Id = Framebuffer = 0;
    }

    private static void SetFilter(uint id, int minFilter, bool repeats)
    {
        // Magnification has no mipmap modes, so LinearMipmapNearest becomes Linear here and only
        // Nearest is passed on as it is.
        Rlgl.TextureParameters(id, MagFilter, minFilter == Nearest ? Nearest : Linear);
        Rlgl.TextureParameters(id, MinFilter, minFilter);
        Rlgl.TextureParameters(id, WrapS, repeats ? Repeat : ClampToEdge);
        Rlgl.TextureParameters(id, WrapT, repeats ? Repeat : ClampToEdge);
    }
}
