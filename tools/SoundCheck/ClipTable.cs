using Nimbrel.Engine;

namespace Vantoria.SoundCheck;

/// <summary>Prints the length, loudness, peak and octave levels of each clip whose path contains the given word.</summary>
internal static class ClipTable
{
    public static void Print(string word)
    {
        Console.WriteLine($"{"",-34} {"s",6} {"LUFS",6} {"peak",5}   {Spectrum.Heading}  dB below the strongest octave");
        foreach (var path in Resources.List("Sound").Where(p => p.Contains(word, StringComparison.OrdinalIgnoreCase)))
        {
            if (Resources.Load<SoundClip>(path) is not { } clip) continue;
            var sound = Read(clip);
            var isMusic = path.StartsWith("Sound/Music/");
            var octaves = Spectrum.Of(sound, 0, sound.Length).Select(Spectrum.Decibels).ToArray();
            var strongest = octaves.Max();
            Console.WriteLine($"{path["Sound/".Length..],-34} {clip.Length,6:0.00} {Loudness.Of(sound, isMusic),6:0.0} {sound.Peak,5:0.00}   "
                + string.Join(" ", octaves.Select(o => $"{Math.Min(99, strongest - o),5:0}")));
        }
    }

    public static Stereo Read(SoundClip clip)
    {
        var samples = clip.Load();
        var sound = new Stereo(clip.Frames);
        for (var i = 0; i < clip.Frames; i++)
        {
            sound.Left[i] = samples.Data[i * samples.Channels] / 32768f;
            sound.Right[i] = samples.Data[i * samples.Channels + samples.Channels - 1] / 32768f;
        }
        return sound;
    }
}
