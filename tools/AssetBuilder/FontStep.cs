using System.Globalization;
using System.Numerics;
using System.Text;
using SkiaSharp;

namespace Vantoria.AssetBuilder;

/// <summary>Converts typefaces into signed distance fields, which are sharp at every size and allow outlines.</summary>
public sealed class FontStep() : Step("Fonts")
{
    /// <summary>Font size on the atlas page, in pixels.</summary>
    private const float Em = 72f;

    /// <summary>Width of the widest possible outline, as a fraction of the font size.</summary>
    private const float Reach = 0.16f;

    private const int PageWidth = 1024;

    private static readonly (string Name, string File)[] Faces =
    [
        ("heavy", "OpenSans_Condensed-ExtraBold.ttf"),
        ("bold", "OpenSans_SemiCondensed-Bold.ttf"),
        ("display", "PaytoneOne.ttf"),
    ];

    /// <summary>Included characters: Latin with the Vietnamese letters, punctuation, currencies and symbols.</summary>
    private static readonly (int From, int To)[] Characters =
    [
        (0x20, 0x7e), (0xa0, 0x17f), (0x1a0, 0x1a1), (0x1af, 0x1b0), (0x1ea0, 0x1ef9),
        (0x2010, 0x203a), (0x20ab, 0x20ac), (0x2122, 0x2122), (0x2190, 0x2193), (0x2212, 0x2265),
    ];

    private static string Folder => Path.Combine(AppContext.BaseDirectory, "Fonts");

    /// <summary>Empty, because the typefaces are part of the builder.</summary>
    protected override IEnumerable<string> Inputs(string source) => [];

    protected override void Build(string source, string into)
    {
        foreach (var (name, file) in Faces) Write(Path.Combine(Folder, file), into, name);
    }

    private static void Write(string file, string into, string name)
    {
        using var face = SKTypeface.FromFile(file) ?? throw new AssetException(file, "is not a valid typeface");
        using var font = new SKFont(face, Em) { Hinting = SKFontHinting.None, Subpixel = true, LinearMetrics = true };
        var glyphs = Characters
            .SelectMany(range => Enumerable.Range(range.From, range.To - range.From + 1))
            .Where(character => font.GetGlyph(character) != 0)
            .Select(character => new Shape(font, character))
            .ToArray();
        Parallel.ForEach(glyphs, glyph => glyph.Measure());
        var height = Pack(glyphs);

        using var page = new SKBitmap(new SKImageInfo(PageWidth, height, SKColorType.Gray8, SKAlphaType.Opaque));
        var pixels = page.GetPixelSpan();
        pixels.Clear();
        foreach (var glyph in glyphs)
            for (var y = 0; y < glyph.Height; y++)
                glyph.Distances.AsSpan(y * glyph.Width, glyph.Width).CopyTo(pixels[((glyph.Y + y) * page.RowBytes + glyph.X)..]);
        using (var png = File.Create(Path.Combine(into, name + ".png"))) page.Encode(png, SKEncodedImageFormat.Png, 100);

        var metrics = font.Metrics;
        var text = new StringBuilder();
        text.Append(CultureInfo.InvariantCulture,
            $"{{\"page\":\"{name}.png\",\"width\":{PageWidth},\"height\":{height},\"em\":{Em},\"reach\":{Reach},");
        text.Append(CultureInfo.InvariantCulture, $"\"ascent\":{-metrics.Ascent / Em:0.####},\"descent\":{metrics.Descent / Em:0.####},");
        text.Append(CultureInfo.InvariantCulture,
            $"\"lineHeight\":{font.Spacing / Em:0.####},\"capHeight\":{metrics.CapHeight / Em:0.####},\n\"glyphs\":[\n");
        text.AppendJoin(",\n", glyphs.Select(glyph => glyph.Row));
        text.Append("]}\n");
        File.WriteAllText(Path.Combine(into, name + ".json"), text.ToString());
    }

    /// <summary>Places the glyphs in rows of decreasing height. Returns the total height.</summary>
    private static int Pack(Shape[] glyphs)
    {
        var (x, y, rowHeight) = (0, 0, 0);
        foreach (var glyph in glyphs.OrderByDescending(g => g.Height).ThenBy(g => g.Character))
        {
            if (x + glyph.Width > PageWidth) (x, y, rowHeight) = (0, y + rowHeight, 0);
            (glyph.X, glyph.Y) = (x, y);
            x += glyph.Width;
            rowHeight = Math.Max(rowHeight, glyph.Height);
        }
        return (y + rowHeight + 3) / 4 * 4;
    }

