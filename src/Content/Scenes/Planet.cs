using System.Collections;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The planet in the background of a battle, with its moon and ships.</summary>
internal static class Planet
{
    private const float SpriteRadius = ChapterLook.WorldRadius;

    /// <summary>Diameter of the light around a planet, before the planet is scaled.</summary>
    private const float HaloSize = 8f;

    private const float HaloBrightness = 0.4f;

    /// <param name="level">Campaign level. The planet gets closer with each one.</param>
    /// <param name="shade">Brightness from 0 to 1.</param>
    public static SceneObject Build(int level, ChapterLook look, float shade)
    {
        var side = level % 2 == 0 ? 1f : -1f;
        var (position, radius) = look.Framing.At((level - 1) % Chapters.Levels / (Chapters.Levels - 1f));
        var scale = radius / SpriteRadius;
        var order = look.HasFarLandmarks ? Space.InFrontOfLandmarksOrder : Space.BehindLandmarksOrder;
        var dim = new Color(shade, shade, shade);
        // The halo is brightest behind the lit edge of the planet, so that the edge stands out.
        var halo = new SpriteRenderer
        {
            Sprite = Art.Sprite("fx/glow"), Size = new Vector2(HaloSize), Order = Space.HaloOrder, Material = Material.Additive,
            Color = look.Halo.WithAlpha(HaloBrightness * shade),
        };
        var world = new SceneObject("world")
        {
            new ConstantMove { direction = -Vector2.UnitY, speed = look.Framing.Speed }, new Parallax { maxOffset = 0.2f },
            new SceneObject("halo") { halo }.Placed(-0.7f, 0.7f), Disc(look.World),
        }.Placed(side * position.X, position.Y);
        var sphere = look.BuildSphere();
        if (sphere is var (disc, material)) world.Add(new SceneObject("sphere") { Disc(disc, material) });
        if (look.Companion is { } companion)
        {
            var art = Art.Sprite(companion.Art);
            var moon = art == look.World && sphere is { } lit ? Disc(lit.Sprite, lit.Material) : Disc(art);
            var orbit = new Orbit { Start = new Vector2(companion.X, companion.Y) * SpriteRadius, Light = moon };
            var small = new SceneObject("companion") { moon, orbit };
            small.Transform.LocalScale = new Vector2(companion.Radius);
            world.Add(small);
        }
        for (var i = 0; i < look.Ships; i++) world.Add(Ship(i));
        if (look.IsEclipse) world.With(BuildCorona(shade));
        if (look.HasStuckHand) world.Add(StuckHand.Build(side, order, look.WorldTint * dim));
        // Mirrored, so that the lit edge always faces the centre of the screen.
        world.Transform.LocalScale = new Vector2(side, look.Framing.IsLitFromBelow ? -1f : 1f) * scale;
        return world;

        SpriteRenderer Disc(Sprite sprite, Material? material = null) => new()
        {
            Sprite = sprite, Material = material ?? Material.Default, Order = order, Color = look.WorldTint * dim,
            // This flip cancels the mirroring above, so that the numerals on the clock planet stay readable.
            FlipX = look.HasStuckHand && side < 0f,
        };

        SceneObject Ship(int index)
        {
            // The lights are tiny, pale and irregular, so that players do not mistake them for bullets.
            var light = new SpriteRenderer
            {
                Sprite = Art.Sprite("fx/soft_circle"), Size = new Vector2((0.05f + 0.015f * (index % 3)) / scale), Order = order,
                Material = Material.Additive, Color = Color.Hex("#b8d8ff").WithAlpha(0.7f * shade),
            };
            var start = new Vector2(0f, 1.07f + 0.05f * (index % 4)) * SpriteRadius;
            return new SceneObject("ship")
            {
                light, new Orbit { Start = start, Light = light, Width = 1f, Seconds = 150f + 20f * (index % 4), Phase = index * index * 0.37f },
            };
        }
    }

    /// <summary>Returns the rays of an eclipsed sun, and a light along the moon's edge.</summary>
    private static SceneObject[] BuildCorona(float shade)
    {
        var rays = new SpriteRenderer
        {
            Sprite = Art.Sprite("fx/rays"), Size = new Vector2(4.6f * SpriteRadius), Order = Space.HaloOrder, Material = Material.Additive,
            Color = Color.Hex("#c86a38").WithAlpha(0.4f * shade),
        };
        var sunlight = new SpriteRenderer
        {
            Sprite = Art.Sprite("fx/flare"), Size = new Vector2(0.75f * SpriteRadius), Order = Space.BehindLandmarksOrder,
            Material = Material.Additive, Color = Color.Hex("#ffd8a8").WithAlpha(0.5f * shade),
        };
        return
        [
            new SceneObject("rays") { rays, new Turn { degreesPerSecond = 3f } },
            new SceneObject("sunlight")
            {
                sunlight, new Orbit { Start = new Vector2(-0.7f, 0.72f) * SpriteRadius, Light = sunlight, Width = 1f, Seconds = 120f },
            },
        ];
    }

    /// <summary>Moves a moon or a light around the planet, in front of it and then behind it.</summary>
    private sealed class Orbit : Component
    {
        private int order;

        /// <summary>Position when <see cref="Phase"/> is 0, at the point of the orbit that is farthest from the planet.</summary>
        public required Vector2 Start { get; init; }

        public required SpriteRenderer Light { get; init; }

        /// <summary>Width of the orbit as a fraction of its length. 1 for a circle.</summary>
        public float Width { get; init; } = 0.2f;

        /// <summary>Duration of one revolution.</summary>
        public float Seconds { get; init; } = 180f;

        /// <summary>Angle in radians from <see cref="Start"/> to the current position on the orbit.</summary>
        public float Phase { get; set; }

        protected override void OnWake()
        {
            order = Light.Order;
            Move();
        }

        protected override void OnUpdate()
        {
            Phase += Time.Delta * MathF.Tau / Seconds;
            Move();
        }

        private void Move()
        {
            var (sin, cos) = MathF.SinCos(Phase);
            Transform.LocalPosition = Start * cos + new Vector2(-Start.Y, Start.X) * (sin * Width);
            // An orbit seen from above (Width 1) never passes behind the planet. The far half of any other orbit does.
            Light.Order = Width == 1f || sin >= 0f ? order : Space.HaloOrder;
        }
    }

    /// <summary>The second hand of the stopped clock. It tries to reach the next second and falls back.</summary>
    private sealed class StuckHand : Component
    {
        private const float RestDegrees = 62f, StepDegrees = 6f;

        /// <summary>Positions of the hand during a tick, as fractions of the distance to the next second mark, and seconds at each.</summary>
        private static readonly (float Step, float Seconds)[] Positions = [(0f, 0.75f), (1f, 0.09f), (0.3f, 0.07f), (-0.25f, 0.09f)];

        /// <summary>-1 on a mirrored planet, so that the hand still moves clockwise; otherwise 1.</summary>
        private float Side { get; init; }

        public static SceneObject Build(float side, int order, Color tint) => new("second hand")
        {
            new StuckHand { Side = side }, new SpriteRenderer { Sprite = Art.Sprite("sky/clock_hand"), Order = order, Color = tint },
        };

        protected override void OnStart() => StartRoutine(Tick());

        private IEnumerator Tick()
        {
            while (true)
            {
                foreach (var (step, seconds) in Positions)
                {
                    Transform.LocalRotation = Side * (RestDegrees - step * StepDegrees);
                    yield return new WaitSeconds(seconds);
                }
            }
        }
    }
}
