using System.Numerics;
using System.Text.Json;

namespace Nimbrel.Engine;

/// <summary>The game's sprites by name, such as "enemy/scout".</summary>
public static class Art
{
    private static readonly Lock Gate = new();
    private static readonly Dictionary<string, Sprite> Placeholders = [];
    private static Dictionary<string, Sprite>? sprites;
    private static string? loadedRoot;

    // Forgets the placeholders, so that missing sprites are logged again after a reset.
    static Art() => Statics.OnReset(() =>
    {
        lock (Gate) Placeholders.Clear();
    });

    /// <summary>Returns the sprite. If it is missing, returns a conspicuous placeholder and logs an error once.</summary>
    public static Sprite Sprite(string name)
    {
        if (Find(name) is { } found)
        {
            if (found.Texture.Native is null) FrameRenderer.Backend?.Prepare(found.Texture);
            return found;
        }
        lock (Gate)
        {
            if (Placeholders.TryGetValue(name, out var known)) return known;
            Log.Error($"There is no picture \"{name}\" in assets/Art, so a placeholder is drawn.");
            return Placeholders[name] = new Sprite
            {
                Name = name,
                Texture = PlaceholderTexture,
                PixelSize = new Vector2(64f),
                IsPlaceholder = true,
            };
        }
    }

    /// <summary>Starts loading a folder's atlas pages in the background, to avoid a stall during the game.</summary>
    public static void Prepare(string folder)
    {
        if (FrameRenderer.Backend is not { } backend) return;
        List<Texture> pages;
        lock (Gate) pages = [.. Atlas.Values.Where(x => x.Name.StartsWith(folder + "/", StringComparison.Ordinal)).Select(x => x.Texture).Distinct()];
        foreach (var page in pages) backend.Prepare(page);
    }

    /// <summary>Returns the numbered frames or variants of a sprite: "fx/smoke_" and 3 give "fx/smoke_1" to "fx/smoke_3".</summary>
    public static Sprite[] Sprites(string name, int count) => [.. Enumerable.Range(1, count).Select(i => Sprite($"{name}{i}"))];

    /// <summary>Returns the sprite with the given name, or null.</summary>
    public static Sprite? Find(string name)
    {
        lock (Gate) return Atlas.GetValueOrDefault(name);
    }

    private static Texture PlaceholderTexture { get; } = new(2, 2,
    [
        255, 0, 200, 255, 30, 0, 40, 255,
        30, 0, 40, 255, 255, 0, 200, 255,
    ])
    { Repeats = true };

    private static Dictionary<string, Sprite> Atlas
    {
        get
        {
            if (sprites is not null && loadedRoot == Resources.Root) return sprites;
            loadedRoot = Resources.Root;
            return sprites = Read(Path.Combine(Resources.Root, "Art", "atlas.json"));
        }
    }

    private static Dictionary<string, Sprite> Read(string file)
    {
        var found = new Dictionary<string, Sprite>(StringComparer.Ordinal);
        if (!File.Exists(file)) return found;
        using var atlas = JsonText.ReadBuilt(file);
        var folder = Path.GetDirectoryName(file)!;
        var pages = new List<Texture>();
        foreach (var page in atlas.RootElement.GetProperty("pages").EnumerateArray())
        {
            var isPremultiplied = page.TryGetProperty("premultiplied", out var flag) && flag.GetBoolean();
            pages.Add(new Texture(
                Path.Combine(folder, page.GetProperty("file").GetString()!),
                page.GetProperty("width").GetInt32(), page.GetProperty("height").GetInt32(),
                isPremultiplied ? TextureKind.Premultiplied : TextureKind.Straight));
        }
        foreach (var entry in atlas.RootElement.GetProperty("sprites").EnumerateObject())
        {
            var s = entry.Value;
            var page = pages[s.GetProperty("page").GetInt32()];
            var corner = new Vector2(ReadNumber(s, "x"), ReadNumber(s, "y"));
            var size = new Vector2(ReadNumber(s, "w"), ReadNumber(s, "h"));
            var scale = s.TryGetProperty("scale", out var own) ? own.GetSingle() : 2f;
            var pageSize = new Vector2(page.Width, page.Height);
            var sprite = found[entry.Name] = new Sprite
            {
                Name = entry.Name,
                Texture = page,
                PixelSize = size / scale,
                UvMin = new Vector2(corner.X, corner.Y + size.Y) / pageSize,
                UvMax = new Vector2(corner.X + size.X, corner.Y) / pageSize,
                Pivot = s.TryGetProperty("pivot", out var pivot) ? new Vector2(pivot[0].GetSingle(), pivot[1].GetSingle()) : new Vector2(0.5f),
                Border = s.TryGetProperty("border", out var b)
                    ? new Vector4(b[0].GetSingle(), b[1].GetSingle(), b[2].GetSingle(), b[3].GetSingle()) / scale
                    : Vector4.Zero,
                IsOpaque = s.TryGetProperty("opaque", out var opaque) && opaque.GetBoolean(),
            };
            // Further names of the sprite, such as "GameItem/Icon/coin".
            foreach (var name in s.GetProperty("also").EnumerateArray()) found[name.GetString()!] = sprite;
        }
        return found;
    }

    private static float ReadNumber(JsonElement json, string name) => json.GetProperty(name).GetSingle();
}
