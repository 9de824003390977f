namespace Nimbrel.Engine;

/// <summary>Another set of clothes for a jointed character: pictures by the names of its parts.</summary>
public sealed record SkeletonSkin(string Name, IReadOnlyDictionary<string, Sprite> Sprites);

/// <summary>A character of named, jointed parts. Its clips play on tracks side by side; a higher track wins where both move the same.</summary>
public sealed class Skeleton : ClipPlayer
{
    private readonly Dictionary<string, Sprite?> ownSprites = [];

    public List<SkeletonSkin> Skins { get; init; } = [];

    /// <summary>Puts a skin on, or takes it off if null. Parts that the skin does not name keep their own pictures.</summary>
    public void SetSkin(string? skin)
    {
        var found = skin is null ? null : Skins.Find(s => s.Name == skin);
        if (skin is not null && found is null)
        {
            Log.Error($"There is no skin \"{skin}\". Known: {string.Join(", ", Skins.Select(s => s.Name))}.", this);
            return;
        }
        foreach (var (part, sprite) in ownSprites) Dress(part, sprite);
        if (found is null) return;
        foreach (var (part, sprite) in found.Sprites)
        {
            ownSprites.TryAdd(part, PartOf(part)?.Object.Get<SpriteRenderer>()?.Sprite);
            Dress(part, sprite);
        }
    }

    private void Dress(string part, Sprite? sprite)
    {
        if (PartOf(part)?.Object.Get<SpriteRenderer>() is { } renderer) renderer.Sprite = sprite;
    }
}
