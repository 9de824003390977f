using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>What can be faded as one: a picture, or a group of interface elements.</summary>
public interface IFadable
{
    float Alpha { get; set; }
}

/// <summary>Plays clips on the object's parts, found by name anywhere below it.</summary>
public class ClipPlayer : Component
{
    private readonly Dictionary<string, Part> parts = [];
    private readonly HashSet<string> missing = [];
    private readonly List<Track?> tracks = [];
    private readonly List<string> passed = [];

    /// <summary>The clips it knows.</summary>
    public List<Clip> Clips { get; init; } = [];

    /// <summary>Played as soon as the object is switched on.</summary>
    public string? PlayFirst { get; init; }

    public float Speed { get; set; } = 1f;

    /// <summary>Follows real time, so that it goes on while the game stands.</summary>
    public bool Unscaled { get; init; }

    /// <summary>Hears the names of the events that a clip passes.</summary>
    public event Action<string>? EventFired;

    /// <summary>The clip on the first track, or none.</summary>
    public string? Playing => TrackAt(0)?.Clip.Name;

    /// <summary>True once a clip that does not loop has reached its end.</summary>
    public bool IsFinished => TrackAt(0) is not { Clip: var clip } track || (!clip.Loops && track.Time >= clip.Duration);

    /// <summary>Plays a clip by name from a point between 0 and 1.</summary>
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
        tracks[track] = new Track { Clip = found, Time = fromNormalizedTime * found.Duration, MixLength = mix, From = mix > 0f ? before : null };
    }

    /// <summary>Stops a track; its parts go back to the setup pose.</summary>
    public void Clear(int track = 0)
    {
        if (TrackAt(track) is not { } at) return;
        Restore(at, null);
        tracks[track] = null;
    }

    /// <summary>Ends all clips and puts every part back to where it was built.</summary>
    public void ReturnToSetupPose()
    {
        tracks.Clear();
        foreach (var part in parts.Values) part.Restore();
    }

    /// <summary>Shows the pose of this very moment without waiting for the frame.</summary>
    public void ApplyPose()
    {
        foreach (var part in parts.Values) part.Begin();
        for (var i = 0; i < tracks.Count; i++)
            if (tracks[i] is { } track) Apply(track);
        foreach (var part in parts.Values) part.End();
    }

    protected internal override void OnEnabled()
    {
        if (PlayFirst is not null && Playing is null) Play(PlayFirst);
    }

    protected internal override void OnUpdate()
    {
        var step = (Unscaled ? Time.UnscaledDelta : Time.Delta) * Speed;
        var moves = false;
        passed.Clear();
        for (var i = 0; i < tracks.Count; i++)
        {
            if (tracks[i] is not { } track) continue;
            moves = true;
            Collect(track.Clip, track.Time, track.Time + step);
            for (var each = track; each is not null; each = each.From)
            {
                each.Time += step;
                each.MixDone += MathF.Abs(step);
            }
        }
        if (!moves) return;
        ApplyPose();
        // Last, since a listener may play something else.
        for (var i = 0; i < passed.Count; i++) SafeCall.RunEach(EventFired, passed[i], this);
    }

    private Track? TrackAt(int index) => index < tracks.Count ? tracks[index] : null;

    private void Collect(Clip clip, double from, double to)
    {
        if (EventFired is null || clip.Events.Count == 0) return;
        foreach (var (time, name) in clip.Events)
        {
            if (!clip.Loops)
            {
                if (time >= from && time < to) passed.Add(name);
                continue;
            }
            // How many loops' worth of this event lie in the span.
            var times = (int)(Math.Ceiling((to - time) / clip.Duration) - Math.Ceiling((from - time) / clip.Duration));
            for (; times > 0; times--) passed.Add(name);
        }
    }

    private void Blend(Clip clip, double at, float weight)
    {
        var time = (float)(clip.Loops ? ((at % clip.Duration) + clip.Duration) % clip.Duration : Math.Clamp(at, 0.0, clip.Duration));
        for (var i = 0; i < clip.Lines.Count; i++)
        {
            var line = clip.Lines[i];
            PartOf(line.Part)?.Blend(line.Pose, line.At(time), weight);
        }
    }

    /// <summary>One that was itself still mixing when the next clip came goes on mixing below it, so that nothing jumps.</summary>
    private void Apply(Track track)
    {
        if (track.From is { } from && track.MixDone >= track.MixLength)
        {
            Restore(from, track.Clip);
            track.From = null;
        }
        if (track.From is null)
        {
            Blend(track.Clip, track.Time, 1f);
            return;
        }
        var weight = track.MixDone / track.MixLength;
        Apply(track.From);
        Calm(track.From, track.Clip, weight);
        Blend(track.Clip, track.Time, weight);
    }

    /// <summary>Leads what only the old clips move back to the setup pose.</summary>
    private void Calm(Track old, Clip next, float weight)
    {
        for (var at = old; at is not null; at = at.From)
            foreach (var line in at.Clip.Lines)
                if (!next.Moves(line.Part, line.Pose) && !IsMovedBefore(old, at, line)) PartOf(line.Part)?.Blend(line.Pose, Part.Neutral(line.Pose),
                    weight);
    }

    private static bool IsMovedBefore(Track from, Track until, Clip.Line line)
    {
        for (var at = from; at != until; at = at!.From)
            if (at!.Clip.Moves(line.Part, line.Pose)) return true;
        return false;
    }

    /// <summary>Puts back at once what these clips moved, but for what the next one takes over.</summary>
    private void Restore(Track? old, Clip? next)
    {
        for (var at = old; at is not null; at = at.From)
            foreach (var line in at.Clip.Lines)
                if (next?.Moves(line.Part, line.Pose) != true && parts.TryGetValue(line.Part, out var part)) part.Restore(line.Pose);
    }

    private protected Part? PartOf(string name)
    {
        if (parts.TryGetValue(name, out var known)) return known.Object.IsAlive() ? known : null;
        if (missing.Contains(name)) return null;
        var found = name.Length == 0 ? Object : Below(Object, name);
        if (found is null)
        {
            missing.Add(name);
            Log.Warning($"A clip moves \"{name}\", but there is no such part.", this);
            return null;
        }
        return parts[name] = new Part(found);
    }

    private static SceneObject? Below(SceneObject at, string name)
    {
        foreach (var child in at.Children)
        {
            if (child.Name == name) return child;
            if (Below(child, name) is { } deeper) return deeper;
        }
        return null;
    }

    private sealed class Track
    {
        public required Clip Clip;

        /// <summary>With 32 bits an endless clip would stand still after some days.</summary>
        public double Time;

        /// <summary>What played before, until the mix is over.</summary>
        public Track? From;
        public float MixLength;
        public float MixDone;
    }

    /// <summary>One moved object, with the pose it was built in.</summary>
    private protected sealed class Part
    {
        private static readonly int Count = Enum.GetValues<Pose>().Length;
        private readonly float[] setup = new float[Count];
        private readonly float[] now = new float[Count];
        private readonly bool[] moved = new bool[Count];
        private readonly IFadable? fadable;

        public Part(SceneObject x)
        {
            Object = x;
            fadable = x.Get<IFadable>();
            var place = Place;
            setup[(int)Pose.X] = place.X;
            setup[(int)Pose.Y] = place.Y;
            setup[(int)Pose.Rotation] = x.Transform.LocalRotation;
            setup[(int)Pose.ScaleX] = x.Transform.LocalScale.X;
            setup[(int)Pose.ScaleY] = x.Transform.LocalScale.Y;
            setup[(int)Pose.Alpha] = fadable?.Alpha ?? 1f;
        }

        public SceneObject Object { get; }

        /// <summary>An interface element keeps its anchors while it is moved.</summary>
        private Vector2 Place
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
            for (var i = 0; i < Count; i++) now[i] = Neutral((Pose)i);
        }

        public void Blend(Pose pose, float value, float weight)
        {
            var i = (int)pose;
            now[i] += (value - now[i]) * weight;
            moved[i] = true;
        }

        public void End()
        {
            if (Object.IsDestroyed) return;
            for (var i = 0; i < Count; i++)
                if (moved[i]) Write((Pose)i, now[i]);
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
            var whole = pose is Pose.X or Pose.Y or Pose.Rotation ? setup[(int)pose] + value : setup[(int)pose] * value;
            var transform = Object.Transform;
            switch (pose)
            {
                case Pose.X:
                    Place = Place with { X = whole };
                    break;
                case Pose.Y:
                    Place = Place with { Y = whole };
                    break;
                case Pose.Rotation:
                    transform.LocalRotation = whole;
                    break;
                case Pose.ScaleX:
                    transform.LocalScale = transform.LocalScale with { X = whole };
                    break;
                case Pose.ScaleY:
                    transform.LocalScale = transform.LocalScale with { Y = whole };
                    break;
                case Pose.Alpha when fadable is not null:
                    fadable.Alpha = whole;
                    break;
            }
        }
    }
}
