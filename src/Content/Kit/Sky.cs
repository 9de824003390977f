namespace Vantoria.Content;

/// <summary>A sky that scrolls endlessly, in three parallax layers.</summary>
public static class Sky
{
    public static SceneObject Build(string space = "space_indigo") => new("sky")
    {
        Layer("background/" + space, 0.02f, -30, isSky: true),
        Layer("background/stars_far", 0.06f, -29),
        Layer("background/stars_near", 0.14f, -28),
    };

    /// <summary>Returns a sky that does not scroll, as the background of a screen.</summary>
    public static SceneObject BuildStill(string space) =>
        new("space") { UiRect.Center(720f, 1440f), new Image { Sprite = Art.Sprite("background/" + space), IsSky = true } };

    private static SceneObject Layer(string art, float speed, int order, bool isSky = false)
    {
        var sprite = Art.Sprite(art);
        return new SceneObject(art)
        {
            new ScrollingBackground
            {
                Sprite = sprite,
                Order = order,
                IsSky = isSky,
                Speed = new(0f, speed),
                Tiling = new Vector2(7.2f, Camera.PlayHeight) / sprite.Size,
            },
        };
    }
}
