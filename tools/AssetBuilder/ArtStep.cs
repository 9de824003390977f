using System.Collections.Concurrent;
using System.Globalization;
using System.IO.Compression;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text.Json;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Vantoria.AssetBuilder;

/// <summary>Draws the SVG files into atlas pages. Sprites are named after their path, such as "ship/ship_1".</summary>
public sealed partial class ArtStep() : Step("Art")
{
    private const float DefaultScale = 2;
    private const int PageSide = 2048;

    /// <summary>Version of the drawing code. Increment it after a change to redraw cached images.</summary>
    private const byte Drawing = 3;

    protected override IEnumerable<string> Inputs(string source) =>
        base.Inputs(source).Where(file => file.EndsWith(".svg", StringComparison.Ordinal));

    protected override void Build(string source, string into)
    {
        var folder = Path.Combine(source, Name);
        // Everything in the output folder is shipped, so the cache is outside of it.
        var cache = Directory.CreateDirectory(Path.Combine(into, "..", "..", "art-cache")).FullName;
        var sprites = new ConcurrentBag<Sprite>();
        var broken = new ConcurrentQueue<AssetException>();
        Parallel.ForEach(Inputs(source), file =>
        {
            try
            {
                sprites.Add(Draw(file, Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/'), cache));
            }
            catch (AssetException error)
            {
                broken.Enqueue(error);
            }
        });
        if (broken.IsEmpty) CheckCostumes(sprites.ToDictionary(sprite => sprite.Name), broken);
        if (!broken.IsEmpty) throw new AggregateException(broken);

        var used = sprites.Select(sprite => sprite.CacheFile).ToHashSet();
        foreach (var old in Directory.EnumerateFiles(cache).Where(file => !used.Contains(file))) File.Delete(old);

        var pages = sprites.GroupBy(sprite => AtlasOf(sprite.Name)).OrderBy(group => group.Key, StringComparer.Ordinal)
            .SelectMany(group => AtlasPage.Pack(group.Key, group, PageSide)).ToList();
        Parallel.ForEach(pages, page => page.Save(into));
        File.WriteAllBytes(Path.Combine(into, "atlas.json"), Index(pages));
    }

    /// <summary>Returns the name of a sprite's atlas. Each sky and boss has its own, loaded only when needed. Others share one per folder.</summary>
    private static string AtlasOf(string name) =>
        PartOfGroup().Match(name) is { Success: true } part ? part.Groups["group"].Value : name.Split('/')[0];

    /// <summary>Checks that the enemy and sky of each costume exist: "enemy_winter/gnat" replaces "enemy/gnat" under "sky/winter".</summary>
    private static void CheckCostumes(Dictionary<string, Sprite> sprites, ConcurrentQueue<AssetException> broken)
    {
        foreach (var costume in sprites.Values.OrderBy(sprite => sprite.Name, StringComparer.Ordinal))
        {
            if (Costume().Match(costume.Name) is not { Success: true } match) continue;
            var (sky, enemy) = ($"sky/{match.Groups["sky"].Value}", $"enemy/{match.Groups["enemy"].Value}");
            if (!sprites.ContainsKey(sky)) broken.Enqueue(new AssetException(costume.File, $"is a costume for a sky that does not exist, {sky}.svg"));
            if (!sprites.TryGetValue(enemy, out var original))
                broken.Enqueue(new AssetException(costume.File, $"is a costume for an enemy that does not exist, {enemy}.svg"));
            // The sprite's size determines the enemy's collider, so a costume must be as large as the original.
            else if ((costume.Width, costume.Height) != (original.Width, original.Height) || !costume.Pivot.SequenceEqual(original.Pivot))
                broken.Enqueue(new AssetException(costume.File, $"must have the same width, height and data-pivot as {enemy}.svg"));
        }
    }

    private static byte[] Index(List<AtlasPage> pages)
    {
        var entries = new SortedDictionary<string, object>(StringComparer.Ordinal);
        var bearers = new Dictionary<string, Sprite>();
        for (var i = 0; i < pages.Count; i++)
            foreach (var (sprite, x, y) in pages[i].Places)
            {
                foreach (var name in sprite.Names)
                    if (!bearers.TryAdd(name, sprite))
                        throw new AssetException(sprite.File,
                            $"the name \"{name}\" is already used by {bearers[name].Name}.svg; check both files' data-also");
                entries.Add(sprite.Name, new
                {
                    page = i, x, y, w = sprite.Width, h = sprite.Height, scale = sprite.Scale, pivot = sprite.Pivot, border = sprite.Border,
                    opaque = sprite.IsOpaque, also = sprite.Names[1..],
                });
            }
        return JsonSerializer.SerializeToUtf8Bytes(new
        {
            pages = pages.Select(page => new { file = page.File, width = page.Width, height = page.Height, premultiplied = true }),
            sprites = entries,
        });
    }

    private static Sprite Draw(string file, string name, string cache)
    {
        var bytes = File.ReadAllBytes(file);
        var root = Read(file, bytes);
        // Atlas pixels per reference pixel, the unit of the svg element's width and height.
        var scale = Numbers(file, root, "data-scale", 1)?[0] ?? DefaultScale;
        var size = new[] { "width", "height" }.Select(side => (Numbers(file, root, side, 1)
            ?? throw new AssetException(file, $"the svg element needs a {side} in reference pixels"))[0]).ToArray();
        if (scale <= 0 || size.Min() <= 0 || size.Max() * scale > 4096)
            throw new AssetException(file, $"{size[0]} × {size[1]} at scale {scale} is not a valid size for an image");

        var sprite = new Sprite
        {
            File = file,
            Name = name,
            // Additional names, separated by ";".
            Names = [name, .. ((string?)root.Attribute("data-also") ?? "")
                .Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)],
            Width = (int)MathF.Ceiling(size[0] * scale),
            Height = (int)MathF.Ceiling(size[1] * scale),
            Scale = scale,
            // From 0 to 1, measured from the lower left corner.
            Pivot = Numbers(file, root, "data-pivot", 2) ?? [0.5f, 0.5f],
            // Left, bottom, right and top border of a nine-slice sprite. The attribute is in reference pixels.
            Border = Numbers(file, root, "data-border", 4)?.Select(side => side * scale).ToArray() ?? [0, 0, 0, 0],
            CacheFile = Path.Combine(cache, Convert.ToHexString(SHA256.HashData([.. bytes, Drawing])[..16])),
        };
        if (!File.Exists(sprite.CacheFile))
        {
            // An interrupted build must not leave an incomplete image in the cache.
            var part = $"{sprite.CacheFile}.{Guid.NewGuid():N}";
            using (var pixels = new DeflateStream(File.Create(part), CompressionLevel.Fastest)) pixels.Write(Rasterise(sprite, bytes));
            File.Move(part, sprite.CacheFile, overwrite: true);
        }
        return sprite;
    }

    private static XElement Read(string file, byte[] bytes)
    {
        try
        {
            var root = XDocument.Load(new MemoryStream(bytes)).Root!;
            var ids = root.DescendantsAndSelf().Select(element => (string?)element.Attribute("id")).ToHashSet();
            var missing = root.DescendantsAndSelf().Attributes().SelectMany(attribute => Reference().Matches(attribute.Value)
                    .Select(match => match.Groups[1].Value).Concat(attribute.Name.LocalName == "href" ? [attribute.Value.TrimStart('#')] : []))
                .FirstOrDefault(id => !ids.Contains(id));
            return missing is null ? root : throw new AssetException(file, $"uses \"#{missing}\", but no element has that id");
        }
        catch (XmlException error)
        {
            throw new AssetException(file, error.Message);
        }
    }

    private static byte[] Rasterise(Sprite sprite, byte[] bytes)
    {
        using var svg = new SKSvg();
        var picture = svg.Load(new MemoryStream(bytes)) ?? throw new AssetException(sprite.File, "cannot be drawn as SVG");
        var info = new SKImageInfo(sprite.Width, sprite.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(info);
        surface.Canvas.Scale(sprite.Scale);
        surface.Canvas.DrawPicture(picture);
        var pixels = new byte[info.BytesSize];
        unsafe
        {
            fixed (byte* start = pixels)
                if (!surface.ReadPixels(info, (nint)start, info.RowBytes, 0, 0)) throw new AssetException(sprite.File, "its pixels cannot be read");
        }
        return pixels;
    }

    private static float[]? Numbers(string file, XElement root, string attribute, int count)
    {
        if ((string?)root.Attribute(attribute) is not { } text) return null;
        var numbers = text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(part => float.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : float.NaN).ToArray();
        return numbers.Length == count && numbers.All(float.IsFinite) ? numbers
            : throw new AssetException(file, $"{attribute}=\"{text}\" must be {count} number{(count == 1 ? "" : "s")}");
    }

    // Each sky has an atlas, and the parts of each boss share one.
    [GeneratedRegex(@"^boss/(?<group>[a-z]+_\d+)_|^sky/(?<group>[a-z]+)")]
    private static partial Regex PartOfGroup();

    [GeneratedRegex("^enemy_(?<sky>[^/]+)/(?<enemy>.+)$")]
    private static partial Regex Costume();

    [GeneratedRegex(@"url\(#([^)]+)\)")]
    private static partial Regex Reference();
}

/// <summary>An image to be placed on an atlas page.</summary>
public sealed class Sprite
{
    public required string File { get; init; }
    public required string Name { get; init; }
    public required string[] Names { get; init; }
    public required int Width { get; init; }
    public required int Height { get; init; }
    public required float Scale { get; init; }
    public required float[] Pivot { get; init; }
    public required float[] Border { get; init; }
    public required string CacheFile { get; init; }

    /// <summary>True if no pixel is transparent. Only set after <see cref="ReadPixels"/>.</summary>
    public bool IsOpaque { get; private set; }

    /// <summary>Returns the image's RGBA pixels with premultiplied alpha, row by row.</summary>
    public byte[] ReadPixels()
    {
        var pixels = new byte[Width * Height * 4];
        using var stream = new DeflateStream(System.IO.File.OpenRead(CacheFile), CompressionMode.Decompress);
        stream.ReadExactly(pixels);
        IsOpaque = !MemoryMarshal.Cast<byte, uint>(pixels).ContainsAnyExceptInRange(0xff00_0000, uint.MaxValue);
        return pixels;
    }
}
