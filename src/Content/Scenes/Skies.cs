using System.Collections;
using Vantoria.Content.Enemies;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The ten skies of the campaign, one for each chapter.</summary>
public static class Skies
{
    private const float AtBossShade = 0.75f;
    private const int StormChapter = 7;

    /// <summary>Builds the objects that all battles have in common, with the sky of a campaign level.</summary>
    /// <param name="tunes">Music tracks, which alternate. Empty for the chapter's own track.</param>
    public static SceneObject[] BuildBattle(int level, params string[] tunes) =>
    [
        .. BattleWorld.Build(Build(level)),
        .. tunes is [] ? BattleRules.Build([GetTune(level)], GetStartBar(level)) : BattleRules.Build(tunes),
    ];

    /// <summary>Returns a random level, for the sky of a battle outside the campaign.</summary>
    public static int PickLevel() => Rng.Range(1, BackgroundInGameTable.Rows.Count + 1);

    /// <summary>Returns the music of a level's chapter.</summary>
    public static string GetTune(int level) => Chapters.GetLook(Chapters.GetChapter(level)).Tune;

    /// <summary>Returns the bar at which a chapter's tune starts, so that successive levels do not all start with the same melody.</summary>
    private static int GetStartBar(int level)
    {
        // All chapter tunes start and end with a section of eight bars.
        const int SectionBars = 8;
        if (level % Chapters.Levels == 0) return -SectionBars;
        return level % 3 == 2 ? SectionBars : 0;
    }

    /// <summary>Builds the sky of a level. It is darker on levels with a boss.</summary>
    private static SceneObject Build(int level)
    {
        var look = Chapters.GetLook(Chapters.GetChapter(level));
        var shade = BossLevels.HasBoss(level) ? AtBossShade : 1f;
        var sky = Space.Build((layers, mix, pictures) =>
            new CampaignBackgroundInGameSelector { level = level, listLayer = layers, layerMix = mix, listLayerSpriteMix = pictures },
            look.Light, shade);
        sky.Add(new Costumes { Sky = look.Name, Haze = Color.Lerp(look.Halo, Color.Hex("#303860"), 0.4f) });
        if (Chapters.GetChapter(level) == StormChapter) sky.Add(Lightning.Build());
        return sky.With(Planet.Build(level, look, shade));
    }

    /// <summary>Sheet lightning behind the clouds: two faint flashes, then a pause.</summary>
    private sealed class Lightning : Component
    {
        private const float Brightness = 0.22f;

        /// <summary>Seconds in which each flash fades, and its opacity at the end.</summary>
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
                    // WaitSeconds would end before the last step of the fade, which would then overwrite the next flash.
                    yield return light.DoFade(end, seconds).SetEase(Ease.Linear).WaitForCompletion();
                }
            }
        }
    }
}
