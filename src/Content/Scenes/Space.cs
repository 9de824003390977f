namespace Vantoria.Content;

/// <summary>
/// The space behind a battle that counts: three or four layers of the background table, one more by chance, streaks of light, and a flying start.
/// Its depth shows when the ship moves: the nearer a layer is, the further it gives way.
/// </summary>
public static class Space
{
    /// <summary>Draw orders in front of the clouds: a world's halo, a world behind the chapter's sights, and one in front of them.</summary>
    public const int HaloOrder = -31, BehindSightsOrder = -30, InFrontOfSightsOrder = -28;

    /// <summary>Blue, since red and amber mean danger.</summary>
    private static readonly Color Usual = new(1f, 1f, 1.35f);

    /// <summary>Any of the spaces that the campaign leads through.</summary>
    public static SceneObject Build() =>
        Build((layers, mix, pictures) => new BackgroundInGameSelector { listLayer = layers, layerMix = mix, listLayerSpriteMix = pictures }, Usual);

    /// <param name="select">Makes the one who chooses the pictures: of the layers, and of the mixed one among its own.</param>
    /// <param name="light">Falls on the clouds.</param>
    /// <param name="shade">Below 1 all is darker.</param>
    public static SceneObject Build(
        Func<List<MeshBackground>, MeshBackground, List<Sprite>, BackgroundInGameSelector> select, Color light, float shade = 1f)
    {
        const float SightsBrightness = 1.15f;
        var dim = new Color(shade, shade, shade);
        List<MeshBackground> layers =
        [
            Layer(-32, 0.03f, 0.1f, light * dim, isSky: true),
            Layer(-29, 0.11f, 0.35f, new Color(SightsBrightness, SightsBrightness, SightsBrightness, 0.85f) * dim),
            Layer(-27, 0.3f, 0.3f, tiling: 2f),
            Layer(-26, 0.75f, 0.6f, tiling: 2f),
        ];
        var mix = Layer(-31, 0.05f, 0.15f, new Color(1f, 1f, 1f, 0.22f * shade));
        return new SceneObject("space")
        {
            select(layers, mix, [Art.Sprite("background/nebula_blue"), Art.Sprite("background/nebula_violet")]),
            new BackgroundInGameStarter { listBackground = [.. layers, mix] },
        }.With([.. layers.Select(x => x.Object), mix.Object, SpeedLines.Along(layers[^1])]);
    }

    private static MeshBackground Layer(int order, float speed, float givesWay, Color? color = null, float tiling = 1f, bool isSky = false)
    {
        var picture = new ScrollingBackground { Order = order, IsSky = isSky };
        var layer = new MeshBackground
        {
            layer = picture, scrollSpeed = new Vector2(0f, speed), color = color ?? Color.White, tiling = new Vector2(tiling),
        };
        _ = new SceneObject("layer") { picture, layer, new Parallax { units = givesWay } };
        return layer;
    }
}

/// <summary>Slides aside as the ship flies to the other side.</summary>
internal sealed class Parallax : Component
{
    /// <summary>Where the ship has to be for all of it, and how quickly it follows.</summary>
    private const float Aside = 3f, Quickness = 5f;

    private float moved;

    /// <summary>At most.</summary>
    public required float units;

    protected override void OnUpdate()
    {
        var ship = PlayerShipSingleton.GetShipObject(0)?.Transform.Position.X ?? 0f;
        var wanted = -Math.Clamp(ship / Aside, -1f, 1f) * units;
        var step = (wanted - moved) * (1f - MathF.Exp(-Quickness * Time.Delta));
        moved += step;
        Transform.Position += new Vector2(step, 0f);
    }
}
