using Nimbrel.Effect.Bloom;

namespace Vantoria.Content;

/// <summary>What every battle takes place in: the camera with its play area, the walls where shots end, pools, sound and sky.</summary>
public static class BattleWorld
{
    /// <summary>The walls stand this far outside the play area.</summary>
    private const float WallSpacing = 1.6f;

    /// <summary>Folders of pictures that may first be seen in the middle of a fight. Each boss, who has pages of his own, is built before it.</summary>
    private static readonly string[] Pictures = ["bullet", "drone", "enemy", "fx", "pickup", "ship", "special"];

    /// <summary>
    /// Shaders of hits, of a boss's warning, of the winged shots and of the result's buttons. The graphics driver compiles each at its first use.
    /// </summary>
    private static readonly string[] Shaders = ["silhouette", "shadow", "dissolve", "flash"];

    public static SceneObject[] Build(string space = "space_indigo") => Build(Sky.Build(space));

    public static SceneObject[] Build(SceneObject sky)
    {
        ReadAhead();
        var (camera, bloom) = (new Camera(), new MobileBloomORI { intensity = 0.6f });
        return
        [
            new SceneObject("camera")
            {
                camera, new ScreenInWorld { camera = camera }, new CameraController { Camera = camera },
                bloom, new CameraBloomSettingLoader { bloomComponent = bloom },
            },
            new SceneObject("pools") { new PoolManager() },
            new SceneObject("sound") { new SoundManager() },
            Borders(),
            sky,
        ];
    }

    /// <summary>A fight must not stop for a file, and nobody waits for these behind the loading screen.</summary>
    private static void ReadAhead()
    {
        foreach (var folder in Pictures) Art.Prepare(folder);
        foreach (var shader in Shaders) FrameRenderer.Backend?.Prepare(shader);
        foreach (var sounds in new[] { "Battle", "UI" }) Resources.Load<SoundDatabase>($"Sound/{sounds}");
    }

    private static SceneObject Borders()
    {
        var (left, right) = (Wall("left", 1f, 20f), Wall("right", 1f, 20f));
        var (top, bottom) = (Wall("top", 20f, 1f), Wall("bottom", 20f, 1f));
        return new SceneObject("borders")
        {
            new ScreenBorderController { spacing = WallSpacing, leftBorder = left, rightBorder = right, topBorder = top, bottomBorder = bottom },
            left, right, top, bottom,
        };
    }

    private static SceneObject Wall(string name, float width, float height) =>
        new(name, LayerLibrary.ScreenBorder) { new BoxCollider { Size = new Vector2(width, height) } };
}
