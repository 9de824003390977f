using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A component whose alpha can be animated: a sprite, a UI element or a <see cref="UiGroup"/>.</summary>
public interface IFadable
{
    float Alpha { get; set; }
}

/// <summary>Plays animation clips on the object and on the descendants that the clips refer to by name.</summary>
public class ClipPlayer : Component
{
    private readonly Dictionary<string, Part> parts = [];
    private readonly HashSet<string> missing = [];
    private readonly List<Track?> tracks = [];
    private readonly List<string> passedEvents = [];

    /// <summary>Clips that <see cref="Play"/> can start by name.</summary>
    public List<Clip> Clips { get; init; } = [];

    /// <summary>Name of the clip that starts when the component is enabled. Null for none.</summary>
    public string? InitialClip { get; init; }

    public float Speed { get; set; } = 1f;

    /// <summary>True to use real time, so that clips keep playing while the game is paused.</summary>
    public bool Unscaled { get; init; }

    /// <summary>Raised with the event's name when playback reaches an event of a clip.</summary>
    public event Action<string>? EventFired;

    /// <summary>Name of the clip on the first track, or null.</summary>
    public string? PlayingClip => TrackAt(0)?.Clip.Name;

    /// <summary>True if the first track is empty or its clip has ended. A looping clip never ends.</summary>
    public bool IsFinished => TrackAt(0) is not { Clip: var clip } track || (!clip.Loops && track.Time >= clip.Duration);

    /// <summary>Plays a clip, starting at a fraction of its length.</summary>
    /// <param name="mix">Seconds of crossfade from the track's previous clip.</param>
    public void Play(string clip, float fromNormalizedTime = 0f, int track = 0, float mix = 0f)
    {
        var found = Clips.Find(c => c.Name == clip);
        if (found is null)
        {
            Log.Error($"There is no clip \"{clip}\". Known: {string.Join(", ", Clips.Select(c => c.Name))}.", this);
            return;
        }
        missing.Clear();
        while (tracks.Count <= track) tracks.Add(null);
        var before = tracks[track];
        if (mix <= 0f) Restore(before, found);
        tracks[track] = new Track
        {
            Clip = found,
            Time = fromNormalizedTime * found.Duration,
            CrossfadeSeconds = mix,
            From = mix > 0f ? before : null,
        };
    }

    /// <summary>Stops a track and resets its parts to the setup pose.</summary>
    public void Clear(int track = 0)
    {
        if (TrackAt(track) is not { } current) return;
        Restore(current, null);
        tracks[track] = null;
    }

    /// <summary>Stops all clips and resets all parts to the setup pose.</summary>
    public void ReturnToSetupPose()
    {
        tracks.Clear();
        foreach (var part in parts.Values) part.Restore();
    }

    /// <summary>Applies the current pose immediately instead of in the next update.</summary>
    public void ApplyPose()
    {
        foreach (var part in parts.Values) part.Begin();
        for (var i = 0; i < tracks.Count; i++)
            if (tracks[i] is { } track) Apply(track);
        foreach (var part in parts.Values) part.End();
    }

    protected internal override void OnEnabled()
    {
        if (InitialClip is not null && PlayingClip is null) Play(InitialClip);
    }

    protected internal override void OnUpdate()
    {
        var step = (Unscaled ? Time.UnscaledDelta : Time.Delta) * Speed;
        var isPlaying = false;
        passedEvents.Clear();
        for (var i = 0; i < tracks.Count; i++)
        {
            if (tracks[i] is not { } track) continue;
            isPlaying = true;
            CollectEvents(track.Clip, track.Time, track.Time + step);
            for (var each = track; each is not null; each = each.From)
            {
                each.Time += step;
                each.CrossfadeElapsed += MathF.Abs(step);
            }
        }
        if (!isPlaying) return;
        ApplyPose();
        // Events are raised last, since a listener may play another clip.
        for (var i = 0; i < passedEvents.Count; i++) SafeCall.RunEach(EventFired, passedEvents[i], this);
    }

    private Track? TrackAt(int index) => index < tracks.Count ? tracks[index] : null;

    private void CollectEvents(Clip clip, double from, double to)
    {
        if (EventFired is null || clip.Events.Count == 0) return;
        foreach (var (time, name) in clip.Events)
        {
            if (!clip.Loops)
            {
                if (time >= from && time < to) passedEvents.Add(name);
                continue;
            }
            // An update may span several loops and pass the event several times.
            var times = (int)(Math.Ceiling((to - time) / clip.Duration) - Math.Ceiling((from - time) / clip.Duration));
            for (; times > 0; times--) passedEvents.Add(name);
        }
    }

    private void Blend(Clip clip, double clipTime, float weight)
    {
        var time = (float)(clip.Loops ? ((clipTime % clip.Duration) + clip.Duration) % clip.Duration : Math.Clamp(clipTime, 0.0, clip.Duration));
        for (var i = 0; i < clip.Channels.Count; i++)
        {
            var channel = clip.Channels[i];
            FindPart(channel.Part)?.Blend(channel.Pose, channel.Evaluate(time), weight);
        }
    }

    /// <summary>Applies a track's pose. Unfinished crossfades between previous clips continue, so that no part jumps.</summary>
    private void Apply(Track track)
    {
        if (track.From is { } from && track.CrossfadeElapsed >= track.CrossfadeSeconds)
        {
            Restore(from, track.Clip);
            track.From = null;
        }
        if (track.From is null)
        {
            Blend(track.Clip, track.Time, 1f);
            return;
        }
        var weight = track.CrossfadeElapsed / track.CrossfadeSeconds;
        Apply(track.From);
        FadeToSetupPose(track.From, track.Clip, weight);
        Blend(track.Clip, track.Time, weight);
    }

