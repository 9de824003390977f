namespace Nimbrel.Engine;

/// <summary>Makes sounds audible. It may run on threads of its own and reads the sources' state as it goes.</summary>
public interface ISoundBackend
{
    void Play(SoundSource source);
}

/// <summary>For machines without a sound device, and for tests.</summary>
public sealed class SilentSound : ISoundBackend
{
    public void Play(SoundSource source) { }
}

/// <summary>Starts the game's sounds and keeps their time.</summary>
public static class Sounds
{
    private static readonly List<SoundSource> Live = [];
    private static readonly HashSet<string> Missing = [];
    private static readonly HashSet<SoundGroup> Started = [];
    private static int heard;

    static Sounds() => Statics.OnReset(() =>
    {
        StopAll();
        Live.Clear();
        heard = 0;
        Missing.Clear();
        foreach (var group in Started) group.ForgetStart();
        Started.Clear();
        Backend = new SilentSound();
    });

    public static ISoundBackend Backend { get; set; } = new SilentSound();

    /// <summary>What plays or is paused.</summary>
    public static IReadOnlyList<SoundSource> Playing => Live;

    /// <summary>Sounds stand still while nobody looks at the game.</summary>
    public static bool IsSuspended => App.IsPaused || !App.IsFocused;

    /// <summary>Plays a sound of a database; none when there is no such sound, which the log then names.</summary>
    public static SoundSource? Play(string database, string sound) => Play(new SoundReference(database, sound));

    public static SoundSource? Play(SoundReference sound)
    {
        if (sound.Clip is { } own) return Play(own, Mixer.Main.Channel("SFX"));
        return sound.Group is { } group ? Play(group) : null;
    }

    public static SoundSource? Play(SoundGroup group)
    {
        if (group.Clips.Count == 0) return null;
        var clip = group.Clips[group.Clips.Count == 1 ? 0 : Rng.Looks.Next(group.Clips.Count)];
        var source = Play(clip, group.Channel, group.Volume.Draw(), group.StartPitch());
        Started.Add(group);
        source.Duck = group.Duck;
        return source;
    }

    public static SoundSource Play(SoundClip clip, MixerChannel channel, float volume = 1f, float pitch = 1f)
    {
        var source = new SoundSource(clip, channel) { Volume = volume, Pitch = pitch };
        Live.Add(source);
        return source;
    }

    public static void StopAll()
    {
        foreach (var source in Live) source.Stop();
    }

    /// <summary>Names a missing sound in the log, once.</summary>
    internal static void Miss(SoundReference sound)
    {
        if (Missing.Add($"{sound.DatabaseName}/{sound.SoundName}"))
            Log.Error(
                $"No sound \"{sound.SoundName}\" in sound database \"{sound.DatabaseName}\": assets/Sound/{sound.DatabaseName}.json must name it.");
    }

    /// <summary>
    /// Moves all sounds on by the frame's real time, then hands over those that this frame started: by now their volume,
    /// loop and the like are what the game wants.
    /// </summary>
    internal static void Step()
    {
        if (IsSuspended) return;
        var kept = 0;
        for (var i = 0; i < Live.Count; i++)
        {
            var source = Live[i];
            if (i < heard) source.Advance(Time.UnscaledDelta);
            else if (!source.IsRecycled) Backend.Play(source);
            if (!source.IsRecycled) Live[kept++] = source;
        }
        Live.RemoveRange(kept, Live.Count - kept);
        heard = kept;
    }
}
