/*
 * Turns a Texture into one native block of memory that holds every mipmap level, largest first and
 * without gaps. Read takes the bytes from memory or from a file, and Create copies them,
 * premultiplies the first level if asked and then computes each level from the one before. Whoever
 * receives the result must dispose it after the upload, because the garbage collector does not
 * free the block.
 */
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>An image with its mipmaps, premultiplied by alpha, ready for upload to the GPU.</summary>
internal sealed unsafe class Pixels : IDisposable
{
    public byte* Data { get; private set; }
    public required int Width { get; init; }
    public required int Height { get; init; }
    public required int Levels { get; init; }

    /// <summary>Number of channels per pixel: 4 for colours, 1 for distance fields.</summary>
    public required int Channels { get; init; }

    /// <summary>Reads a texture's pixels. Returns one white pixel if the file cannot be read.</summary>
    public static Pixels Read(Texture texture)
    {
        // Pixels given in memory are read as four channels whatever the texture's kind.
        if (texture.Pixels is { } source) return Create(source, texture.Width, texture.Height, 4, texture.Kind == TextureKind.Straight);

        var image = LoadImage(texture.File!);
        if (image.Data == null) return Create([255, 255, 255, 255], 1, 1, 4, isStraight: false);
        var channels = texture.Kind == TextureKind.Distance ? 1 : 4;
        var format = channels == 1 ? PixelFormat.UncompressedGrayscale : PixelFormat.UncompressedR8G8B8A8;
        // Conversion replaces the image's data, so Data may only be read after this step.
        if (image.Format != format) Raylib.ImageFormat(ref image, format);
        var pixels = Create(new ReadOnlySpan<byte>(image.Data, image.Width * image.Height * channels), image.Width, image.Height, channels,
            texture.Kind == TextureKind.Straight);
        Raylib.UnloadImage(image);
        return pixels;
    }

    public void Dispose()
    {
        NativeMemory.Free(Data);
        Data = null;
    }

    /// <summary>Loads an image file. Returns an image without data if the file cannot be read.</summary>
    private static Raylib_cs.Image LoadImage(string file)
    {
        // Stays the reason if the file can be read but not decoded, since that raises no
        // exception.
        var reason = "it is not an image";
        try
        {
            // Read the file here, because on Windows Raylib cannot open paths with characters such as "Đ".
            var image = Raylib.LoadImageFromMemory(Path.GetExtension(file), File.ReadAllBytes(file));
            if (image.Data != null) return image;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            reason = error.Message.TrimEnd('.');
        }
        Log.Error($"Cannot read image {file}, so it is drawn white: {reason}. Build the assets again.");
        return default;
    }

    private static Pixels Create(ReadOnlySpan<byte> first, int width, int height, int channels, bool isStraight)
    {
        var (levels, size) = (0, 0);
        // Counts levels and bytes down to 1 x 1. For example, 5 x 3 pixels give 5 x 3, 2 x 1 and 1
        // x 1, so three levels and, with four channels, (15 + 2 + 1) * 4 = 72 bytes.
        for (var (w, h) = (width, height); ; (w, h) = (Math.Max(1, w / 2), Math.Max(1, h / 2)))
        {
            levels++;
            size += w * h * channels;
            if (w == 1 && h == 1) break;
        }
        var start = (byte*)NativeMemory.Alloc((nuint)size);
        var rest = new Span<byte>(start, size);
        first.CopyTo(rest);
        // Must precede the downsampling, so that the colour of transparent pixels does not bleed
        // into the smaller levels, which inherit the premultiplied values.
        if (isStraight) Premultiply(rest[..first.Length]);
        for (var (w, h) = (width, height); w > 1 || h > 1; (w, h) = (Math.Max(1, w / 2), Math.Max(1, h / 2)))
        {
            // At this point rest begins at the current level, so the next one starts right after
            // its w * h pixels.
            var next = rest[(w * h * channels)..];
            if (channels == 4) Downsample(MemoryMarshal.Cast<byte, uint>(rest), w, h, MemoryMarshal.Cast<byte, uint>(next));
            else Downsample(rest, w, h, next);
            rest = next;
        }
        return new Pixels { Data = start, Width = width, Height = height, Levels = levels, Channels = channels };
    }

    private static void Downsample(ReadOnlySpan<uint> from, int width, int height, Span<uint> to)
    {
        // Offsets to the neighbours. They are 0 along a side of one pixel, which is then averaged
        // with itself instead of reading past the level. With an odd side the last row or column
        // is ignored: a width of 5 reads columns 0 to 3.
        var (right, down) = (width > 1 ? 1 : 0, height > 1 ? width : 0);
        var index = 0;
        for (var y = 0; y < Math.Max(1, height / 2); y++)
            for (var x = 0; x < Math.Max(1, width / 2); x++)
            {
                var i = y * 2 * width + x * 2;
                // Each Mean rounds down, so 255 and 0 give 127. Its mask drops the bit that the
                // shift moves in from the neighbouring channel.
                to[index++] = Mean(Mean(from[i], from[i + right]), Mean(from[i + down], from[i + down + right]));
            }

        // Averages two pixels, all four channels at once.
        static uint Mean(uint a, uint b) => (a & b) + ((a ^ b) >> 1 & 0x7f7f7f7f);
    }

    private static void Downsample(ReadOnlySpan<byte> from, int width, int height, Span<byte> to)
    {
        var (right, down) = (width > 1 ? 1 : 0, height > 1 ? width : 0);
        var index = 0;
        for (var y = 0; y < Math.Max(1, height / 2); y++)
            for (var x = 0; x < Math.Max(1, width / 2); x++)
            {
                var i = y * 2 * width + x * 2;
                // The shift applies to the whole sum, and adding 2 rounds to nearest: 1, 1, 0 and
                // 0 give (2 + 2) >> 2 = 1.
                to[index++] = (byte)(from[i] + from[i + right] + from[i + down] + from[i + down + right] + 2 >> 2);
            }
    }

    private static void Premultiply(Span<byte> pixels)
    {
        foreach (ref var pixel in MemoryMarshal.Cast<byte, uint>(pixels))
        {
            var alpha = pixel >> 24;
            if (alpha == 255) continue;
            // Multiplies both red and blue by alpha in one operation.
            var redBlue = (pixel & 0xff00ff) * alpha + 0x800080;
            // Divides by 255 with rounding, without a division. Red 200 at alpha 128 gives 25600 +
            // 128 = 25728, then (25728 + 100) >> 8 = 100. Each product stays below 65536, so blue
            // never carries into red.
            redBlue = redBlue + (redBlue >> 8 & 0xff00ff) >> 8 & 0xff00ff;
            var green = (pixel >> 8 & 0xff) * alpha + 0x80;
            green = green + (green >> 8) >> 8;
            pixel = alpha << 24 | green << 8 | redBlue;
        }
    }
}
