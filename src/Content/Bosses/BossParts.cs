namespace Vantoria.Content.Bosses;

/// <summary>
/// The movements that every boss knows. Hurt moves nothing that the others move: play it on <see cref="HurtTrack"/>, and what the boss is
/// doing goes on. While they play, clips call out <see cref="FireEvent"/>, <see cref="BurstEvent"/> and <see cref="GoneEvent"/>.
/// </summary>
public static class BossClips
{
    public const string Idle = "idle", Angry = "angry", Attack = "attack", Hurt = "hurt", Die = "die";

    public const int HurtTrack = 1;

    /// <summary>The moment in an attack when the shot leaves.</summary>
    public const string FireEvent = "fire";

    /// <summary>A dying boss bursts somewhere.</summary>
    public const string BurstEvent = "burst";

    /// <summary>Nothing of a dead boss is left to be seen.</summary>
    public const string GoneEvent = "gone";
}

/// <summary>What bosses are put together from: pictures that turn around their joints, mostly in pairs.</summary>
internal static class BossParts
{
    /// <summary>A part on both sides, in clips: what it does on the right it does mirrored on the left.</summary>
    internal readonly record struct Pair(string Name);

    internal static Pair Both(string name) => new(name);

    internal static SceneObject Part(string name, string art, int order, float x = 0f, float y = 0f, bool flipped = false)
    {
        var part = new SceneObject(name) { new SpriteRenderer { Sprite = Art.Sprite(art), Order = order, FlipX = flipped } };
        part.At = new Vector2(x, y);
        return part;
    }

    /// <summary>The part as it was drawn on the right, and its mirror image.</summary>
    internal static SceneObject AddPair(this SceneObject body, string name, string art, int order, float x, float y)
    {
        body.Add(Part(Right(name), art, order, x, y));
        body.Add(Part(Left(name), art, order, -x, y, flipped: true));
        return body;
    }

    /// <summary>Other pictures for some parts.</summary>
    internal static Skin Clothes(string name, params ReadOnlySpan<(string Part, string Art)> parts)
    {
        var sprites = new Dictionary<string, Sprite>();
        foreach (var (part, art) in parts) sprites[part] = Art.Sprite(art);
        return new Skin(name, sprites);
    }

    internal static void Add(this Clip clip, Pair pair, Pose pose, params Key[] keys)
    {
        clip.Add(Right(pair.Name), pose, keys);
        var mirrored = pose is Pose.X or Pose.Rotation ? Array.ConvertAll(keys, key => key with { Value = -key.Value }) : keys;
        clip.Add(Left(pair.Name), pose, mirrored);
    }

    /// <summary>How any of them takes a hit.</summary>
    internal static Clip Flinch() => new(BossClips.Hurt, 0.3f, loops: false)
    {
        { "body", Pose.X, (0f, 0f), (0.05f, 0.07f), (0.12f, -0.06f), (0.2f, 0.03f), (0.3f, 0f) },
        { "body", Pose.ScaleX, (0f, 1f), (0.06f, 1.05f), (0.3f, 1f) },
        { "body", Pose.ScaleY, (0f, 1f), (0.06f, 0.94f), (0.3f, 1f) },
    };

    private static string Right(string name) => name + " right";
    private static string Left(string name) => name + " left";
}
