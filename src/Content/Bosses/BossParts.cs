namespace Vantoria.Content.Bosses;

/// <summary>Names of the animations that every boss has, and of their events.</summary>
public static class BossClips
{
    public const string Idle = "idle", Angry = "angry", Attack = "attack", Hurt = "hurt", Die = "die";

    /// <summary>Track of the hurt animation. The current animation continues on its own track.</summary>
    public const int HurtTrack = 1;

    /// <summary>Seconds from the fatal hit until a boss or mini boss breaks apart.</summary>
    public const float BreaksAt = 1.6f, MiniBreaksAt = 0.7f;

    /// <summary>Event raised when the first bullet of an attack is fired.</summary>
    public const string FireEvent = "fire";

    /// <summary>Event raised for each small explosion on a dying boss.</summary>
    public const string BurstEvent = "burst";

    /// <summary>Event raised when no part of a dead boss is visible any more.</summary>
    public const string GoneEvent = "gone";
}

/// <summary>Builds the skeletons of bosses from sprites that rotate around their joints.</summary>
internal static class BossParts
{
    /// <summary>A single part, or a pair whose left half mirrors the animation of the right one.</summary>
    internal readonly record struct Limb(string Right, string? Left)
    {
        public static implicit operator Limb(string single) => new(single, null);
    }

    internal static Limb Both(string name) => new(Right(name), Left(name));

    internal static SceneObject Part(string name, string art, int order, float x = 0f, float y = 0f, bool flipped = false) =>
        new SceneObject(name) { new SpriteRenderer { Sprite = Art.Sprite(art), Order = order, FlipX = flipped } }.Placed(x, y);

    /// <summary>Adds a part on the right and its mirror image on the left.</summary>
    internal static SceneObject AddPair(this SceneObject body, string name, string art, int order, float x, float y) =>
        body.With(Part(Right(name), art, order, x, y), Part(Left(name), art, order, -x, y, flipped: true));

    /// <summary>Builds a skin that replaces the sprites of some parts.</summary>
    internal static SkeletonSkin BuildSkin(string name, params ReadOnlySpan<(string Part, string Art)> parts)
    {
        var sprites = new Dictionary<string, Sprite>();
        foreach (var (part, art) in parts) sprites[part] = Art.Sprite(art);
        return new SkeletonSkin(name, sprites);
    }

    internal static void Add(this Clip clip, Limb limb, Pose pose, params Key[] keys)
    {
        clip.Add(limb.Right, pose, keys);
        if (limb.Left is null) return;
        var mirrored = pose is Pose.X or Pose.Rotation ? Array.ConvertAll(keys, key => key with { Value = -key.Value }) : keys;
        clip.Add(limb.Left, pose, mirrored);
    }

    /// <summary>Returns the flinch animation, which all bosses share.</summary>
    internal static Clip Flinch() => new(BossClips.Hurt, 0.3f, loops: false)
    {
        { "body", Pose.X, (0f, 0f), (0.05f, 0.11f), (0.12f, -0.09f), (0.2f, 0.04f), (0.3f, 0f) },
        { "body", Pose.ScaleX, (0f, 1f), (0.06f, 1.07f), (0.3f, 1f) },
        { "body", Pose.ScaleY, (0f, 1f), (0.06f, 0.91f), (0.3f, 1f) },
    };

    /// <summary>Builds the death animation. Some parts burst, the others fly off.</summary>
    internal static Clip Death(Limb[] bursting, Limb[] flying, float breaksAt = BossClips.BreaksAt)
    {
        var end = breaksAt + 1.15f;
        var clip = new Clip(BossClips.Die, end, loops: false);

        // The boss shudders more and more, and tilts to one side before it breaks.
        const int Shudders = 14;
        const float ShudderWidth = 0.07f, TiltDegrees = 15f;
        var (shudder, tilt) = (new Key[Shudders + 1], new Key[Shudders + 1]);
        for (var i = 0; i <= Shudders; i++)
        {
            var (at, progress, side) = (breaksAt * i / Shudders, i / (float)Shudders, i % 2 == 0 ? -1f : 1f);
            shudder[i] = (at, i is 0 or Shudders ? 0f : side * ShudderWidth * (0.5f + 0.5f * progress));
            tilt[i] = (at, TiltDegrees * progress * progress + (i is 0 or Shudders ? 0f : 4f * side));
        }
        clip.Add("body", Pose.X, shudder);
        clip.Add("body", Pose.Rotation, tilt);
        for (var at = 0.1f; at < breaksAt - 0.1f; at += 0.25f) clip.Add(at, BossClips.BurstEvent);
        foreach (var delay in new[] { 0f, 0.06f, 0.3f }) clip.Add(breaksAt + delay, BossClips.BurstEvent);
        clip.Add(end - 0.02f, BossClips.GoneEvent);

        foreach (var limb in bursting)
        {
            clip.Add(limb, Pose.Scale, (breaksAt, 1f), (breaksAt + 0.2f, 1.3f, Ease.OutQuad));
            clip.Add(limb, Pose.Alpha, (breaksAt, 1f), (breaksAt + 0.2f, 0f));
        }
        for (var i = 0; i < flying.Length; i++)
        {
            // Each limb in the list flies slightly higher than the previous one.
            clip.Add(flying[i], Pose.X, (breaksAt, 0f), (end, flying[i].Left is null ? 0.4f : 2.3f - 0.6f * i, Ease.OutQuad));
            clip.Add(flying[i], Pose.Y, (breaksAt, 0f), (breaksAt + 0.35f, 0.4f + 0.5f * i, Ease.OutQuad), (end, -2.2f + i, Ease.InQuad));
            clip.Add(flying[i], Pose.Rotation, (breaksAt, 0f), (end, i % 2 == 0 ? -250f : 290f, Ease.OutSine));
            clip.Add(flying[i], Pose.Alpha, (end - 0.45f, 1f), (end, 0f));
        }
        return clip;
    }

    /// <summary>Returns keyframes that go back and forth between two values.</summary>
    internal static Key[] Swings(float seconds, int times, float from, float to)
    {
        var keys = new Key[2 * times + 1];
        for (var i = 0; i < keys.Length; i++) keys[i] = (seconds * i / (2f * times), i % 2 == 0 ? from : to);
        return keys;
    }

    private static string Right(string name) => name + " right";
    private static string Left(string name) => name + " left";
}
