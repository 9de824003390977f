using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>
/// A picture ready for the GPU: colours multiplied by their alpha, followed by its smaller and smaller copies. Too large to wait for the
/// garbage collector.
/// </summary>
internal sealed unsafe class Pixels : IDisposable
{
    public byte* Start { get; private set; }
    public required int Width { get; init; }
    public required int Height { get; init; }
    public required int Levels { get; init; }

    /// <summary>4 for colours, 1 for distances.</summary>
    public required int Channels { get; init; }

    /// <summary>A file that cannot be read gives plain white and an error in the log.</summary>
    public static Pixels Read(Texture texture)
    {
        if (texture.Pixels is { } given) return Make(given, texture.Width, texture.Height, 4, texture.Kind == TextureKind.Straight);

        var image = Open(texture.File!);
        if (image.Data == null) return Make([255, 255, 255, 255], 1, 1, 4, straight: false);
        var channels = texture.Kind == TextureKind.Distance ? 1 : 4;
        var wanted = channels == 1 ? PixelFormat.UncompressedGrayscale : PixelFormat.UncompressedR8G8B8A8;
        if (image.Format != wanted) Raylib.ImageFormat(ref image, wanted);
        var made = Make(new ReadOnlySpan<byte>(image.Data, image.Width * image.Height * channels), image.Width, image.Height, channels,
            texture.Kind == TextureKind.Straight);
        Raylib.UnloadImage(image);
        return made;
    }

    public void Dispose()
    {
        NativeMemory.Free(Start);
        Start = null;
    }

    /// <summary>An image without data is one that cannot be read.</summary>
    private static Raylib_cs.Image Open(string file)
    {
        var why = "it is no picture";
        try
        {
            // The window library gets bytes: by itself it finds no file below a folder like "Đức" on Windows.
            var image = Raylib.LoadImageFromMemory(Path.GetExtension(file), File.ReadAllBytes(file));
            if (image.Data != null) return image;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            why = error.Message.TrimEnd('.');
        }
        Log.Error($"The picture {file} cannot be read and is drawn white: {why}. Build the assets again.");
        return default;
    }

    private static Pixels Make(ReadOnlySpan<byte> first, int width, int height, int channels, bool straight)
    {
        var (levels, size) = (0, 0);
        for (var (w, h) = (width, height); ; (w, h) = (Math.Max(1, w / 2), Math.Max(1, h / 2)))
        {
            levels++;
            size += w * h * channels;
            if (w == 1 && h == 1) break;
        }
        var start = (byte*)NativeMemory.Alloc((nuint)size);
        var rest = new Span<byte>(start, size);
        first.CopyTo(rest);
        if (straight) Multiply(rest[..first.Length]);
        for (var (w, h) = (width, height); w > 1 || h > 1; (w, h) = (Math.Max(1, w / 2), Math.Max(1, h / 2)))
        {
            var next = rest[(w * h * channels)..];
            if (channels == 4) Halve(MemoryMarshal.Cast<byte, uint>(rest), w, h, MemoryMarshal.Cast<byte, uint>(next));
            else Halve(rest, w, h, next);
            rest = next;
        }
        return new Pixels { Start = start, Width = width, Height = height, Levels = levels, Channels = channels };
    }

    private static void Halve(ReadOnlySpan<uint> from, int width, int height, Span<uint> to)
    {
        var (right, down) = (width > 1 ? 1 : 0, height > 1 ? width : 0);
        var at = 0;
        for (var y = 0; y < Math.Max(1, height / 2); y++)
            for (var x = 0; x < Math.Max(1, width / 2); x++)
            {
                var i = y * 2 * width + x * 2;
                to[at++] = Mean(Mean(from[i], from[i + right]), Mean(from[i + down], from[i + down + right]));
            }

        // Of four channels at once.
        static uint Mean(uint a, uint b) => (a & b) + ((a ^ b) >> 1 & 0x7f7f7f7f);
    }

    private static void Halve(ReadOnlySpan<byte> from, int width, int height, Span<byte> to)
    {
        var (right, down) = (width > 1 ? 1 : 0, height > 1 ? width : 0);
        var at = 0;
        for (var y = 0; y < Math.Max(1, height / 2); y++)
            for (var x = 0; x < Math.Max(1, width / 2); x++)
            {
                var i = y * 2 * width + x * 2;
                to[at++] = (byte)(from[i] + from[i + right] + from[i + down] + from[i + down + right] + 2 >> 2);
            }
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
