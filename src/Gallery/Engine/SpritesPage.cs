
/*
 * Fills a shelf with cards that show what sprite renderers can do. The section methods build their
 * sprites mostly with Drawn and wrap them in cards with Shown. Moving sprites calculate their pose
 * from Time.Now in each frame, so nothing accumulates and no start state is needed. The step
 * checks how Slice cuts a sheet, and the Puzzle component relies on the same cut to put its pieces
 * in place.
 */
namespace Vantoria.Gallery;

/// <summary>Gallery page that shows sprites tinted, flipped, stretched, tiled, blended and cut from sprite sheets.</summary>
public static class SpritesPage
{
    [Scene("Gallery/sprites"), Tile("sky/doorstep_world", GalleryPart.Engine)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new GalleryPage
            {
                About = "Colours, flips, slicing, tiling, sheets and blend modes.",
                Steps = [new("cut a sheet into its frames", CutSheet)],
            },
        },
        Shelf.Of("space_indigo", Blending(), Looks(), Stretching(), Sheets()),
    ]);

    private static SceneObject Blending() => Shelf.Section("Blend modes", Shelf.Grid(2, 300f,
        Shown("Normal: the front one covers", Lights(Material.Default)),
        Shown("Additive: colours add up", Lights(Material.Additive))));

    /// <summary>
    /// Each call builds its own set of circles, so the two cards differ only in their material. The
    /// object has to exist before the EveryFrame action that turns it. At 40 degrees per second, a
    /// full turn takes 9 s.
    /// </summary>
    private static SceneObject Lights(Material material)
    {
        var lights = new SceneObject("lights");
        lights.Add(new EveryFrame(() => lights.Transform.LocalRotation = Time.Now * 40f % 360f));
        string[] colors = ["#ff2850", "#28d250", "#3c64ff"];
        for (var i = 0; i < colors.Length; i++)
        {
            // Spreads the circles evenly, 120 degrees apart at a radius of 0.46. For i = 1 the
            // cosine is -0.5, so x is -0.23. The radius is small enough for the circles to
            // overlap, which the blend modes need.
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / colors.Length);
            lights.Add(Drawn(new() { Sprite = Art.Sprite("ui/circle"), Material = material, Color = Color.Hex(colors[i]), Order = i }, cos * 0.46f,
                sin * 0.46f));
        }
        return lights;
    }

    /// <summary>
    /// Each card needs a renderer of its own, because Drawn writes the sprite and size into the one
    /// it gets.
    /// </summary>
    private static SceneObject Looks() => Shelf.Section("Colours and flips", Shelf.Grid(4, 180f,
        Shown("As drawn", Ship(new())),
        Shown("Tinted", Ship(new() { Color = Color.Hex("#ff9a7a") })),
        Shown("Transparent", Ship(new() { Color = Color.White.WithAlpha(0.5f) })),
        Shown("Brighter", Ship(new() { Color = new Color(1.8f, 1.8f, 1.8f) })),
        Shown("As drawn", Wing(new())),
        Shown("Flip x", Wing(new() { FlipX = true })),
        Shown("Flip y", Wing(new() { FlipY = true })),
        Shown("Both", Wing(new() { FlipX = true, FlipY = true }))));

    private static SceneObject Ship(SpriteRenderer look) => Drawn(look, "ship/ship_1", new Vector2(0.95f, 1.12f));

    /// <summary>
    /// The offset changes sign with the flip, so each hand moves to the opposite side of the
    /// centre. Without a flip it is at (-0.07, 0.47), and with both flips at (0.07, -0.47).
    /// </summary>
    private static SceneObject Wing(SpriteRenderer look) =>
        new("middle") { Drawn(look, "ui/hand", new Vector2(0.86f, 1f), look.FlipX ? 0.07f : -0.07f, look.FlipY ? -0.47f : 0.47f) };

    /// <summary>
    /// Both cards of a pair use the same art and the same changing size, so only the fit differs.
    /// </summary>
    private static SceneObject Stretching() => Shelf.Section("Stretched, sliced, tiled", Shelf.Grid(2, 210f,
        Shown("Whole", Breathing("ui/button_amber", SpriteFit.Whole)),
        Shown("Sliced", Breathing("ui/button_amber", SpriteFit.Sliced)),
        Shown("Whole", Breathing("bullet/enemy_orb", SpriteFit.Whole)),
        Shown("Tiled", Breathing("bullet/enemy_orb", SpriteFit.Tiled))));

    /// <summary>Draws a sprite in a rectangle that grows and shrinks.</summary>
    private static SceneObject Breathing(string art, SpriteFit fit)
    {
        var look = new SpriteRenderer { Sprite = Art.Sprite(art), Fit = fit };
        // The width swings between 1.2 and 2.6 and the height between 0.95 and 1.45. Their speeds
        // differ, so the proportions keep changing too.
        return new SceneObject(art) { look, new EveryFrame(() =>
            look.Size = new Vector2(1.9f + 0.7f * MathF.Sin(Time.Now * 1.3f), 1.2f + 0.25f * MathF.Sin(Time.Now * 1.9f))) };
    }

    private static SceneObject Sheets()
    {
        var sprites = Art.Sprites("fx/blast_", 8);
        // Speed 0 keeps the particle in place, so it plays like a film. It lives 0.6 s of each 0.9
        // s loop, which leaves a short pause before the next one.
        var animation = new ParticleEmitter
        {
            Sprites = sprites, Animated = true, Loop = true, Duration = 0.9f, Bursts = [new Burst(0f, 1)], Life = 0.6f, Speed = 0f, Size = 1.7f,
            UsesWorldSpace = false,
        };
        var frames = new SceneObject("frames");
        // Subtracting 3.5 centres the eight frames: they run from -2.52 to 2.52. A step of 0.72
        // leaves a gap of 0.02 between frames 0.7 wide. Another number of frames needs another
        // offset.
        for (var i = 0; i < sprites.Length; i++) frames.Add(Drawn(new() { Sprite = sprites[i], Size = new Vector2(0.7f) }, (i - 3.5f) * 0.72f, 0f));
        return Shelf.Section("Sheets and animations",
            Shelf.Grid(1, 120f, Shown("The frames of an animation", frames)),
            Shelf.Grid(2, 250f, Shown("Played", new SceneObject("film") { animation }),
                Shown("One sprite, cut into 16", new SceneObject("puzzle") { new Puzzle() })));
    }

    /// <summary>
    /// Overwrites Sprite and Size, so callers only set the other properties, such as colour and
    /// flips.
    /// </summary>
    private static SceneObject Drawn(SpriteRenderer look, string art, Vector2 size, float x = 0f, float y = 0f)
    {
        (look.Sprite, look.Size) = (Art.Sprite(art), size);
        return Drawn(look, x, y);
    }

    private static SceneObject Drawn(SpriteRenderer look, float x, float y) => new SceneObject("sprite") { look }.Placed(x, y);

    /// <summary>Returns a card that shows an object from the game world.</summary>
    private static SceneObject Shown(string name, SceneObject thing) =>
        Shelf.Card(name, Kit.Group("stage", UiRect.Center(0f, 0f), new WorldView(), thing));

    private static void CutSheet()
    {
        var whole = Art.Sprite("sky/doorstep_world");
        var parts = whole.Slice(4, 4);
        Expect.Equal(16, parts.Length, "the number of frames");
        // Compares both axes at once, so it covers the height of the frames as well as their
        // width.
        Expect.That(Vector2.Distance(parts[0].Size * 4f, whole.Size) < 0.001f, "four frames to be as wide as the sheet");
        // The first frame has to touch the corner with the smallest x and the largest y of the
        // sheet. Puzzle puts its first piece at the top left to match.
        var corner = new Vector2(parts[0].UvMin.X, parts[0].UvMax.Y);
        Expect.That(Vector2.Distance(corner, new Vector2(whole.UvMin.X, whole.UvMax.Y)) < 0.00001f, "the first frame to begin at the sheet's corner");
    }

    /// <summary>Pieces of a sprite that drift apart and come together again.</summary>
    private sealed class Puzzle : Component
    {
        /// <summary>
        /// Pieces per row and per column. The 1.5 in OnUpdate is (Side - 1) / 2, so it has to
        /// change together with this value.
        /// </summary>
        private const int Side = 4;
        private const float PieceSize = 0.4f;

        /// <summary>
        /// OnUpdate finds the pieces by their child index, so they must be the first children and
        /// stay in the order of Slice.
        /// </summary>
        protected override void OnWake()
        {
            foreach (var piece in Art.Sprite("sky/doorstep_world").Slice(Side, Side))
                Object.Add(Drawn(new() { Sprite = piece, Size = new Vector2(PieceSize) }, 0f, 0f));
        }

        protected override void OnUpdate()
        {
            // The sine is mapped to 0 to 1 and eased, so spread runs from 1, where the pieces
            // touch, to 1.35. One cycle takes about 3.9 s.
            var spread = 1f + 0.35f * Ease.InOutCubic.At(0.5f + 0.5f * MathF.Sin(Time.Now * 1.6f));
            // The remainder gives the column and the quotient the row, counted from the top. Piece
            // 6 is in column 2 and row 1, so it rests at (0.5, 0.5) * 0.4 = (0.2, 0.2).
            for (var i = 0; i < Side * Side; i++)
                Object.Children[i].Transform.LocalPosition = new Vector2(i % Side - 1.5f, 1.5f - i / Side) * PieceSize * spread;
        }
    }
}
