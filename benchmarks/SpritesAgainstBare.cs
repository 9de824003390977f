using Nimbrel.Engine.Window;
using Raylib_cs;

namespace Vantoria.Benchmarks;

/// <summary>Compares the speed of scene objects and direct Raylib calls for drawing sprites. Needs a display.</summary>
public sealed class SpritesAgainstBare : IBenchmark
{
    private const int Sprites = 10_000;
    private const int FramesInRound = 20;
    private const float Size = 12f;

    public IEnumerable<Figure> Measure(int effort)
    {
        GameLoop.Reset();
        using var window = new GameWindow(new WindowOptions { Size = (540, 960), Unfocused = true, Unlimited = true });
        var page = new Nimbrel.Engine.Texture(1, 1, [255, 120, 60, 255]);
        var sprite = new Sprite { Name = "spark", Texture = page, PixelSize = new Vector2(Size) };
        var objects = new SceneObject[Sprites];
        var random = new Random(1);
        for (var i = 0; i < Sprites; i++)
        {
            objects[i] = Scenes.Current.Add(new SceneObject("spark") { new SpriteRenderer { Sprite = sprite, Order = i % 3 } });
            objects[i].Transform.Position = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f)
                * FrameRenderer.ReferenceSize / FrameRenderer.PixelsPerUnit;
        }

        var image = Raylib.GenImageColor(1, 1, Raylib_cs.Color.Orange);
        var texture = Raylib.LoadTextureFromImage(image);
        Raylib.UnloadImage(image);
        // Use the same texture filter as the engine, for a fair comparison.
        Raylib.SetTextureFilter(texture, TextureFilter.Bilinear);
        var scale = 540f / FrameRenderer.ReferenceSize.X;
        var positions = objects.Select(x => (x.Transform.Position * FrameRenderer.PixelsPerUnit + FrameRenderer.ReferenceSize / 2f) * scale)
            .ToArray();
        var (ours, bare) = Timing.Best(10 * effort, () =>
        {
            for (var frame = 0; frame < FramesInRound; frame++)
            {
                foreach (var x in objects) x.Transform.LocalRotation += 1f;
                window.Step();
            }
        }, () =>
        {
            for (var frame = 0; frame < FramesInRound; frame++)
            {
                Raylib.BeginDrawing();
                Raylib.ClearBackground(Raylib_cs.Color.Black);
                foreach (var position in positions)
                    Raylib.DrawTexturePro(texture, new Rectangle(0f, 0f, 1f, 1f), new Rectangle(position, Size * scale, Size * scale),
                        new Vector2(Size * scale / 2f), frame, Raylib_cs.Color.White);
                Raylib.EndDrawing();
            }
        });
        Raylib.UnloadTexture(texture);
        GameLoop.Reset();
        yield return new Figure("Sprites per second, compared with direct Raylib calls",
            Sprites * FramesInRound / ours, Sprites * FramesInRound / bare, "thousand", MoreIsBetter: true);
    }
}
