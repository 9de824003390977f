namespace Nimbrel.Engine;

/// <summary>How a texture's pixels are stored.</summary>
public enum TextureKind
{
    /// <summary>Colours premultiplied by their alpha.</summary>
    Premultiplied,

    /// <summary>Colours not multiplied by their alpha, as in most image files.</summary>
    Straight,

    /// <summary>Distance field of a glyph. A value of 0.5 marks the glyph's edge.</summary>
    Distance,
}

/// <summary>An image for the GPU. The backend loads it when it is first drawn.</summary>
public class Texture
{
    private static int lastId;

    /// <summary>Creates a texture whose file is only read later, so the size must be passed in.</summary>
    public Texture(string file, int width, int height, TextureKind kind = TextureKind.Straight)
    {
        File = file;
        (Width, Height, Kind) = (width, height, kind);
    }

    /// <summary>Creates a texture from bytes in the order red, green, blue, alpha, starting with the top row.</summary>
    public Texture(int width, int height, byte[] pixels, TextureKind kind = TextureKind.Straight)
    {
        if (pixels.Length != width * height * 4)
            throw new ArgumentException($"A texture of {width} x {height} needs {width * height * 4} bytes, not {pixels.Length}.", nameof(pixels));
        Pixels = pixels;
        (Width, Height, Kind) = (width, height, kind);
    }

    private protected Texture(int width, int height) => (Width, Height) = (width, height);

    /// <summary>A white pixel, for shapes that only have a colour.</summary>
    public static Texture White { get; } = new(1, 1, [255, 255, 255, 255], TextureKind.Premultiplied);

    public int Id { get; } = Interlocked.Increment(ref lastId);
    public string? File { get; }
    public byte[]? Pixels { get; }
    public int Width { get; protected set; }
    public int Height { get; protected set; }
    public TextureKind Kind { get; }

    /// <summary>True if texture coordinates outside 0 to 1 repeat the image.</summary>
    public bool Repeats { get; init; }

    /// <summary>Change of a distance field's value from one texel to the next.</summary>
    public float DistancePerTexel { get; init; }

    /// <summary>The backend's own data for this texture.</summary>
    public object? Native { get; set; }

    public override string ToString() => File is null ? $"texture {Id}" : Path.GetFileName(File);
}

/// <summary>A texture that a camera or an effect draws into.</summary>
public sealed class RenderTarget : Texture
{
    public RenderTarget(int width, int height) : base(width, height) { }

    /// <summary>Creates a target whose size is a fraction of the window, not counting the letterbox bars.</summary>
    public RenderTarget(float screenFraction = 1f) : base(0, 0) => ScreenFraction = screenFraction;

    /// <summary>True to store colours brighter than white, which bloom needs.</summary>
    public bool IsHdr { get; init; }

    /// <summary>Size as a fraction of the window without its letterbox bars. 0 for a fixed size.</summary>
    public float ScreenFraction { get; }

    public void Resize(int width, int height) => (Width, Height) = (width, height);
}
