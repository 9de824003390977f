using System.Collections;
using Vantoria.Content.Effects;

namespace Vantoria.Gallery;

/// <summary>Every gun and every bullet, with dummies to shoot at.</summary>
public static class ShootingRange
{
    [Scene("Gallery/shooting range"), Tile("ship/ship_1", GalleryPart.Battle)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var camera = new Camera();
        var range = new RangeControl();
        SceneObject[] borders = [Border(1f, 20f), Border(1f, 20f), Border(20f, 1f), Border(20f, 1f)];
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
            new SceneObject("camera") { camera, new ScreenInWorld { camera = camera } },
            new SceneObject("sound") { new SoundManager() },
            new SceneObject("borders")
            {
                new ScreenBorderController { spacing = 1.6f, leftBorder = borders[0], rightBorder = borders[1], topBorder = borders[2], bottomBorder = borders[3] },
                borders[0], borders[1], borders[2], borders[3],
            },
            GalleryList.Sky(),
            Turret.Build(),
            range.BuildPanel(),
        ];
    });

    private static IEnumerator BlowUp()
    {
        (Explosion Kind, Vector2 Place)[] blasts = [(Explosion.Small, new(-2.2f, 0f)), (Explosion.Medium, new(1.2f, -0.4f)), (Explosion.Big, new(0f, 1.5f))];
        foreach (var (kind, place) in blasts)
        {
            kind.SetOff(place);
            yield return new WaitSeconds(1.5f);
        }
    }

    private static SceneObject Border(float width, float height) =>
        new("border", LayerLibrary.ScreenBorder) { new BoxCollider { Size = new Vector2(width, height) } };
}