    /// <summary>A glyph to be placed on the atlas page.</summary>
    private sealed class Shape(SKFont font, int character)
    {
        private readonly float advance = font.MeasureText(char.ConvertFromUtf32(character));
        private readonly SKPath path = font.GetGlyphPath(font.GetGlyph(character)) ?? new SKPath();
        private int left, top;

        public int Character => character;
        public int X, Y, Width, Height;
        public byte[] Distances = [];

        public string Row => string.Create(CultureInfo.InvariantCulture,
            $"[{character},{advance / Em:0.####},{left / Em:0.####},{-(top + Height) / Em:0.####},"
            + $"{Width / Em:0.####},{Height / Em:0.####},{X},{Y},{Width},{Height}]");

        public void Measure()
        {
            if (path.IsEmpty) return;
            // Merges overlapping strokes, whose edges would otherwise be visible inside the letter.
            using var simple = path.Simplify() ?? path;
            var edges = Flatten(simple);
            var spread = Reach * Em;
            var bounds = simple.TightBounds;
            left = (int)MathF.Floor(bounds.Left - spread);
            top = (int)MathF.Floor(bounds.Top - spread);
            Width = (int)MathF.Ceiling(bounds.Right + spread) - left;
            Height = (int)MathF.Ceiling(bounds.Bottom + spread) - top;
            Distances = new byte[Width * Height];
            for (var y = 0; y < Height; y++)
                for (var x = 0; x < Width; x++)
                {
                    var distance = Distance(edges, new Vector2(left + x + 0.5f, top + y + 0.5f));
                    Distances[y * Width + x] = (byte)Math.Clamp(MathF.Round(255f * (0.5f + distance / (2f * spread))), 0f, 255f);
                }
        }

        /// <summary>Returns the distance to the nearest edge, positive inside the glyph.</summary>
        private static float Distance(List<(Vector2 A, Vector2 B)> edges, Vector2 point)
        {
            var nearest = float.MaxValue;
            var inside = false;
            foreach (var (a, b) in edges)
            {
                var along = b - a;
                var t = Math.Clamp(Vector2.Dot(point - a, along) / along.LengthSquared(), 0f, 1f);
                nearest = Math.Min(nearest, Vector2.DistanceSquared(point, a + along * t));
                if (a.Y > point.Y != b.Y > point.Y && point.X < a.X + (point.Y - a.Y) / along.Y * along.X) inside = !inside;
            }
            return inside ? MathF.Sqrt(nearest) : -MathF.Sqrt(nearest);
        }

        private static List<(Vector2, Vector2)> Flatten(SKPath path)
        {
            var edges = new List<(Vector2, Vector2)>();
            using var walk = path.CreateRawIterator();
            var p = new SKPoint[4];
            var (start, pen) = (Vector2.Zero, Vector2.Zero);
            for (SKPathVerb verb; (verb = walk.Next(p)) != SKPathVerb.Done;)
            {
                switch (verb)
                {
                    case SKPathVerb.Move:
                        start = pen = p[0];
                        break;
                    case SKPathVerb.Line:
                        To(p[1]);
                        break;
                    case SKPathVerb.Quad or SKPathVerb.Conic:
                        // Conics in glyph outlines always have weight 1, which makes them quadratic curves.
                        for (var i = 1; i <= 8; i++)
                        {
                            var t = i / 8f;
                            To((1 - t) * (1 - t) * (Vector2)p[0] + 2 * t * (1 - t) * (Vector2)p[1] + t * t * (Vector2)p[2]);
                        }
                        break;
                    case SKPathVerb.Cubic:
                        for (var i = 1; i <= 12; i++)
                        {
                            var (t, u) = (i / 12f, 1 - i / 12f);
                            To(u * u * u * (Vector2)p[0] + 3 * t * u * u * (Vector2)p[1] + 3 * t * t * u * (Vector2)p[2] + t * t * t * (Vector2)p[3]);
                        }
                        break;
                    case SKPathVerb.Close:
                        To(start);
                        break;
                }
            }
            return edges;

            void To(Vector2 next)
            {
                if (next != pen) edges.Add((pen, next));
                pen = next;
            }
        }
    }
}
