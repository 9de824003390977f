namespace Vantoria.Content;

/// <summary>The scrolling background of a battle. Its layers shift sideways when the ship moves.</summary>
public static class Space
{
    /// <summary>Sorting order of the halos around planets.</summary>
    public const int HaloOrder = -31;

    /// <summary>Sorting order of planets behind the landmarks. Landmarks are objects in the sky, such as constellations.</summary>
    public const int BehindLandmarksOrder = -30;

    /// <summary>Sorting order of planets in front of the landmarks.</summary>
    public const int InFrontOfLandmarksOrder = -28;

    /// <summary>Default colour of the light on the clouds. Blue, because red and amber mean danger.</summary>
    private static readonly Color DefaultLight = new(1f, 1f, 1.35f);

    /// <summary>Builds a campaign background, chosen at random.</summary>
    public static SceneObject Build() =>
        Build(
            (layers, mix, pictures) => new BackgroundInGameSelector { listLayer = layers, layerMix = mix, listLayerSpriteMix = pictures },
            DefaultLight);

    /// <param name="select">Returns the component that chooses the sprites. Called with the layers, an additional
    /// layer for the nebula, and the nebula's possible sprites.</param>
    /// <param name="light">Tint of the clouds.</param>
    /// <param name="shade">Brightness from 0 to 1.</param>
    public static SceneObject Build(
        Func<List<MeshBackground>, MeshBackground, List<Sprite>, BackgroundInGameSelector> select, Color light, float shade = 1f)
    {
        const float LandmarksBrightness = 1.15f;
        var dim = new Color(shade, shade, shade);
        List<MeshBackground> layers =
        [
            Layer(-34, 0.03f, 0.1f, light * dim, isSky: true),
            Layer(-29, 0.11f, 0.35f, new Color(LandmarksBrightness, LandmarksBrightness, LandmarksBrightness, 0.9f) * dim),
            // The stars are behind planets and landmarks, and slower than these.
            Layer(-32, 0.06f, 0.15f),
            // Silhouettes that pass close to the camera.
            Layer(-26, 0.2f, 0.9f, new Color(1f, 1f, 1f, 0.8f) * dim),
        ];
        var mix = Layer(-33, 0.05f, 0.15f, new Color(1f, 1f, 1f, 0.22f * shade));
        return new SceneObject("space")
        {
            select(layers, mix, [Art.Sprite("background/nebula_blue"), Art.Sprite("background/nebula_violet")]),
            new BackgroundInGameStarter { listBackground = [.. layers, mix] },
        }.With([.. layers.Select(x => x.Object), mix.Object, SpeedLines.BuildFor(layers[^1])]);
    }

    private static MeshBackground Layer(int order, float scrollSpeed, float parallax, Color? color = null, bool isSky = false)
    {
        var picture = new ScrollingBackground { Order = order, IsSky = isSky };
        var layer = new MeshBackground
        {
            layer = picture, scrollSpeed = new Vector2(0f, scrollSpeed), color = color ?? Color.White,
            // Leaves space for the parallax movement.
            scaleAfterMatchSizeWithScreen = 1.12f,
        };
        _ = new SceneObject("layer") { picture, layer, new Parallax { maxOffset = parallax } };
        return layer;
    }
}

/// <summary>Shifts an object sideways when the ship moves, in the opposite direction.</summary>
internal sealed class Parallax : Component
{
    /// <summary>Distance of the ship from the centre, in units, at which the object's offset reaches <see cref="maxOffset"/>.</summary>
    private const float FullOffsetX = 3f;

    /// <summary>Rate at which the object follows the ship's movement. Higher values are faster.</summary>
    private const float FollowRate = 5f;

    private float offset;

    /// <summary>Maximum sideways offset of the object, in units.</summary>
    public required float maxOffset;

    protected override void OnUpdate()
    {
        var shipX = PlayerShipSingleton.GetShipObject(0)?.Transform.Position.X ?? 0f;
        var target = -Math.Clamp(shipX / FullOffsetX, -1f, 1f) * maxOffset;
        var step = (target - offset) * (1f - MathF.Exp(-FollowRate * Time.Delta));
        offset += step;
        Transform.Position += new Vector2(step, 0f);
    }
}
