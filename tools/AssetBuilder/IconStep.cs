using SkiaSharp;
using Svg.Skia;

namespace Vantoria.AssetBuilder;

/// <summary>Draws the icon of the window and the Windows executable, in several sizes.</summary>
public sealed class IconStep() : Step("Icon")
{
    private static readonly int[] Sides = [16, 24, 32, 48, 64, 128, 256];

    protected override IEnumerable<string> Inputs(string source) =>
        FilesBelow(source, "Art").Where(file => Path.GetFileName(file) == "app_icon.svg");

    protected override void Build(string source, string into)
    {
        if (Inputs(source).FirstOrDefault() is not { } file) return;
        using var svg = new SKSvg();
        var drawn = svg.Load(file) ?? throw new AssetException(file, "cannot be drawn as SVG");
        var pictures = Array.ConvertAll(Sides, side => Png(drawn, side));

        using var icon = new BinaryWriter(File.Create(Path.Combine(into, "vantoria.ico")));
        icon.Write([0, 0, 1, 0]);
        icon.Write((short)Sides.Length);
        const int HeadLength = 6, EntryLength = 16;
        var start = HeadLength + EntryLength * Sides.Length;
        foreach (var (side, picture) in Sides.Zip(pictures))
        {
            // Width and height (0 means 256), then one colour plane with 32 bits per pixel.
            icon.Write([(byte)side, (byte)side, 0, 0, 1, 0, 32, 0]);
            icon.Write(picture.Length);
            icon.Write(start);
            start += picture.Length;
        }
        foreach (var picture in pictures) icon.Write(picture);
    }

    private static byte[] Png(SKPicture drawn, int side)
    {
        var size = drawn.CullRect;
        using var picture = SKImage.FromPicture(drawn, new SKSizeI(side, side), SKMatrix.CreateScale(side / size.Width, side / size.Height));
        using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }
}
