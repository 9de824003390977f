/*
 * Builds a gallery scene in which the player's ship shoots at targets, with four steps that can be
 * run from the page. The scene's lambda creates one RangeControl and uses it three times: as a
 * component of the page object, as the source of three steps, and as the builder of the panel.
 * BlowUp needs none of its state and sets off three explosions in turn.
 */
using System.Collections;
using Vantoria.Content.Effects;

namespace Vantoria.Gallery;

/// <summary>Gallery page with all guns and bullets, and with dummies to shoot at.</summary>
public static class ShootingRange
{
    [Scene("Gallery/shooting range"), Tile("ship/ship_1", GalleryPart.Battle)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var range = new RangeControl();
        return
        [
            new SceneObject("page")
            {
                new GalleryPage
                {
                    About = "Move the mouse to fly. Arrow keys choose the gun and the bullet, numbers the gun level.",
                    Steps =
                    [
                        new("every gun fires and hits", range.TryGuns),
                        new("every bullet hits", range.TryBullets),
                        new("5,000 bullets at once", range.TryBlizzard),
                        new("explosions in three sizes", BlowUp),
                    ],
                },
                range,
            },
            .. BattleWorld.Build(),
            Turret.Build(),
            range.BuildPanel(),
        ];
    });

    private static IEnumerator BlowUp()
    {
        (Explosion Kind, Vector2 Place)[] blasts = [(Explosions.Small, new(-2.2f, 0f)), (Explosions.Medium, new(1.2f, -0.4f)),
            (Explosions.Big, new(0f, 1.5f))];
        foreach (var (kind, position) in blasts)
        {
            kind.SetOff(position);
            // The pause also follows the last blast, so the step lasts 4.5 seconds in all.
            yield return new WaitSeconds(1.5f);
        }
    }
}
