using System.Numerics;
using System.Text.Json;

namespace Nimbrel.Engine;

/// <summary>The game's pictures by name, as in "enemy/scout". Their pages load when one of them is first drawn.</summary>
public static class Art
{
    private static readonly Lock Gate = new();
    private static readonly Dictionary<string, Sprite> Placeholders = [];
    private static Dictionary<string, Sprite>? sprites;
    private static string? readFrom;

    // Each run names what it misses.
    static Art() => Statics.OnReset(() =>
    {
        lock (Gate) Placeholders.Clear();
    });

    /// <summary>The picture, or a loud placeholder when it is missing, which the log names once.</summary>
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
            Log.Error($"There is no picture \"{name}\" in assets/Art; a placeholder stands in.");
            return Placeholders[name] = new Sprite
            {
                Name = name,
                Texture = PlaceholderTexture,
                PixelSize = new Vector2(64f),
                IsPlaceholder = true,
            };
        }
    }

    /// <summary>Has all pages of a folder such as "enemy" read in the background, so that nothing stops when its first picture is drawn.</summary>
    public static void Prepare(string folder)
    {
        if (FrameRenderer.Backend is not { } backend) return;
        List<Texture> pages;
        lock (Gate) pages = [.. Atlas.Values.Where(x => x.Name.StartsWith(folder + "/", StringComparison.Ordinal)).Select(x => x.Texture).Distinct()];
        foreach (var page in pages) backend.Prepare(page);
    }

    /// <summary>A film or a family of pictures: "fx/smoke_" and 3 are "fx/smoke_1" to "fx/smoke_3".</summary>
    public static Sprite[] Sprites(string name, int count) => [.. Enumerable.Range(1, count).Select(i => Sprite($"{name}{i}"))];

    /// <summary>The picture of exactly this name, or none.</summary>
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
            if (sprites is not null && readFrom == Resources.Root) return sprites;
            readFrom = Resources.Root;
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
            var multiplied = page.TryGetProperty("premultiplied", out var flag) && flag.GetBoolean();
            pages.Add(new Texture(
                Path.Combine(folder, page.GetProperty("file").GetString()!),
                page.GetProperty("width").GetInt32(), page.GetProperty("height").GetInt32(),
                multiplied ? TextureKind.Premultiplied : TextureKind.Straight));
        }
        foreach (var entry in atlas.RootElement.GetProperty("sprites").EnumerateObject())
        {
            var s = entry.Value;
            var page = pages[s.GetProperty("page").GetInt32()];
            var at = new Vector2(Number(s, "x"), Number(s, "y"));
            var size = new Vector2(Number(s, "w"), Number(s, "h"));
            var scale = s.TryGetProperty("scale", out var own) ? own.GetSingle() : 2f;
            var pageSize = new Vector2(page.Width, page.Height);
            found[entry.Name] = new Sprite
            {
                Name = entry.Name,
                Texture = page,
                PixelSize = size / scale,
                UvMin = new Vector2(at.X, at.Y + size.Y) / pageSize,
                UvMax = new Vector2(at.X + size.X, at.Y) / pageSize,
                Pivot = s.TryGetProperty("pivot", out var pivot) ? new Vector2(pivot[0].GetSingle(), pivot[1].GetSingle()) : new Vector2(0.5f),
                Border = s.TryGetProperty("border", out var b)
                    ? new Vector4(b[0].GetSingle(), b[1].GetSingle(), b[2].GetSingle(), b[3].GetSingle()) / scale
                    : Vector4.Zero,
                IsOpaque = s.TryGetProperty("opaque", out var opaque) && opaque.GetBoolean(),
            };
        }
        return found;
    }

    private static float Number(JsonElement of, string name) => of.GetProperty(name).GetSingle();
}
