using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The ten skies of the campaign, a chapter each. Every sky has a space, its sights, and a world that comes nearer from level to level.</summary>
public static class Skies
{
    private const float FirstSize = 0.45f, SizePerLevel = 0.085f, AtBossShade = 0.6f;

    private static readonly string[] Names =
        ["doorstep", "docks", "hive", "ocean", "winter", "carnival", "storm", "garden", "clock", "court"];

    public static Sprite SpaceOf(int chapter) => Art.Sprite("sky/" + NameOf(chapter));

    public static Sprite WorldOf(int chapter) => Art.Sprite($"sky/{NameOf(chapter)}_world");

    /// <summary>What lies behind a campaign battle. Where a boss waits it is darker.</summary>
    public static SceneObject Build(int level)
    {
        var shade = level % 4 == 0 ? AtBossShade : 1f;
        var sky = Space.Build((layers, mix, pictures) =>
            new CampaignBackgroundInGameSelector { listLayer = layers, layerMix = mix, listLayerSpriteMix = pictures }, shade);
        return sky.With(new SceneObject("world")
        {
            new FarWorld { side = level % 2 == 0 ? 1f : -1f, size = FirstSize + SizePerLevel * ((level - 1) % Chapters.Levels) },
            new SpriteRenderer
            {
                Sprite = WorldOf(Chapters.Of(level)), Order = Space.WorldOrder, Color = new Color(0.72f * shade, 0.72f * shade, 0.8f * shade),
            },
        });
    }

    private static string NameOf(int chapter) => Names[(chapter - 1) % Names.Length];

    /// <summary>Passes so slowly that a battle ends before it is gone.</summary>
    private sealed class FarWorld : Component
    {
        private const float Speed = 0.045f;

        public required float side, size;

        protected override void OnStart() => (Transform.Position, Transform.LocalScale) = (new Vector2(side * 2.1f, 3.6f), new Vector2(size));

        protected override void OnUpdate() => Transform.Position -= new Vector2(0f, Speed * Time.Delta);
    }
}
