namespace Vantoria.Content.Effects;

/// <summary>Covers an object's sprites in white for a moment after a hit. With <see cref="OnlyBrightens"/>, it brightens them instead.</summary>
public sealed class HitFlash : Renderer
{
    // More than three flashes per second could harm players with photosensitive epilepsy.
    private const float FlashSeconds = 0.06f, PauseSeconds = 0.34f;

    private static readonly Material Silhouette = new() { Shader = "silhouette" }, Brighter = new() { Shader = "brighten" };

    private readonly List<SpriteRenderer> sprites = [];
    private (Material Usual, Material Brighter) materials = (Material.Default, Brighter);
    private float secondsLeft;

    public HitFlash()
    {
        Material = Silhouette;
        Order = BattleOrder.Enemy + 9;
    }

    /// <summary>Opacity of the white flash, from 0 to 1.</summary>
    public float Strength { get; set; } = 0.7f;

    /// <summary>True if a hit brightens the sprites instead of covering them in white. For large enemies under constant fire.</summary>
    public bool OnlyBrightens { get; init; }

    /// <summary>Starts a flash, unless the last one was too recent.</summary>
    public void Flash()
    {
        if (secondsLeft <= 0f) secondsLeft = FlashSeconds + PauseSeconds;
    }

    /// <summary>Sets the usual material of the sprites, and the brighter material that they get when hit.</summary>
    public void ChangeMaterials(Material usual, Material brighter)
    {
        Brighten(false);
        Replace(materials.Usual, usual);
        materials = (usual, brighter);
    }

    protected override void OnEnabled()
    {
        secondsLeft = 0f;
        sprites.Clear();
        Object.GetAllInChildren(sprites, includeInactive: true);
        // Leave out additive sprites: they are glows without a silhouette that the flash could fill.
        sprites.RemoveAll(static x => x.Material.Blend == BlendMode.Additive);
    }

    protected override void OnDisabled() => Brighten(false);

    protected override void OnUpdate()
    {
        secondsLeft = MathF.Max(0f, secondsLeft - Time.Delta);
        if (OnlyBrightens) Brighten(secondsLeft > PauseSeconds);
    }

    protected override void Draw(DrawList list)
    {
        if (OnlyBrightens || secondsLeft <= PauseSeconds) return;
        var white = Color.White.WithAlpha(Strength * MathF.Min(1f, (secondsLeft - PauseSeconds) / FlashSeconds * 1.5f));
        foreach (var picture in sprites)
        {
            if (picture.Sprite is not { } sprite || !picture.IsActiveAndEnabled) continue;
            var size = picture.Size ?? sprite.Size;
            var min = -sprite.Pivot * size;
            var flip = new Vector2(picture.FlipX ? -1f : 1f, picture.FlipY ? -1f : 1f);
            list.Sprite(sprite, Material, picture.Transform.World, new Rect(min * flip, (min + size) * flip), white);
        }
    }

    private void Brighten(bool on)
    {
        if (on) Replace(materials.Usual, materials.Brighter);
        else Replace(materials.Brighter, materials.Usual);
    }

    /// <summary>Replaces the material of all sprites that use <paramref name="from"/>.</summary>
    private void Replace(Material from, Material to)
    {
        foreach (var picture in sprites)
            if (picture.Material == from) picture.Material = to;
    }
}
