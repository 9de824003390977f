using System.Buffers.Binary;

namespace Vantoria.AssetBuilder;

/// <summary>One page of the texture atlas, stored as QOI, which loads several times faster than PNG.</summary>
public sealed class AtlasPage
{
    /// <summary>Pixels around each sprite. They repeat its edge, so that neighbours do not bleed in.</summary>
    public const int Padding = 8;

    private int shelfTop, shelfHeight, shelfEnd;

    private AtlasPage(int width, int height) => (Width, Height) = (width, height);

    public int Width { get; }
    public int Height { get; private set; }
    public string File { get; private set; } = "";
    public List<(Sprite Sprite, int X, int Y)> Places { get; } = [];

    /// <summary>Packs sprites into pages, row by row. The last page is only as large as necessary.</summary>
    public static List<AtlasPage> Pack(string name, IEnumerable<Sprite> sprites, int side)
    {
        // The tallest sprites first, so that the rows waste little space.
        var rest = sprites.OrderByDescending(sprite => sprite.Height).ThenByDescending(sprite => sprite.Width)
            .ThenBy(sprite => sprite.Name, StringComparer.Ordinal).ToList();
        var pages = new List<AtlasPage>();
        while (rest.Count > 0)
        {
            var page = Sizes(side).Select(size => Fill(size.Width, size.Height, rest)).FirstOrDefault(page => page.Places.Count == rest.Count)
                // If one page is not enough, fill a page of the normal size, or a larger one if the next sprite requires it.
                ?? Sizes(4096 + 2 * side).Where(size => size.Width >= side && size.Height >= side)
                    .Select(size => Fill(size.Width, size.Height, rest)).First(page => page.Places.Any(place => place.Sprite == rest[0]));
            page.File = $"{name}-{pages.Count}.qoi";
            page.Height = (page.shelfTop + page.shelfHeight + 15) / 16 * 16;
            var placed = page.Places.Select(place => place.Sprite).ToHashSet();
            rest.RemoveAll(placed.Contains);
            pages.Add(page);
        }
        return pages;
    }

    public void Save(string folder)
    {
        var pixels = new byte[Width * Height * 4];
        foreach (var (sprite, left, top) in Places)
        {
            var from = sprite.ReadPixels();
            for (var y = -Padding; y < sprite.Height + Padding; y++)
            {
                var row = from.AsSpan(Math.Clamp(y, 0, sprite.Height - 1) * sprite.Width * 4, sprite.Width * 4);
                var target = pixels.AsSpan(((top + y) * Width + left - Padding) * 4, (sprite.Width + 2 * Padding) * 4);
                row.CopyTo(target[(Padding * 4)..]);
                for (var i = 0; i < Padding; i++)
                {
                    row[..4].CopyTo(target[(i * 4)..]);
                    row[^4..].CopyTo(target[^((i + 1) * 4)..]);
                }
            }
        }
        System.IO.File.WriteAllBytes(Path.Combine(folder, File), EncodeQoi(pixels, Width, Height));
    }

    private static IEnumerable<(int Width, int Height)> Sizes(int largest)
    {
        for (var side = 64; side <= largest; side *= 2)
        {
            yield return (side, side);
            if (side * 2 <= largest) yield return (side * 2, side);
        }
    }

    private static AtlasPage Fill(int width, int height, List<Sprite> sprites)
    {
        var page = new AtlasPage(width, height);
        foreach (var sprite in sprites) page.TryPlace(sprite);
        return page;
    }

    /// <summary>Adds a sprite to the page if there is space.</summary>
    private void TryPlace(Sprite sprite)
    {
        var (width, height) = (RoundUp(sprite.Width) + 2 * Padding, RoundUp(sprite.Height) + 2 * Padding);
        if (width > Width) return;
        if (shelfEnd + width > Width || height > shelfHeight)
        {
            if (shelfTop + shelfHeight + height > Height) return;
            (shelfTop, shelfHeight, shelfEnd) = (shelfTop + shelfHeight, height, 0);
        }
        Places.Add((sprite, shelfEnd + Padding, shelfTop + Padding));
        shelfEnd += width;
    }

    /// <summary>Rounds up to a multiple of the padding, to align sprites in mipmaps. Otherwise, beams made of several sprites show seams.</summary>
    private static int RoundUp(int length) => (length + Padding - 1) / Padding * Padding;

    /// <summary>Encodes pixels in the "Quite OK Image" format.</summary>
    private static byte[] EncodeQoi(byte[] pixels, int width, int height)
    {
        var bytes = new byte[14 + width * height * 5 + 8];
        "qoif"u8.CopyTo(bytes);
        BinaryPrimitives.WriteInt32BigEndian(bytes.AsSpan(4), width);
        BinaryPrimitives.WriteInt32BigEndian(bytes.AsSpan(8), height);
        bytes[12] = 4;
        var at = 14;

        Span<uint> seen = stackalloc uint[64];
        seen.Clear();
        byte r = 0, g = 0, b = 0, a = 255;
        var run = 0;
        for (var i = 0; i < pixels.Length; i += 4)
        {
            var (red, green, blue, alpha) = (pixels[i], pixels[i + 1], pixels[i + 2], pixels[i + 3]);
            if (red == r && green == g && blue == b && alpha == a)
            {
                if (++run < 62 && i + 4 < pixels.Length) continue;
                bytes[at++] = (byte)(0xC0 | run - 1);
                run = 0;
                continue;
            }
            if (run > 0)
            {
                bytes[at++] = (byte)(0xC0 | run - 1);
                run = 0;
            }

            var colour = BinaryPrimitives.ReadUInt32LittleEndian(pixels.AsSpan(i));
            var slot = (red * 3 + green * 5 + blue * 7 + alpha * 11) % 64;
            int dr = (sbyte)(red - r), dg = (sbyte)(green - g), db = (sbyte)(blue - b);
            if (seen[slot] == colour)
            {
                bytes[at++] = (byte)slot;
            }
            else if (alpha != a)
            {
                bytes[at++] = 0xFF;
                pixels.AsSpan(i, 4).CopyTo(bytes.AsSpan(at));
                at += 4;
            }
            else if (dr is >= -2 and <= 1 && dg is >= -2 and <= 1 && db is >= -2 and <= 1)
            {
                bytes[at++] = (byte)(0x40 | dr + 2 << 4 | dg + 2 << 2 | db + 2);
            }
            else if (dg is >= -32 and <= 31 && dr - dg is >= -8 and <= 7 && db - dg is >= -8 and <= 7)
            {
                bytes[at++] = (byte)(0x80 | dg + 32);
                bytes[at++] = (byte)(dr - dg + 8 << 4 | db - dg + 8);
            }
            else
            {
                bytes[at++] = 0xFE;
                pixels.AsSpan(i, 3).CopyTo(bytes.AsSpan(at));
                at += 3;
            }
            seen[slot] = colour;
            (r, g, b, a) = (red, green, blue, alpha);
        }
        bytes[at + 7] = 1;
        return bytes[..(at + 8)];
    }
}
