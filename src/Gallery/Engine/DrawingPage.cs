using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Gallery page that shows every kind of renderer in one scene.</summary>
public static class DrawingPage
{
    [Scene("Gallery/drawing"), Tile("item/boom", GalleryPart.Engine)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var camera = new Camera();
        var explosion = Explosion();
        return
        [
            new SceneObject("page")
            {
                new GalleryPage
                {
                    About = "Sprites, lines, particles, an endless sky and text, with few draw calls.",
                    Steps = [new("blow something up", () => BlowUp(explosion, camera))],
                },
            },
            new SceneObject("camera") { camera },
            Sky("background/space_indigo", speed: 0.02f, tiling: 1f, order: -10),
            Sky("background/stars_near", speed: 0.12f, tiling: 1.5f, order: -9),
            Shown("boss/boss_1", 0f, 2.3f),
            Shown("enemy/scout", -2.6f, -0.2f),
            Shown("enemy/manta", 2.6f, -0.2f, new Color(1f, 0.6f, 0.6f)),
            Shown("ship/ship_1", 0f, -4f),
            new SceneObject("exhaust")
            {
                new ParticleEmitter
                {
                    Sprites = [Art.Sprite("fx/glow")], Material = Material.Additive, Order = -1,
                    Loop = true, Rate = 90f, Life = (0.2f, 0.5f), Speed = 3f, Direction = 180f, Spread = 14f, Size = 0.5f,
                    Color = new Gradient(Color.Hex("#c8f6ff"), Color.Hex("#2a8cff"), Color.Hex("#2a40ff00")), SizeOverLife = new Curve(1f, 0.3f),
                },
            }.Placed(0f, -5f),
            Line("beam", new() { Sprite = Art.Sprite("fx/laser_cyan"), Tiled = true, Material = Material.Additive, Width = 0.5f }, (-2.6f, -4.6f),
                (-2.6f, -0.8f)),
            Line("path", new() { Width = new Curve(0.04f, 0.14f, 0.04f), Color = new Gradient(Color.Hex("#38e0ff"), Color.Hex("#b388ff")) },
                (-3f, -2.3f), (-1f, -1.5f), (1f, -2.3f), (3f, -1.5f)),
            new SceneObject("panel")
            {
                new SpriteRenderer { Sprite = Art.Sprite("ui/panel"), Fit = SpriteFit.Sliced, Size = new Vector2(6.4f, 1.3f), Order = 5 },
            }.Placed(0f, 4.7f),
            new SceneObject("words")
            {
                new Canvas { Space = CanvasSpace.World, Order = 6 },
                new SceneObject("text") { UiRect.Center(), new Label { Text = "Nhiệm vụ 12 · Wave 4/4", Size = 60f, OutlineWidth = 5f } },
            }.Placed(0f, 4.7f),
            new SceneObject("explosion") { explosion }.Placed(2.6f, -3f),
        ];
    });

    private static SceneObject Shown(string picture, float left, float up, Color? color = null) =>
        new SceneObject(picture) { new SpriteRenderer { Sprite = Art.Sprite(picture), Color = color ?? Color.White } }.Placed(left, up);

    private static SceneObject Sky(string picture, float speed, float tiling, int order) => new(picture)
    {
        new ScrollingBackground
        {
            Sprite = Art.Sprite(picture), Size = new Vector2(7.2f, 14.4f), Tiling = new Vector2(1f, tiling), Speed = new Vector2(0f, speed),
            Order = order,
        },
    };

    private static SceneObject Line(string name, LineRenderer line, params (float X, float Y)[] points)
    {
        foreach (var (x, y) in points) line.Points.Add(new Vector2(x, y));
        return new SceneObject(name) { line };
    }

    private static ParticleEmitter Explosion() => new()
    {
        Sprites = [Art.Sprite("fx/spark")], Material = Material.Additive, PlayOnEnable = false,
        Bursts = [new Burst(0f, 40), new Burst(0.1f, 20)], Duration = 0.2f,
        Life = (0.3f, 0.7f), Speed = (1f, 6f), Drag = 4f, Size = (0.2f, 0.5f), FacesVelocity = true,
        Color = new Gradient(Color.White, Color.Hex("#ffc040"), Color.Hex("#ff300000")),
    };

    private static IEnumerator BlowUp(ParticleEmitter explosion, Camera camera)
    {
        explosion.Play();
        camera.Shake(0.15f, 0.4f);
        yield return new WaitSeconds(0.2f);
        Expect.Equal(60, explosion.LiveCount, "the number of sparks");
        yield return new WaitSeconds(1f);
        Expect.That(!explosion.IsPlaying, "the explosion to end by itself");
    }
}
