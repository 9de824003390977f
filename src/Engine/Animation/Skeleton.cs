namespace Nimbrel.Engine;

/// <summary>Alternative sprites for a skeleton, by part name.</summary>
public sealed record SkeletonSkin(string Name, IReadOnlyDictionary<string, Sprite> Sprites);

/// <summary>A character made of jointed parts. Clips play on numbered tracks, whose movements add up.</summary>
public sealed class Skeleton : ClipPlayer
{
    private readonly Dictionary<string, Sprite?> ownSprites = [];

    public List<SkeletonSkin> Skins { get; init; } = [];

    /// <summary>Applies a skin, or restores the original sprites if null.</summary>
    public void SetSkin(string? skin)
    {
        var found = skin is null ? null : Skins.Find(s => s.Name == skin);
        if (skin is not null && found is null)
        {
            Log.Error($"There is no skin \"{skin}\". Known: {string.Join(", ", Skins.Select(s => s.Name))}.", this);
            return;
        }
        foreach (var (part, sprite) in ownSprites) SetSprite(part, sprite);
        if (found is null) return;
        foreach (var (part, sprite) in found.Sprites)
        {
            ownSprites.TryAdd(part, FindPart(part)?.Object.Get<SpriteRenderer>()?.Sprite);
            SetSprite(part, sprite);
        }
    }

    private void SetSprite(string part, Sprite? sprite)
    {
        if (FindPart(part)?.Object.Get<SpriteRenderer>() is { } renderer) renderer.Sprite = sprite;
    }
}
