using Nimbrel.Effect.Bloom;

namespace Vantoria.Content;

/// <summary>The camera, walls, sound and sky that every battle needs.</summary>
public static class BattleWorld
{
    /// <summary>Distance in units from the play area to the walls that remove bullets.</summary>
    private const float WallSpacing = 1.6f;

    /// <summary>Folders whose sprites are loaded before the fight. A boss's sprites are loaded when the boss is built.</summary>
    private static readonly string[] ArtFolders = ["bullet", "drone", "enemy", "fx", "pickup", "ship", "special"];

    /// <summary>Shaders that battles use, loaded in advance. Compiling them on their first use would cause stutter.</summary>
    private static readonly string[] Shaders = ["planet", "beam", "silhouette", "brighten", "cracks", "shadow", "rim", "dissolve", "flash", "golden"];

    public static SceneObject[] Build(string space = "space_indigo") => Build(Sky.Build(space));

    public static SceneObject[] Build(SceneObject sky)
    {
        Preload();
        var (camera, bloom) = (new Camera(), new MobileBloomORI { intensity = 0.6f });
        return
        [
            new SceneObject("camera")
            {
                camera, new ScreenInWorld { camera = camera }, new CameraController { Camera = camera, defaultShakeSetting = new(0.2f) },
                bloom, new CameraBloomSettingLoader { bloomComponent = bloom },
            },
            new SceneObject("pools") { new PoolManager() },
            new SceneObject("sound") { new SoundManager() },
            Borders(),
            sky,
        ];
    }

    /// <summary>Loads shaders, sounds and sprites, so that the fight does not stutter on their first use.</summary>
    private static void Preload()
    {
        foreach (var folder in ArtFolders) Art.Prepare(folder);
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
