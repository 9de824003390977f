namespace Vantoria.Content.Effects;

/// <summary>Shows the pictures of its object and below in plain white for a moment: the answer to every hit.</summary>
public sealed class HitFlash : Renderer
{
    // What is as large as a boss must not flash more than three times a second: some players cannot bear it.
    private const float Seconds = 0.06f, Rest = 0.34f;

    private static readonly Material Silhouette = new() { Shader = "silhouette" };

    private readonly List<SpriteRenderer> pictures = [];
    private float left;

    public HitFlash()
    {
        Material = Silhouette;
        Order = BattleOrder.Enemy + 9;
    }

    /// <summary>How white it gets, from 0 to 1.</summary>
    public float Strength { get; set; } = 0.7f;

    /// <summary>Under steady fire it flickers, so that what is hit can still be seen.</summary>
    public void Flash()
    {
        if (left <= 0f) left = Seconds + Rest;
    }

    protected override void OnEnabled()
    {
        left = 0f;
        pictures.Clear();
        Object.GetAllInChildren(pictures, includeInactive: true);
        // Lights have no shape of their own.
        pictures.RemoveAll(static x => x.Material.Blend == BlendMode.Additive);
    }

    protected override void OnUpdate() => left = MathF.Max(0f, left - Time.Delta);

    protected override void Draw(DrawList list)
    {
        if (left <= Rest) return;
        var white = Color.White.WithAlpha(Strength * MathF.Min(1f, (left - Rest) / Seconds * 1.5f));
        foreach (var picture in pictures)
        {
            if (picture.Sprite is not { } sprite || !picture.IsActiveAndEnabled) continue;
            var size = picture.Size ?? sprite.Size;
            var min = -sprite.Pivot * size;
            var flip = new Vector2(picture.FlipX ? -1f : 1f, picture.FlipY ? -1f : 1f);
            list.Sprite(sprite, Material, picture.Transform.World, new Rect(min * flip, (min + size) * flip), white);
        }
    }
}
