/*
 * Tests sound playback at two levels: the life of a SoundSource as the host's frames advance, and
 * the samples that VoiceMixer produces. Each test gets its own temporary resource folder with two
 * silent clips and a sound database, and many overwrite the clips with signals whose mixed result
 * is easy to calculate. Mixer tests write their clips, call CreateMixer, play, usually run a
 * frame, and then pull interleaved stereo samples with Mix. Host time and mixed time advance
 * separately, so a test must move each one it depends on.
 */
using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine.Tests;

public sealed class SoundTests : IDisposable
{
    /// <summary>
    /// Field initialisers run before the constructor's body, so this holds the root as it was
    /// before the test replaced it.
    /// </summary>
    private readonly string oldRoot = Resources.Root;
    private readonly string assets = Directory.CreateTempSubdirectory("sound-test-").FullName;
    private readonly Host host = new();

    /// <summary>
    /// The clips must be written before the database, because Write creates the Sound folder that
    /// the JSON file goes into.
    /// </summary>
    public SoundTests()
    {
        Resources.Root = assets;
        Write("Test/short", seconds: 0.5f);
        Write("Test/long", seconds: 2f);
        File.WriteAllText(Path.Combine(assets, "Sound/Test.json"), """
            {
              "first family": {
                "short": { "channel": "SFX", "volume": [0.25, 0.5] },
                "any": { "channel": "UI", "clips": ["short", "long"] },
              },
              "second family": {
                "lost": { "channel": "UI", "clips": ["nowhere"] },
                "warning": { "channel": "SFX", "duck": 20, "clips": ["long"] },
                "shot": { "channel": "SFX", "carve": 5, "clips": ["long"] },
                "coin": { "channel": "SFX", "climb": [0, 12, 24], "clips": ["short"] },
                "takes": { "channel": "SFX" },
              },
            }
            """);
    }

    public void Dispose()
    {
        host.Dispose();
        Resources.Root = oldRoot;
        Directory.Delete(assets, recursive: true);
    }

    private void Write(string name, float seconds) => Write(name, new short[(int)(seconds * 44100)]);