    /// <summary>Fades the old clips' properties to the setup pose, except those that the next clip animates.</summary>
    private void FadeToSetupPose(Track old, Clip next, float weight)
    {
        for (var track = old; track is not null; track = track.From)
            foreach (var channel in track.Clip.Channels)
                if (!next.Animates(channel.Part, channel.Pose) && !IsAnimatedByNewerClip(old, track, channel))
                    FindPart(channel.Part)?.Blend(channel.Pose, Part.Neutral(channel.Pose),
                    weight);
    }

    private static bool IsAnimatedByNewerClip(Track from, Track until, Clip.Channel channel)
    {
        for (var track = from; track != until; track = track!.From)
            if (track!.Clip.Animates(channel.Part, channel.Pose)) return true;
        return false;
    }

    /// <summary>Resets the old clips' properties to the setup pose, except those that the next clip animates.</summary>
    private void Restore(Track? old, Clip? next)
    {
        for (var track = old; track is not null; track = track.From)
            foreach (var channel in track.Clip.Channels)
                if (next?.Animates(channel.Part, channel.Pose) != true && parts.TryGetValue(channel.Part, out var part)) part.Restore(channel.Pose);
    }

    private protected Part? FindPart(string name)
    {
        if (parts.TryGetValue(name, out var known)) return known.Object.IsAlive() ? known : null;
        if (missing.Contains(name)) return null;
        var found = name.Length == 0 ? Object : FindDescendant(Object, name);
        if (found is null)
        {
            missing.Add(name);
            Log.Warning($"A clip moves \"{name}\", but there is no object with that name.", this);
            return null;
        }
        return parts[name] = new Part(found);
    }

    private static SceneObject? FindDescendant(SceneObject parent, string name)
    {
        foreach (var child in parent.Children)
        {
            if (child.Name == name) return child;
            if (FindDescendant(child, name) is { } deeper) return deeper;
        }
        return null;
    }

    private sealed class Track
    {
        public required Clip Clip;

        /// <summary>Seconds played. A float would be too imprecise: a looping clip would stop after a few days.</summary>
        public double Time;

        /// <summary>The previous clip, from which this one crossfades. Null if no crossfade is running.</summary>
        public Track? From;
        public float CrossfadeSeconds;
        public float CrossfadeElapsed;
    }

    /// <summary>An animated object with its setup pose.</summary>
    private protected sealed class Part
    {
        private static readonly int Count = Enum.GetValues<Pose>().Length;
        private readonly float[] setup = new float[Count];
        private readonly float[] current = new float[Count];
        private readonly bool[] moved = new bool[Count];
        private readonly IFadable? fadable;

        public Part(SceneObject x)
        {
            Object = x;
            fadable = x.Get<IFadable>();
            var position = Position;
            setup[(int)Pose.X] = position.X;
            setup[(int)Pose.Y] = position.Y;
            setup[(int)Pose.Rotation] = x.Transform.LocalRotation;
            setup[(int)Pose.ScaleX] = x.Transform.LocalScale.X;
            setup[(int)Pose.ScaleY] = x.Transform.LocalScale.Y;
            setup[(int)Pose.Alpha] = fadable?.Alpha ?? 1f;
        }

        public SceneObject Object { get; }

        /// <summary>Position relative to the parent or, for a UI element, to its anchors.</summary>
        private Vector2 Position
        {
            get => Object.Rect?.AnchoredPosition ?? Object.Transform.LocalPosition;
            set
            {
                if (Object.Rect is { } rect) rect.AnchoredPosition = value;
                else Object.Transform.LocalPosition = value;
            }
        }

        public void Begin()
        {
            Array.Clear(moved);
            for (var i = 0; i < Count; i++) current[i] = Neutral((Pose)i);
        }

        public void Blend(Pose pose, float value, float weight)
        {
            var i = (int)pose;
            current[i] += (value - current[i]) * weight;
            moved[i] = true;
        }

        public void End()
        {
            if (Object.IsDestroyed) return;
            for (var i = 0; i < Count; i++)
                if (moved[i]) Write((Pose)i, current[i]);
        }

        public void Restore()
        {
            for (var i = 0; i < Count; i++) Restore((Pose)i);
        }

        public void Restore(Pose pose)
        {
            if (!Object.IsDestroyed) Write(pose, Neutral(pose));
        }

        public static float Neutral(Pose pose) => pose is Pose.X or Pose.Y or Pose.Rotation ? 0f : 1f;

        private void Write(Pose pose, float value)
        {
            var result = pose is Pose.X or Pose.Y or Pose.Rotation ? setup[(int)pose] + value : setup[(int)pose] * value;
            var transform = Object.Transform;
            switch (pose)
            {
                case Pose.X:
                    Position = Position with { X = result };
                    break;
                case Pose.Y:
                    Position = Position with { Y = result };
                    break;
                case Pose.Rotation:
                    transform.LocalRotation = result;
                    break;
                case Pose.ScaleX:
                    transform.LocalScale = transform.LocalScale with { X = result };
                    break;
                case Pose.ScaleY:
                    transform.LocalScale = transform.LocalScale with { Y = result };
                    break;
                case Pose.Alpha when fadable is not null:
                    fadable.Alpha = result;
                    break;
            }
        }
    }
}
