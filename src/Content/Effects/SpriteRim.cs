namespace Vantoria.Content.Effects;

/// <summary>Draws an outline around a sprite, in front of the sprite's own shadow.</summary>
internal class SpriteRim : Renderer
{
    /// <summary>Resolution of enemies and ships in the atlas.</summary>
    private const float TexelsPerPixel = 2f;

    private readonly float width;

    /// <param name="width">Width of the outline, in pixels of the sprite.</param>
    /// <param name="minAlpha">Alpha from which the sprite counts as opaque. Enemies have a soft shadow, which is not outlined.</param>
    public SpriteRim(float width, float minAlpha = 0.8f)
    {
        this.width = width;
        Material = new Material { Shader = "rim" };
        Material.Set("_MinAlpha", minAlpha);
        Material.Set("_RimWidth", width * TexelsPerPixel);
    }

    public required SpriteRenderer picture;
    public Color color = Color.White;

    protected override void Draw(DrawList list)
    {
        if (picture.Sprite is not { } sprite || !picture.IsActiveAndEnabled) return;
        Material.SetArea("_Area", sprite);
        var margin = new Vector2(width) / sprite.PixelSize;
        var (size, uvMargin) = (picture.Size ?? sprite.Size, margin * (sprite.UvMax - sprite.UvMin));
        var (min, max) = ((-sprite.Pivot - margin) * size, (Vector2.One - sprite.Pivot + margin) * size);
        if (picture.FlipX) (min.X, max.X) = (-min.X, -max.X);
        var tint = Material.Tint(color.WithAlpha(color.A * picture.Alpha));
        list.Quad(sprite.Texture, Material, picture.Transform.World, min, max, sprite.UvMin - uvMargin, sprite.UvMax + uvMargin, tint);
    }
}