    /// <summary>
    /// Writes a mono 16-bit file at 44100 Hz. Only the header fields set here have values, and the
    /// rest stay zero. The data size is in bytes, hence two per sample.
    /// </summary>
    private void Write(string name, short[] samples)
    {
        var header = new byte[44];
        "RIFF"u8.CopyTo(header);
        BinaryPrimitives.WriteInt16LittleEndian(header.AsSpan(22), 1);
        BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(24), 44100);
        BinaryPrimitives.WriteInt16LittleEndian(header.AsSpan(34), 16);
        "data"u8.CopyTo(header.AsSpan(36));
        BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(40), samples.Length * 2);
        var file = Path.Combine(assets, "Sound", name + ".wav");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, [.. header, .. MemoryMarshal.AsBytes(samples.AsSpan())]);
    }

    /// <summary>
    /// Makes a new mixer the backend and preloads the named clips from Sound/Test. Call it after
    /// writing the clips, and before playing anything that the mixer should receive.
    /// </summary>
    private VoiceMixer CreateMixer(params ReadOnlySpan<string> clips)
    {
        var mixer = new VoiceMixer();
        Sounds.Backend = mixer;
        foreach (var clip in clips) mixer.Preload(Resources.Load<SoundClip>("Sound/Test/" + clip)!);
        return mixer;
    }

    private static short[] Constant(float seconds, short value) => [.. Enumerable.Repeat(value, (int)(seconds * 44100))];

    /// <summary>
    /// For sounds that must exist; tests of missing sounds call Sounds.Play themselves because they
    /// expect null.
    /// </summary>
    private SoundSource Play(string sound) => Sounds.Play("Test", sound)!;

    [Fact]
    public void Compressed_music_sounds_like_the_original()
    {
        // The random noise makes the chord about as hard to compress as real music.
        var noise = new Random(1);
        // Interleaved stereo: i / 2 is the frame and i % 2 the channel, so 2 × 44100 values last
        // one second. The left channel has 441 Hz and the right 882 Hz, both with 1323 Hz added,
        // so swapped or merged channels would show up as noise.
        short[] samples = [.. Enumerable.Range(0, 2 * 44100).Select(i =>
            (short)(9000 * Math.Sin(i / 2 * 0.0628318530718 * (i % 2 + 1)) + 4000 * Math.Sin(i / 2 * 0.188495559) + noise.Next(-300, 300)))];
        var file = Path.Combine(assets, "Sound/Test/tune.tune");
        var packed = TuneCodec.Encode(samples, 44100, channels: 2, bars: 1);
        File.WriteAllBytes(file, packed);
        var clip = Resources.Load<SoundClip>("Sound/Test/tune")!;
        Assert.Equal((1f, 44100), (clip.Length, clip.SampleRate));
        var decoded = clip.Load().Data;
        double Power(IEnumerable<double> values) => values.Average(x => x * x);
        // Power of the coding error relative to the power of the music. The limit of -35 dB means
        // that the error has less than about 1/3000 of the power.
        var noiseRatio = Power(samples.Zip(decoded, (a, b) => (double)(a - b))) / Power(samples.Select(x => (double)x));
        Assert.True(10 * Math.Log10(noiseRatio) < -35, $"The noise is only {-10 * Math.Log10(noiseRatio):0} dB below the music.");
        Assert.InRange(Math.Abs(decoded[0] - samples[0]), 0, 400);
        // The samples take 176400 bytes, so the packed tune must stay below 36750.
        Assert.True(packed.Length * 4.8 < samples.Length * 2, "Compressed music must be nearly five times smaller.");

        // Loading the same clip object again must read the shortened file and throw, not return
        // the samples decoded before.
        File.WriteAllBytes(file, packed[..^5]);
        Assert.Throws<InvalidDataException>(clip.Load);
    }

    [Fact]
    public void A_sound_ends_on_time_even_if_the_time_scale_is_0()
    {
        // Sounds run in real time, not game time: 0.4 s leaves the 0.5 s clip playing and 0.6 s
        // ends it.
        Time.Scale = 0f;
        var source = Play("short");
        Assert.InRange(source.Volume, 0.25f, 0.5f);
        host.Run(0.4);
        Assert.True(source.IsPlaying);
        Assert.Equal([source], Sounds.Playing);
        host.Run(0.2);
        Assert.True(source.IsRecycled);
        Assert.Empty(Sounds.Playing);
    }

    [Fact]
    public void A_higher_pitch_shortens_a_sound()
    {
        var high = Play("short");
        // At double pitch the 0.5 s clip lasts 0.25 s, so it must be over after 0.35 s.
        high.Pitch = 2f;
        host.Run(0.35);
        Assert.True(high.IsRecycled);
    }

    [Fact]
    public void A_looping_sound_plays_until_it_is_stopped()
    {
        var loop = Play("short");
        loop.Loop = true;
        host.Run(10);
        Assert.True(loop.IsPlaying);
        // The position wraps within the 0.5 s clip instead of counting up to 10 s.
        Assert.InRange(loop.Position, 0f, 0.5f);
        loop.Stop();
        host.Frame();
        Assert.Empty(Sounds.Playing);
    }

    [Fact]
    public void A_sound_that_pauses_with_time_is_silent_only_while_time_stands_still()
    {
        var source = Play("short");
        source.PausesWithTime = true;
        Time.Scale = 0f;
        // Ten times the clip's length passes at scale 0. The source can play again afterwards only
        // if its position stood still.
        host.Run(5);
        Assert.False(source.IsPlaying);
        Time.Scale = 0.5f;
        host.Run(0.1);
        Assert.True(source.IsPlaying);
        Time.Scale = 1f;
    }

    [Fact]
    public void A_paused_sound_keeps_its_position()
    {
        var source = Play("short");
        host.Run(0.3);
        source.Pause();
        host.Run(5);
        Assert.False(source.IsPlaying);
        Assert.False(source.IsRecycled);
        source.Resume();
        // Only unpaused time counts: 0.3 + 0.1 s is still within the 0.5 s clip, and 0.2 s more is
        // past its end.
        host.Run(0.1);
        Assert.True(source.IsPlaying);
        host.Run(0.2);
        Assert.True(source.IsRecycled);
    }

    [Fact]
    public void Sounds_are_paused_while_the_game_has_no_focus()
    {
        var source = Play("short");
        host.Run(0.1);
        App.SetFocus(false);
        host.Run(5);
        // Unlike after Pause, the source still reports that it is playing, yet its position must
        // not advance: 0.1 s is used up here, and the 0.5 s after the focus returns ends it.
        Assert.True(source.IsPlaying);
        App.SetFocus(true);
        host.Run(0.5);
        Assert.True(source.IsRecycled);
    }

    [Theory]
    [InlineData("Test", "unknown", "\"unknown\"")]
    [InlineData("Nowhere", "short", "assets/Sound/Nowhere.json")]
    [InlineData("Test", "lost", "assets/Sound/Test/nowhere.json")]
    public void A_missing_sound_is_logged_by_name(string database, string sound, string named)
    {
        // The cases are a name absent from the database, an absent database, and an entry whose
        // clip doesn't exist. Each must return null and log an error instead of throwing.
        Assert.Null(Sounds.Play(database, sound));
        Assert.Contains(host.Errors, e => e.Contains(named));
    }

    [Theory]
    [InlineData("Sound/Test/short.wav", true)]
    [InlineData("Sound/Test.json", false)]
    public void Deleting_a_sound_file_while_the_game_runs_silences_only_the_sounds_in_that_file(string file, bool leavesOthers)
    {
        // Lists the folder first, so that the file disappears after the engine has already looked
        // at it. Without short.wav, "warning" still has its clip long; without the database,
        // neither sound can be found.
        Assert.NotEmpty(Resources.List("Sound"));
        File.Delete(Path.Combine(assets, file));
        Assert.Null(Sounds.Play("Test", "short"));
        Assert.Equal(leavesOthers, Sounds.Play("Test", "warning") is not null);
        Assert.Contains(host.Errors, e => e.Contains(Path.GetFileName(file)));
    }

    [Theory]
    [InlineData(0f, 1f)]
    [InlineData(-6.0206f, 0.5f)]
    [InlineData(-20f, 0.1f)]
    [InlineData(-80f, 0f)]
    [InlineData(-200f, 0f)]
    public void The_level_of_a_mixer_channel_is_in_decibels(float level, float gain)
    {
        // The gain is 10^(level / 20), so -20 gives 0.1. At -80 the formula would still give
        // 0.0001, which differs from 0 at four decimals, so the channel must be fully silent from
        // there down.
        var channel = Mixer.Main.Channel("SFX");
        channel.Level = level;
        Assert.Equal(gain, channel.Gain, 4);
    }

    [Fact]
    public void Many_simultaneous_sounds_cause_no_clipping_and_do_not_lower_the_music()
    {
        // The wave changes sign every 50 samples. A block of 441 frames therefore holds several
        // full periods and both extremes.
        var square = Enumerable.Range(0, 44100).Select(i => (short)(i / 50 % 2 == 0 ? 30000 : -30000)).ToArray();
        Write("Test/short", square);
        Write("Test/long", Constant(2f, 6000));
        var mixer = CreateMixer("short", "long");

        var output = new float[882];
        Sounds.Play(Resources.Load<SoundClip>("Sound/Test/long")!, Mixer.Main.Channel("Music"));
        host.Frame();
        mixer.Mix(output);
        var musicAlone = output.Average();

        for (var i = 0; i < 100; i++) Play("short");
        host.Frame();
        // Only the last of these 10 ms blocks is checked, after the mixer has had time to settle
        // under the load.
        for (var i = 0; i < 10; i++) mixer.Mix(output);
        Assert.True(output.Max() > 0.5f, "the hits are heard");
        Assert.All(output, sample => Assert.InRange(sample, -0.98f, 0.98f));
        // The extra voice is the music; the hundred hits share one clip and so one limit.
        Assert.InRange(mixer.VoiceCount, 2, VoiceMixer.MaxVoicesPerClip + 1);
        // The hits are a square wave around the constant level of the music, so the midpoint of the extremes is the music.
        Assert.Equal(musicAlone, (output.Max() + output.Min()) / 2, 2);
    }

    [Fact]
    public void Finished_sounds_are_released_even_without_an_audio_device()
    {
        var mixer = CreateMixer("short", "long");
        Sounds.Play(Resources.Load<SoundClip>("Sound/Test/long")!, Mixer.Main.Channel("Music")).Loop = true;
        var first = PlayAndForget();
        // Nothing calls Mix during this loop, as if no device were pulling samples, so finished
        // sounds have to be let go by the frames alone.
        for (var i = 0; i < 3000; i++)
        {
            Play("short");
            if (i % 10 == 0) host.Frame();
        }
        GC.Collect();
        Assert.False(first.IsAlive);
        mixer.Mix(new float[64]);
        Assert.Equal(VoiceMixer.MaxVoicesPerClip + 1, mixer.VoiceCount);

        // Keeping this call out of line means that no local or register of the test still refers
        // to the source, which would keep it alive through the collection.
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference PlayAndForget() => new(Play("short"));
    }

    [Fact]
    public void A_sound_is_played_in_full_even_if_the_audio_device_starts_late()
    {
        Write("Test/short", Constant(0.5f, 10000));
        var mixer = CreateMixer("short");
        var source = Play("short");
        source.Volume = 0.5f;
        // The source ends by host time before the mixer has produced anything. Its voice must
        // outlive it and still deliver all 0.5 × 44100 = 22050 frames.
        host.Run(1);
        Assert.True(source.IsRecycled);
        var output = new float[2 * 30000];
        mixer.Mix(output);
        Assert.Equal(22050, output.Count(sample => sample != 0f) / 2);
        Assert.Equal(0, mixer.VoiceCount);
    }

    [Theory]
    [InlineData(0, 0f, 1)]
    [InlineData(1, 0.5f, 2)]
    [InlineData(-1, 1.5f, 4)]
    public void A_tune_can_start_at_any_bar(int bar, float seconds, short heard)
    {
        // Bar n is a constant 1000 × (n + 1), so the level that is heard identifies the bar. Bar
        // -1 counts from the end and is the fourth, at 1.5 s.
        short[] samples = [.. Enumerable.Range(0, 4).SelectMany(i => Constant(0.5f, (short)(1000 * (i + 1))))];
        File.WriteAllBytes(Path.Combine(assets, "Sound/Test/tune.tune"), TuneCodec.Encode(samples, 44100, channels: 1, bars: 4));
        var mixer = CreateMixer("tune");
        var source = Sounds.Play(Resources.Load<SoundClip>("Sound/Test/tune")!, Mixer.Main.Channel("Music"));
        source.StartAtBar(bar);
        Assert.Equal(seconds, source.Position);
        host.Frame();
        var output = new float[2 * 1000];
        mixer.Mix(output);
        // Index 1000 is the left sample of frame 500, well inside the bar. Output × 32768 / 1000
        // turns the level back into 1 to 4.
        Assert.Equal(heard, MathF.Round(output[1000] * 32.768f));
    }

    [Fact]
    public void A_looping_sound_has_no_audible_seam()
    {
        // 22050 samples hold exactly 50 periods of 441, so the end of the clip joins its start
        // smoothly and any jump comes from the mixer.
        var sine = Enumerable.Range(0, 22050).Select(i => (short)(20000 * Math.Sin(i * Math.Tau / 441))).ToArray();
        Write("Test/short", sine);
        var mixer = CreateMixer("short");
        Play("short").Loop = true;
        host.Frame();
        var output = new float[2 * 60000];
        mixer.Mix(output);
        // 60000 frames cross the seam twice. At the database's highest volume of 0.5 the sine
        // itself moves by about 0.0044 per frame; the lower bound shows that there is sound at
        // all.
        var largestStep = Enumerable.Range(1, 59999).Max(i => Math.Abs(output[i * 2] - output[i * 2 - 2]));
        Assert.InRange(largestStep, 0.001f, 0.01f);
    }

    [Fact]
    public void A_ducking_sound_lowers_all_other_sounds_except_UI_sounds()
    {
        Write("Test/short", Constant(0.5f, 10000));
        Write("Test/long", Constant(2f, 0));
        var mixer = CreateMixer("short", "long");
        var output = new float[2 * 4410];
        // Plays at full volume, so the database's random volume can't affect the result, and
        // returns the peak of one 0.1 s block. The extra block after Stop goes to another array,
        // so that the stopped sound stays out of the next measurement.
        float Loudest(string sound, string? channel = null)
        {
            var source = channel is null ? Play(sound) : Sounds.Play(Resources.Load<SoundClip>("Sound/Test/" + sound)!, Mixer.Main.Channel(channel));
            source.Volume = 1f;
            host.Frame();
            mixer.Mix(output);
            source.Stop();
            mixer.Mix(new float[882]);
            return output.Max();
        }

        var alone = Loudest("short");
        // The warning's clip is silent, so the output shows only its effect on others: 20 dB lower
        // is a tenth. The block mixed here lets the ducking take hold before it is measured.
        Play("warning");
        host.Frame();
        mixer.Mix(output);
        Assert.Equal(alone / 10f, Loudest("short"), 3);
        Assert.Equal(alone, Loudest("short", "UI"), 3);
        // The warning must end twice over: 3 s of host time for its source, and 40 blocks of 0.1 s
        // for its voice and the recovery of the level.
        host.Run(3);
        for (var i = 0; i < 40; i++) mixer.Mix(output);
        Assert.Equal(alone, Loudest("short"), 3);

        // A muted warning does not reduce the volume of other sounds.
        Mixer.Main.Channel("SFX").Level = Mixer.Silence;
        Play("warning");
        host.Frame();
        mixer.Mix(output);
        Assert.Equal(alone, Loudest("short", "Music"), 3);
    }

    [Theory]
    [InlineData(480, "Music", -5)]
    [InlineData(60, "Music", 0)]
    [InlineData(4000, "Music", 0)]
    [InlineData(480, "SFX", 0)]
    public void A_carving_sound_lowers_only_music_around_480_Hz(int frequency, string channel, float decibels)
    {
        Write("Test/short", [.. Enumerable.Range(0, 44100).Select(i => (short)(9000 * Math.Sin(i * Math.Tau * frequency / 44100)))]);
        Write("Test/long", Constant(0.4f, 0));
        var mixer = CreateMixer("short", "long");
        Sounds.Play(Resources.Load<SoundClip>("Sound/Test/short")!, Mixer.Main.Channel(channel)).Loop = true;
        var output = new float[2 * 4410];
        // Returns the peak of the last block only, so earlier blocks serve as settling time. A
        // block of 0.1 s holds whole periods of each tested frequency, which makes the peaks
        // comparable.
        float Peak(int blocks)
        {
            for (var i = 0; i < blocks; i++) mixer.Mix(output);
            return output.Max();
        }

        host.Frame();
        var alone = Peak(2);
        Play("shot");
        host.Frame();
        // The silent shot lasts 0.4 s, so the third block of 0.1 s still falls within it. Fifteen
        // more blocks leave time for the music to return to its old level.
        Assert.Equal(decibels, 20f * MathF.Log10(Peak(3) / alone), 0.3f);
        Assert.Equal(alone, Peak(15), 0.005f);
    }

    [Fact]
    public void A_sound_panned_to_one_side_is_as_loud_as_a_centred_one()
    {
        Write("Test/short", Constant(0.5f, 10000));
        var mixer = CreateMixer("short");
        var source = Play("short");
        (source.Volume, source.Pan) = (1f, -1f);
        host.Frame();
        var output = new float[882];
        mixer.Mix(output);
        // The single side gets √2 times the centred gain: its power, 2, equals that of two
        // channels with gain 1. The very first sample already has this level.
        Assert.Equal(10000f / 32768f * MathF.Sqrt(2f), output[0], 3);
        Assert.Equal(0f, output[1], 3);
    }

    [Fact]
    public void The_pitch_rises_with_each_sound_of_a_streak_and_resets_after_a_pause()
    {
        float Next(double seconds)
        {
            host.Run(seconds);
            return Play("coin").Pitch;
        }

        // The steps are semitones: 12 doubles the pitch and 24 quadruples it. A streak longer than
        // the list stays on the last step, and the array's elements run in order, so each pause
        // precedes its own sound.
        Assert.Equal([1f, 2f, 4f, 4f, 1f], [Next(0), Next(0.2), Next(0.2), Next(0.2), Next(2)]);
    }

    [Fact]
    public void A_sound_without_a_clip_list_uses_all_its_numbered_files()
    {
        // The database entry "takes" names no clips, so the file with the sound's name and those
        // with ~2 and ~3 behind it must all be picked up.
        foreach (var variation in new[] { "takes", "takes~2", "takes~3" }) Write("Test/" + variation, seconds: 0.1f);
        Resources.Root = assets;
        Assert.Equal(3, Resources.Load<SoundDatabase>("Sound/Test")!.Find("takes")!.Clips.Count);
    }
}
