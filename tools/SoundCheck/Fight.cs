using Nimbrel.Engine;

namespace Vantoria.SoundCheck;

/// <summary>Renders a busy battle, mixed as in the game, and measures how audible each sound is.</summary>
internal static class Fight
{
    private const int Seconds = 30;
    private const int FramesPerSecond = 60;
    private const int SamplesPerFrame = Stereo.Rate / FramesPerSecond;

    /// <param name="StartBar">Bar at which a tune starts.</param>
    private sealed record Call(double At, string Sound, float Pan, int StartBar = 0);

    public static void Render(string file, string tune, string shot, int startBar)
    {
        var calls = Script(tune, shot, startBar);
        var all = Mix(calls, _ => true);
        WaveFile.Write(file, all);
        Console.WriteLine($"{file}: {Loudness.Of(all, isTune: true):0.0} LUFS, peak {all.Peak:0.00}");
        Console.WriteLine($"{"",-26} {"LUFS",6} {Spectrum.Heading}  dB above all other sounds when it starts");
        Console.WriteLine($"{tune,-26} {Loudness.Of(Mix(calls, s => s == tune), isTune: true),6:0.0}");
        foreach (var name in calls.Skip(1).Select(c => c.Sound).Distinct()) PrintClarity(calls, name, name);
    }

    /// <summary>Measures every version of the ship's shots, and how audible an enemy's shot remains over each of them.</summary>
    public static void CompareShots(string tune)
    {
        Console.WriteLine($"{tune,-26} {"LUFS",6} {Spectrum.Heading}  dB above all other sounds when it starts");
        var shots = Resources.Load<SoundDatabase>("Sound/Battle")!.Sounds.Where(s => s.Name.StartsWith("Player Shot", StringComparison.Ordinal));
        foreach (var shot in shots)
        {
            var calls = Script(tune, shot.Name);
            PrintClarity(calls, shot.Name, shot.Name);
            PrintClarity(calls, "Enemy Shot", "    Enemy Shot");
        }
    }

    private static void PrintClarity(List<Call> calls, string name, string title)
    {
        var (own, rest) = (Mix(calls, s => s == name), Mix(calls, s => s != name));
        var above = Clarity([.. calls.Where(c => c.Sound == name)], own, rest);
        Console.WriteLine(
            $"{title,-26} {Loudness.Of(own, isTune: true),6:0.0} {string.Join(" ", above.Select(d => $"{Math.Max(-99, d),5:0.0}"))}");
    }

    // Returns the decibels by which the start of the sound exceeds all other sounds combined, for each octave.
    private static double[] Clarity(Call[] calls, Stereo own, Stereo rest)
    {
        var all = calls.Select(call =>
        {
            var (start, length) = ((int)(call.At * Stereo.Rate), (int)(Math.Min(0.15f, Group(call).Clips[0].Length) * Stereo.Rate));
            var (mine, others) = (Spectrum.Of(own, start, length), Spectrum.Of(rest, start, length));
            return mine.Zip(others, (a, b) => Spectrum.Decibels(a) - Spectrum.Decibels(b)).ToArray();
        }).ToArray();
        // Return the median of each octave's values over all plays of the sound.
        return [.. Spectrum.Octaves.Select((_, octave) => all.Select(one => one[octave]).Order().ElementAt(all.Length / 2))];
    }

    private static List<Call> Script(string tune, string shot, int startBar = 0)
    {
        var random = new Random(7);
        var calls = new List<Call> { new(0, tune, 0f, startBar) };
        void Often(string sound, double perSecond, double from, double to, float width)
        {
            for (var at = from; at < to; at += (0.9 + 0.2 * random.NextDouble()) / perSecond)
                calls.Add(new Call(at, sound, (random.NextSingle() * 2f - 1f) * width));
        }
        Often(shot, 8, 1, 30, 0.1f);
        Often("Drone Shot", 1, 1, 30, 0.3f);
        Often("Hit", 7, 1.5, 30, 0.5f);
        Often("Enemy Shot", 4, 2, 19, 0.6f);
        Often("Small Explosion", 1.2, 2, 30, 0.6f);
        Often("Medium Explosion", 0.3, 3, 20, 0.6f);
        foreach (var at in new[] { 5.3, 11.7 }) calls.Add(new Call(at, "Power Up", 0f));
        foreach (var at in new[] { 8.1, 17.4 }) calls.Add(new Call(at, "Player Hurt", 0f));
        calls.Add(new Call(14.2, "Big Explosion", 0.3f));
        foreach (var at in new[] { 20.0, 20.8, 21.6 }) calls.Add(new Call(at, "Boss Warning", 0f));
        calls.Add(new Call(22.6, "Boss Arrives", 0f));
        calls.Add(new Call(26, "Super Power 1", 0f));
        Often("Pickup", 0.7, 2.5, 19, 0.5f);
        Often("Shield Hit", 1, 2.5, 19, 0.5f);
        return [.. calls.OrderBy(c => c.At)];
    }

    /// <param name="isHeard">Returns false for sounds to mute. Muted sounds still duck the others.</param>
    private static Stereo Mix(List<Call> calls, Func<string, bool> isHeard)
    {
        using var host = new Host();
        var mixer = new VoiceMixer();
        Sounds.Backend = mixer;
        foreach (var call in calls.DistinctBy(c => c.Sound))
            foreach (var clip in Group(call).Clips) mixer.Preload(clip);

        var sound = new Stereo(Seconds * Stereo.Rate);
        var output = new float[2 * SamplesPerFrame];
        var next = 0;
        for (var frame = 0; frame < Seconds * FramesPerSecond; frame++)
        {
            for (; next < calls.Count && calls[next].At * FramesPerSecond <= frame; next++)
            {
                var group = Group(calls[next]);
                if (group.IsTooSoon || Sounds.Play(group) is not { } source) continue;
                source.Pan = calls[next].Pan;
                if (calls[next].At == 0)
                {
                    source.Loop = true;
                    source.StartAtBar(calls[next].StartBar);
                }
                if (!isHeard(group.Name)) source.Volume = 0f;
            }
            host.Frame();
            do mixer.Mix(output);
            while (mixer.VoiceCount == 0); // Music loads asynchronously, but must start on time here.
            for (var i = 0; i < SamplesPerFrame; i++)
                (sound.Left[frame * SamplesPerFrame + i], sound.Right[frame * SamplesPerFrame + i]) = (output[2 * i], output[2 * i + 1]);
        }
        return sound;
    }

    private static SoundGroup Group(Call call)
    {
        // The sound at time 0 is the music. All others are in the group "Battle".
        var sound = new SoundReference(call.At == 0 ? "Music" : "Battle", call.Sound);
        return sound.Group ?? throw new ArgumentException($"There is no sound \"{call.Sound}\".");
    }
}
