namespace Vantoria.Content.UI;

/// <summary>Shows a boss that the player has not met yet as a shadow with glowing eyes.</summary>
internal static class BossShadow
{
    /// <summary>Colour of the rim in the menus, where the background is blue or violet.</summary>
    public static readonly Color MenuRim = Color.Hex("#b0c4ff");

    /// <summary>Returns a material that draws a sprite's silhouette with a rim of light.</summary>
    /// <param name="rimWidth">Width of the rim, in pixels of the sprite.</param>
    public static Material Material(Color rim, float rimWidth)
    {
        var material = new Material { Shader = "shadow" };
        material.Set("_RimColor", rim);
        material.Set("_RimWidth", rimWidth);
        return material;
    }

    /// <summary>Returns the eyes to place over an image of a boss.</summary>
    /// <param name="box">Size of the box into which the boss's image is fitted.</param>
    public static SceneObject Eyes(string bossId, Vector2 box)
    {
        var (whole, eyes) = (Art.Sprite($"boss/{bossId}").PixelSize, Art.Sprite($"boss/{bossId.Replace("boss", "eyes", StringComparison.Ordinal)}"));
        var scale = MathF.Min(box.X / whole.X, box.Y / whole.Y);
        // The eyes' sprite has its pivot at the centre of the boss, so the pivot determines the position of the eyes.
        var (size, at) = (eyes.PixelSize * scale, (new Vector2(0.5f) - eyes.Pivot) * eyes.PixelSize * scale);
        return Kit.Picture(eyes, UiRect.Center(size.X, size.Y, at.X, at.Y));
    }
}
