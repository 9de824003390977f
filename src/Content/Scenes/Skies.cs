using System.Collections;
using Vantoria.Content.Enemies;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The ten skies of the campaign, one for each chapter. In every sky, a planet gets closer with each level.</summary>
public static class Skies
{
    private const float AtBossShade = 0.75f;
    private const int StormChapter = 7, ClockChapter = 9;

    /// <summary>Radius of the disc in every "sky/…_world" sprite, in units.</summary>
    private const float SpriteRadius = 1.5f;

    /// <summary>Diameter of the light around a planet, before the planet is scaled.</summary>
    private const float HaloSize = 8f;

    private const float HaloBrightness = 0.4f;

    /// <summary>Builds the parts that every battle needs, with the sky of a campaign level and the music of its chapter.</summary>
    /// <param name="tune">Name of the music track. Null for the chapter's own track.</param>
    public static SceneObject[] BuildBattle(int level, string? tune = null) =>
        [.. BattleWorld.Build(Build(level)), .. BattleRules.Build(tune ?? Chapters.GetLook(Chapters.GetChapter(level)).Tune)];

    /// <summary>Builds the sky of a level. It is darker on levels with a boss.</summary>
    private static SceneObject Build(int level)
    {
        var look = Chapters.GetLook(Chapters.GetChapter(level));
        var shade = level % 4 == 0 ? AtBossShade : 1f;
        var sky = Space.Build((layers, mix, pictures) =>
            new CampaignBackgroundInGameSelector { level = level, listLayer = layers, layerMix = mix, listLayerSpriteMix = pictures },
            look.Light, shade);
        sky.Add(new Costumes { Sky = look.Name });
        if (Chapters.GetChapter(level) == StormChapter) sky.Add(Lightning.Build());
        return sky.With(FarWorld(level, look, shade));
    }

    private static SceneObject FarWorld(int level, ChapterLook look, float shade)
    {
        var side = level % 2 == 0 ? 1f : -1f;
        var chapter = Chapters.GetChapter(level);
        var (position, radius) = look.Framing.At((level - 1) % Chapters.Levels / (Chapters.Levels - 1f));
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
        if (look.Companion is { } companion)
        {
            var small = new SceneObject("companion") { Disc(Art.Sprite(companion.Art)) };
            small.Transform.LocalScale = new Vector2(companion.Radius);
            world.Add(small.Placed(companion.X * SpriteRadius, companion.Y * SpriteRadius));
        }
        // Mirrored, so that the lit edge always faces the centre of the screen.
        world.Transform.LocalScale = new Vector2(side, 1f) * radius / SpriteRadius;
        return world;

        SpriteRenderer Disc(Sprite sprite) => new()
        {
            Sprite = sprite, Order = look.HasFarLandmarks ? Space.InFrontOfLandmarksOrder : Space.BehindLandmarksOrder,
            Color = look.WorldTint * new Color(shade, shade, shade),
            // This flip cancels the mirroring above, so that the numerals on the clock planet stay readable.
            FlipX = chapter == ClockChapter && side < 0f,
        };
    }

    /// <summary>Sheet lightning behind the clouds: two faint flashes, then a pause.</summary>
    private sealed class Lightning : Component
    {
        private const float Brightness = 0.22f;

        /// <summary>
        /// For each flash: seconds in which it fades, and its opacity at the end. The second flash begins before the first has faded completely.
        /// </summary>
        private static readonly (float Seconds, float End)[] Flashes = [(0.17f, 0.137f), (0.45f, 0f)];

        public static SceneObject Build() => new("lightning")
        {
            new Lightning(),
            new SpriteRenderer
            {
                Sprite = Art.Sprite("fx/glow"), Size = new Vector2(13f, 9f), Order = Space.BehindLandmarksOrder, Material = Material.Additive,
                Color = new Color(0.7f, 0.8f, 1f, 0f),
            },
        };

        protected override void OnStart() => StartRoutine(Flash());

        private IEnumerator Flash()
        {
            var light = Object.Require<SpriteRenderer>();
            while (true)
            {
                yield return new WaitSeconds(Rng.Range(4f, 9f));
                Transform.Position = new Vector2(Rng.Range(-3f, 3f), Rng.Range(0f, 5f));
                foreach (var (seconds, end) in Flashes)
                {
                    light.Alpha = Brightness;
                    light.DoFade(end, seconds).SetEase(Ease.Linear);
                    yield return new WaitSeconds(seconds);
                }
            }
        }
    }
}
