namespace Nimbrel.Engine;

/// <summary>How a texture's bytes are to be read.</summary>
public enum TextureKind
{
    /// <summary>Colours already multiplied by their alpha.</summary>
    Premultiplied,

    /// <summary>Colours beside their alpha, as most picture files have them.</summary>
    Straight,

    /// <summary>The distance from a shape's edge, 0.5 on the edge itself: glyphs.</summary>
    Distance,
}

/// <summary>A picture for the GPU. The window loads it when it is first drawn.</summary>
public class Texture
{
    private static int lastId;

    /// <summary>A texture from a picture file.</summary>
    public Texture(string file, int width, int height, TextureKind kind = TextureKind.Straight)
    {
        File = file;
        (Width, Height, Kind) = (width, height, kind);
    }

    /// <summary>A texture from bytes: red, green, blue, alpha, the top row first.</summary>
    public Texture(int width, int height, byte[] pixels, TextureKind kind = TextureKind.Straight)
    {
        if (pixels.Length != width * height * 4)
            throw new ArgumentException($"A texture of {width} x {height} needs {width * height * 4} bytes, not {pixels.Length}.", nameof(pixels));
        Pixels = pixels;
        (Width, Height, Kind) = (width, height, kind);
    }

    private protected Texture(int width, int height) => (Width, Height) = (width, height);

    /// <summary>Plain white, for shapes that only have a colour.</summary>
    public static Texture White { get; } = new(1, 1, [255, 255, 255, 255], TextureKind.Premultiplied);

    public int Id { get; } = Interlocked.Increment(ref lastId);
    public string? File { get; }
    public byte[]? Pixels { get; }
    public int Width { get; protected set; }
    public int Height { get; protected set; }
    public TextureKind Kind { get; }

    /// <summary>Starts again at its other side where a coordinate leaves it.</summary>
    public bool Repeats { get; init; }

    /// <summary>How much a distance changes from one texel to the next.</summary>
    public float DistancePerTexel { get; init; }

    /// <summary>What the backend keeps about this texture.</summary>
    public object? Native { get; set; }

    public override string ToString() => File is null ? $"texture {Id}" : Path.GetFileName(File);
}

/// <summary>A texture that is drawn into: by a camera, or between the passes of an effect.</summary>
public sealed class RenderTarget : Texture
{
    public RenderTarget(int width, int height) : base(width, height) { }

    /// <summary>A target that is as large as the window's picture, or a part of it.</summary>
    public RenderTarget(float partOfScreen = 1f) : base(0, 0) => ScreenFraction = partOfScreen;

    /// <summary>Keeps light brighter than white, which glow needs.</summary>
    public bool IsHdr { get; init; }

    /// <summary>0 for a target with a size of its own.</summary>
    public float ScreenFraction { get; }

    public void Resize(int width, int height) => (Width, Height) = (width, height);
}
