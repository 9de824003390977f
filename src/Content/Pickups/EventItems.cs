using Vantoria.Content.Effects;

namespace Vantoria.Content.Pickups;

/// <summary>Items that enemies drop and that go into the player's inventory.</summary>
public static class EventItems
{
    private const float PictureSize = 0.66f, BubbleSize = 1.1f;

    /// <summary>
    /// Items fall freely until the end of the bounce, then sink slowly. Those of a boss must reach the ship's part of the screen before the ship
    /// flies off after a victory.
    /// </summary>
    private const float BounceSeconds = 1.2f, SinkSpeed = 1.2f;

    [Template("Pickup/evolution stone")]
    public static readonly Template<EvolutionStoneItem> EvolutionStone =
        Of("evolution stone", "violet", (icon, body) => new EvolutionStoneItem { itemIcon = icon, rigidbody2D = body, collectSFX = CollectSound });

    [Template("Pickup/special mission item")]
    public static readonly Template<SpecialMissionItem> SpecialMission =
        Of("special mission item", "blue", (icon, body) => new SpecialMissionItem { itemIcon = icon, rigidbody2D = body, collectSFX = CollectSound });

    private static readonly SoundData CollectSound = new("Battle", "Pickup");

    /// <param name="color">Colour of the bubble around the item.</param>
    private static Template<T> Of<T>(string name, string color, Func<SpriteRenderer, Body, T> makeItem) where T : EventItem => new(() =>
    {
        var icon = new SpriteRenderer { Size = new Vector2(PictureSize), Order = BattleOrder.EventItem };
        // With this mass, the item's initial push lifts it by about an enemy's height.
        var body = new Body { Mass = 4f };
        var item = makeItem(icon, body);
        (item.bounceUpDuration, item.speedAfterBounce) = (BounceSeconds, SinkSpeed);
        return new SceneObject(name, LayerLibrary.Pickup)
        {
            body, item, new CircleCollider { Radius = 0.35f },
            new SceneObject("shine")
            {
                new Pulse { amount = 0.2f, rate = 1.2f },
                new SpriteRenderer
                {
                    Sprite = Art.Sprite("fx/glow"), Size = new Vector2(1.7f), Material = Material.Additive,
                    Color = Glow.Violet.Middle.WithAlpha(0.55f), Order = BattleOrder.EventItem - 2,
                },
            },
            // Some items are as red as enemy bullets. The bubble around the icon shows that they are safe to touch.
            new SceneObject("picture")
            {
                new Pulse { amount = 0.07f }, icon,
                new SceneObject("bubble")
                {
                    new SpriteRenderer
                    {
                        Sprite = Art.Sprite($"pickup/bubble_{color}"), Size = new Vector2(BubbleSize), Order = BattleOrder.EventItem - 1,
                    },
                },
            },
        };
    });
}
