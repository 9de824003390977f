using System.Collections;

namespace Nimbrel.Engine;

/// <summary>Animated property. Scales and alpha multiply the setup pose; the others are added to it.</summary>
public enum Pose
{
    X, Y, Rotation, ScaleX, ScaleY, Alpha,

    /// <summary>ScaleX and ScaleY together.</summary>
    Scale,
}

/// <summary>A keyframe. The time is in seconds. The ease shapes the transition from the previous key.</summary>
public readonly record struct Key(float Time, float Value, Ease Ease = Ease.InOutSine)
{
    public static implicit operator Key((float Time, float Value) key) => new(key.Time, key.Value);
    public static implicit operator Key((float Time, float Value, Ease Ease) key) => new(key.Time, key.Value, key.Ease);
}

/// <summary>
/// An animation of an object's named parts, with key frames of (seconds, value):
/// <code>new Clip("flap", 1.2f) { { "wing left", Pose.Rotation, (0f, 0f), (0.6f, 12f), (1.2f, 0f) } }</code>
/// </summary>
public sealed class Clip(string name, float duration, bool loops = true) : IEnumerable
{
    internal readonly List<Channel> Channels = [];
    internal readonly List<(float Time, string Name)> Events = [];

    public string Name { get; } = name;
    public float Duration { get; } = duration > 0f ? duration
        : throw new ArgumentOutOfRangeException(nameof(duration), duration, $"Clip \"{name}\" needs a length above 0.");
    public bool Loops { get; } = loops;

    internal sealed record Channel(string Part, Pose Pose, Key[] Keys)
    {
        public float Evaluate(float time)
        {
            var keys = Keys;
            if (time <= keys[0].Time) return keys[0].Value;
            for (var i = 1; i < keys.Length; i++)
            {
                if (time > keys[i].Time) continue;
                var from = keys[i - 1];
                var span = keys[i].Time - from.Time;
                var t = span <= 0f ? 1f : keys[i].Ease.At((time - from.Time) / span);
                return from.Value + (keys[i].Value - from.Value) * t;
            }
            return keys[^1].Value;
        }
    }

    /// <summary>Adds keyframes for one property of a part. The part "" is the object itself.</summary>
    public void Add(string part, Pose pose, params Key[] keys)
    {
        if (keys.Length == 0) throw new ArgumentException($"Clip \"{Name}\": {part} {pose} has no keys.");
        if (pose == Pose.Scale)
        {
            Add(part, Pose.ScaleX, keys);
            Add(part, Pose.ScaleY, keys);
            return;
        }
        Channels.Add(new Channel(part, pose, [.. keys.OrderBy(k => k.Time)]));
    }

    /// <summary>Adds an event that is raised when playback reaches a time in seconds.</summary>
    public void Add(float time, string eventName) => Events.Add((time, eventName));

    IEnumerator IEnumerable.GetEnumerator() => Channels.GetEnumerator();
}
