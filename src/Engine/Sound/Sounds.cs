namespace Nimbrel.Engine;

/// <summary>Plays sounds on a device. An implementation may read a <see cref="SoundSource"/> on another thread while the game changes it.</summary>
public interface ISoundBackend
{
    void Play(SoundSource source);

    /// <summary>Loads a piece of music in the background ahead of its next playback.</summary>
    void Prepare(SoundClip music) { }
}

/// <summary>A backend that plays nothing, for tests and for machines without a sound device.</summary>
public sealed class SilentSound : ISoundBackend
{
    public void Play(SoundSource source) { }
}

/// <summary>Starts the game's sounds and advances their playback positions.</summary>
public static class Sounds
{
    private static readonly List<SoundSource> Live = [];
    private static readonly HashSet<string> Missing = [];
    private static readonly HashSet<SoundGroup> Started = [];
    private static int startedCount;

    static Sounds() => Statics.OnReset(() =>
    {
        StopAll();
        Live.Clear();
        startedCount = 0;
        Missing.Clear();
        foreach (var group in Started) group.ForgetStart();
        Started.Clear();
        Backend = new SilentSound();
    });

    public static ISoundBackend Backend { get; set; } = new SilentSound();

    /// <summary>All sounds that are playing or paused.</summary>
    public static IReadOnlyList<SoundSource> Playing => Live;

    /// <summary>True while all sounds are silent because the window is minimised or has no focus.</summary>
    public static bool IsSuspended => App.IsPaused || !App.IsFocused;

    /// <summary>Plays a sound from a database. Returns null if the sound does not exist.</summary>
    public static SoundSource? Play(string database, string sound) => Play(new SoundReference(database, sound));

    public static SoundSource? Play(SoundReference sound)
    {
        if (sound.Clip is { } own) return Play(own, Mixer.Main.Channel("SFX"));
        return sound.Group is { } group ? Play(group) : null;
    }

    public static SoundSource? Play(SoundGroup group)
    {
        if (group.Clips.Count == 0) return null;
        var clip = group.Clips[group.Clips.Count == 1 ? 0 : Rng.ForEffects.Next(group.Clips.Count)];
        var source = Play(clip, group.Channel, group.Volume.Draw(), group.StartPitch());
        Started.Add(group);
        (source.Duck, source.Carve) = (group.Duck, group.Carve);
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

    /// <summary>Logs a missing sound, but only once.</summary>
    internal static void LogMissing(SoundReference sound)
    {
        if (Missing.Add($"{sound.DatabaseName}/{sound.SoundName}"))
            Log.Error(
                $"No sound \"{sound.SoundName}\" in sound database \"{sound.DatabaseName}\": assets/Sound/{sound.DatabaseName}.json must name it.");
    }

    /// <summary>Advances all sounds by the frame's real time.</summary>
    internal static void Step()
    {
        if (IsSuspended) return;
        var kept = 0;
        for (var i = 0; i < Live.Count; i++)
        {
            var source = Live[i];
            if (i < startedCount) source.Advance(Time.UnscaledDelta);
            // New sounds only start now, after the game has set their properties.
            else if (!source.IsRecycled) Backend.Play(source);
            if (!source.IsRecycled) Live[kept++] = source;
        }
        Live.RemoveRange(kept, Live.Count - kept);
        startedCount = kept;
    }
}
