using Nimbrel.Engine;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>Writes sounds as WAV files, and compresses music with <see cref="TuneCodec"/>.</summary>
internal static class WaveFile
{
    /// <summary>Writes a WAV file, in mono if both channels are identical.</summary>
    public static void Write(string file, Stereo sound)
    {
        var channels = sound.Left.AsSpan().SequenceEqual(sound.Right) ? 1 : 2;
        var bytes = sound.Length * channels * sizeof(short);
        using var output = new BinaryWriter(File.Create(file));
        output.Write("RIFF"u8);
        output.Write(36 + bytes);
        output.Write("WAVEfmt "u8);
        output.Write(16);
        output.Write((short)1);
        output.Write((short)channels);
        output.Write(Stereo.Rate);
        output.Write(Stereo.Rate * channels * sizeof(short));
        output.Write((short)(channels * sizeof(short)));
        output.Write((short)16);
        output.Write("data"u8);
        output.Write(bytes);
        for (var i = 0; i < sound.Length; i++)
        {
            output.Write(Sample(sound.Left[i]));
            if (channels == 2) output.Write(Sample(sound.Right[i]));
        }
    }

    /// <summary>Compresses music to a fifth of its size with <see cref="TuneCodec"/>, which is lossy.</summary>
    public static byte[] Pack(Stereo sound, int bars)
    {
        var samples = new short[sound.Length * 2];
        for (var i = 0; i < sound.Length; i++) (samples[2 * i], samples[2 * i + 1]) = (Sample(sound.Left[i]), Sample(sound.Right[i]));
        return TuneCodec.Encode(samples, Stereo.Rate, channels: 2, bars);
    }

    private static short Sample(float value) => (short)Math.Clamp(MathF.Round(value * 32767f), -32768f, 32767f);
}
