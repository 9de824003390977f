namespace Vantoria.Content;

/// <summary>The space behind a battle that counts: three or four layers of the background table, one more by chance, and a flying start.</summary>
public static class Space
{
    /// <summary>For what is before the clouds and behind the sights.</summary>
    public const int WorldOrder = -29;

    /// <summary>Shots must be the brightest thing on the screen.</summary>
    private const float Dim = 0.8f;

    /// <summary>Any of the spaces that the campaign leads through.</summary>
    public static SceneObject Build() =>
        Build((layers, mix, pictures) => new BackgroundInGameSelector { listLayer = layers, layerMix = mix, listLayerSpriteMix = pictures });

    /// <param name="select">Makes the one who chooses the pictures: of the layers, and of the mixed one among its own.</param>
    /// <param name="shade">Below 1 all is darker.</param>
    public static SceneObject Build(Func<List<MeshBackground>, MeshBackground, List<Sprite>, BackgroundInGameSelector> select, float shade = 1f)
    {
        List<MeshBackground> layers =
        [
            Layer(-31, 0.012f, new Color(shade * Dim, shade * Dim, shade * Dim)),
            Layer(-28, 0.03f, new Color(shade, shade, shade, 0.75f)),
            Layer(-27, 0.05f, tiling: 2f),
            Layer(-26, 0.13f, tiling: 2f),
        ];
        var mix = Layer(-30, 0.02f, new Color(1f, 1f, 1f, 0.22f * shade));
        return new SceneObject("space")
        {
            select(layers, mix, [Art.Sprite("background/nebula_blue"), Art.Sprite("background/nebula_violet")]),
            new BackgroundInGameStarter { listBackground = [.. layers, mix] },
        }.With([.. layers.Select(x => x.Object), mix.Object]);
    }

    private static MeshBackground Layer(int order, float speed, Color? color = null, float tiling = 1f)
    {
        var picture = new ScrollingBackground { Order = order };
        var layer = new MeshBackground
        {
            layer = picture, scrollSpeed = new Vector2(0f, speed), color = color ?? Color.White, tiling = new Vector2(tiling),
        };
        _ = new SceneObject("layer") { picture, layer };
        return layer;
    }
}
