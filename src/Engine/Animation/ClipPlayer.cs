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
    private int crossfadeTrack;
    private float crossfadeSeconds, crossfadeElapsed;
    private bool isCrossfadeNew;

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
    /// <param name="mix">Seconds of crossfade from the current pose. Ignored if the track has no clip yet.</param>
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
        // Don't crossfade from the setup pose, because it may contain parts that all clips hide.
        // A clip that has just started without a crossfade has not replaced that pose yet.
        var isCutPending = isCrossfadeNew && crossfadeSeconds <= 0f;
        if (tracks[track] is null || isCutPending) mix = 0f;
        tracks[track] = new Track { Clip = found, Time = fromNormalizedTime * found.Duration };
        // A clip that starts without a crossfade does not end the crossfade of another track.
        if (mix > 0f || track == crossfadeTrack) (crossfadeTrack, crossfadeSeconds, crossfadeElapsed, isCrossfadeNew) = (track, mix, 0f, true);
    }

    /// <summary>Stops a track and resets its parts to the setup pose.</summary>
    public void Clear(int track = 0)
    {
        if (TrackAt(track) is null) return;
        tracks[track] = null;
        if (track == crossfadeTrack) crossfadeSeconds = 0f;
        ApplyPose();
    }

    /// <summary>Stops all clips and resets all parts to the setup pose.</summary>
    public void ReturnToSetupPose()
    {
        tracks.Clear();
        crossfadeSeconds = 0f;
        ApplyPose();
    }

    /// <summary>Applies the current pose immediately instead of in the next update.</summary>
    public void ApplyPose()
    {
        foreach (var part in parts.Values) part.ResetPose();
        for (var i = 0; i < tracks.Count; i++)
            if (tracks[i] is { } track) AddPose(track);
        var crossfade = crossfadeElapsed < crossfadeSeconds ? 1f - crossfadeElapsed / crossfadeSeconds : 0f;
        foreach (var part in parts.Values)
        {
            if (isCrossfadeNew) part.BeginCrossfade();
            part.Show(crossfade);
        }
        isCrossfadeNew = false;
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
            track.Time += step;
        }
        if (!isPlaying) return;
        crossfadeElapsed += MathF.Abs(step);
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

    private void AddPose(Track track)
    {
        var clip = track.Clip;
        var time = (float)(clip.Loops
            ? ((track.Time % clip.Duration) + clip.Duration) % clip.Duration
            : Math.Clamp(track.Time, 0.0, clip.Duration));
        for (var i = 0; i < clip.Channels.Count; i++)
        {
            var channel = clip.Channels[i];
            FindPart(channel.Part)?.AddPose(channel.Pose, channel.Evaluate(time));
        }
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
    }

    /// <summary>An animated object with its setup pose.</summary>
    private protected sealed class Part
    {
        private static readonly int Count = Enum.GetValues<Pose>().Length;
        private readonly float[] setup = new float[Count];

        // These are relative to the setup pose.
        private readonly float[] pose = new float[Count];
        private readonly float[] shown = new float[Count];
        private readonly float[] crossfadeOffset = new float[Count];

        private readonly bool[] isAnimated = new bool[Count];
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
            ResetPose();
            pose.CopyTo(shown, 0);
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

        public void ResetPose()
        {
            Array.Clear(isAnimated);
            for (var i = 0; i < Count; i++) pose[i] = IsAdded((Pose)i) ? 0f : 1f;
        }

        public void AddPose(Pose channel, float value)
        {
            var i = (int)channel;
            pose[i] = Combine(channel, pose[i], value);
            isAnimated[i] = true;
        }

        /// <summary>Stores the difference between the shown pose and the new one. The crossfade reduces it to 0.</summary>
        public void BeginCrossfade()
        {
            for (var i = 0; i < Count; i++) crossfadeOffset[i] = shown[i] - pose[i];
            // Rotate in the shorter direction, and don't unwind full turns.
            ref var rotation = ref crossfadeOffset[(int)Pose.Rotation];
            rotation = MathF.IEEERemainder(rotation, 360f);
        }

        /// <param name="crossfade">Remaining fraction of the crossfade.</param>
        public void Show(float crossfade)
        {
            if (Object.IsDestroyed) return;
            for (var i = 0; i < Count; i++)
            {
                var value = pose[i] + crossfadeOffset[i] * crossfade;
                // Leave properties alone that no clip animates, but reset them once after the last clip that did.
                if (!isAnimated[i] && value == shown[i]) continue;
                shown[i] = value;
                Write((Pose)i, Combine((Pose)i, setup[i], value));
            }
        }

        private static bool IsAdded(Pose pose) => pose is Pose.X or Pose.Y or Pose.Rotation;

        private static float Combine(Pose pose, float a, float b) => IsAdded(pose) ? a + b : a * b;

        private void Write(Pose pose, float result)
        {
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
