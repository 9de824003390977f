using System.Buffers.Binary;

namespace Nimbrel.Engine;

/// <summary>
/// Long music in a fifth of its size. Each sample is guessed from the four before it, and what the guess lacks is kept in 3 bits; 20 samples
/// share one step width. That is how the published format QOA works, whose description explains the numbers; only the file is laid out in
/// another way. The asset builder writes it, the game reads it.
/// </summary>
public static class TuneCodec
{
    public const string Extension = ".tune";

    /// <summary>Four letters, then rate, channels and frames. Each channel's last four samples follow: what goes round goes on from them.</summary>
    private const int HeaderSize = 16;

    private const int SliceSamples = 20, SliceBytes = 8, Widths = 16, Known = 4;

    private static readonly int[][] Steps = [.. Enumerable.Range(1, Widths).Select(i => Math.Round(Math.Pow(i, 2.75)))
        .Select(width => new[] { 0.75, -0.75, 2.5, -2.5, 4.5, -4.5, 7, -7 }.Select(part => (int)Math.Round(width * part, MidpointRounding.AwayFromZero)).ToArray())];

    /// <param name="samples">Interleaved when there are two channels.</param>
    public static byte[] Encode(short[] samples, int rate, int channels)
    {
        var frames = samples.Length / channels;
        var slices = (frames + SliceSamples - 1) / SliceSamples;
        var file = new byte[SizeOf(channels, frames)];
        "TUNE"u8.CopyTo(file);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(4), rate);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(8), channels);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(12), frames);
        var at = HeaderSize;
        for (var channel = 0; channel < channels; channel++)
            for (var i = 0; i < Known; i++, at += sizeof(short))
                BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(at), frames < Known ? (short)0 : samples[(frames - Known + i) * channels + channel]);
        var guesses = ReadGuesses(file, channels);
        Parallel.For(0, channels, channel =>
        {
            var width = 0;
            Span<int> wanted = stackalloc int[SliceSamples];
            for (var slice = 0; slice < slices; slice++)
            {
                var first = slice * SliceSamples;
                var count = Math.Min(SliceSamples, frames - first);
                for (var i = 0; i < count; i++) wanted[i] = samples[(first + i) * channels + channel];
                BinaryPrimitives.WriteUInt64LittleEndian(
                    file.AsSpan(at + (slice * channels + channel) * SliceBytes), EncodeSlice(wanted[..count], ref guesses[channel], ref width));
            }
        });
        return file;
    }

    /// <summary>What stands in a file's first bytes; none when it is no tune, or not all of it.</summary>
    public static (int Rate, int Channels, int Frames)? ReadHeader(ReadOnlySpan<byte> header, long fileSize)
    {
        if (header.Length < HeaderSize || !header.StartsWith("TUNE"u8)) return null;
        var rate = BinaryPrimitives.ReadInt32LittleEndian(header[4..]);
        var channels = BinaryPrimitives.ReadInt32LittleEndian(header[8..]);
        var frames = BinaryPrimitives.ReadInt32LittleEndian(header[12..]);
        if (rate <= 0 || channels is < 1 or > 2 || frames <= 0) return null;
        return fileSize == SizeOf(channels, frames) ? (rate, channels, frames) : null;
    }

    public static void Decode(ReadOnlySpan<byte> file, int channels, Span<short> samples)
    {
        var frames = samples.Length / channels;
        var at = HeaderSize + channels * Known * sizeof(short);
        var guesses = ReadGuesses(file, channels);
        for (var first = 0; first < frames; first += SliceSamples)
        {
            var end = Math.Min(first + SliceSamples, frames);
            for (var channel = 0; channel < channels; channel++, at += SliceBytes)
            {
                var slice = BinaryPrimitives.ReadUInt64LittleEndian(file[at..]);
                var steps = Steps[(int)(slice & 15)];
                slice >>= 4;
                ref var guess = ref guesses[channel];
                for (var i = first; i < end; i++, slice >>= 3)
                    samples[i * channels + channel] = (short)guess.Update(steps[(int)(slice & 7)]);
            }
        }
    }

    private static long SizeOf(int channels, long frames) =>
        HeaderSize + channels * (Known * sizeof(short) + (frames + SliceSamples - 1) / SliceSamples * SliceBytes);

    private static Guess[] ReadGuesses(ReadOnlySpan<byte> file, int channels)
    {
        var guesses = new Guess[channels];
        for (var channel = 0; channel < channels; channel++)
        {
            var known = file[(HeaderSize + channel * Known * sizeof(short))..];
            guesses[channel] = new Guess(BinaryPrimitives.ReadInt16LittleEndian(known), BinaryPrimitives.ReadInt16LittleEndian(known[2..]),
                BinaryPrimitives.ReadInt16LittleEndian(known[4..]), BinaryPrimitives.ReadInt16LittleEndian(known[6..]));
        }
        return guesses;
    }

    /// <summary>Tries every step width and keeps the one that comes nearest.</summary>
    /// <param name="lastWidth">Likely to be near again: tried first, it spares most of the work with the others.</param>
    private static ulong EncodeSlice(ReadOnlySpan<int> wanted, ref Guess guess, ref int lastWidth)
    {
        var (best, least, after, begin) = (0ul, long.MaxValue, guess, lastWidth);
        for (var i = 0; i < Widths; i++)
        {
            var width = (begin + i) % Widths;
            var steps = Steps[width];
            var (slice, errors, tried) = ((ulong)width, 0L, guess);
            for (var n = 0; n < wanted.Length && errors < least; n++)
            {
                var missing = wanted[n] - tried.Next;
                var step = Nearest(steps, missing);
                var error = wanted[n] - tried.Update(steps[step]);
                errors += (long)error * error;
                slice |= (ulong)step << (4 + 3 * n);
            }
            if (errors < least) (best, least, after, lastWidth) = (slice, errors, tried, width);
        }
        guess = after;
        return best;
    }

    private static int Nearest(int[] steps, int missing)
    {
        // The positive ones stand at even places, smallest first.
        var size = Math.Abs(missing);
        var step = 0;
        while (step < 6 && size * 2 > steps[step] + steps[step + 2]) step += 2;
        return missing < 0 ? step + 1 : step;
    }

    /// <summary>Learns how the sound moves on.</summary>
    private struct Guess(int a, int b, int c, int d)
    {
        private int a = a, b = b, c = c, d = d;

        // At first it looks for the next sample on the line through the last two.
        private int weightA, weightB, weightC = -(1 << 13), weightD = 1 << 14;

        public readonly int Next => (int)(((long)a * weightA + (long)b * weightB + (long)c * weightC + (long)d * weightD) >> 13);

        /// <summary>Answers the sample, and is wiser for the next one.</summary>
        public int Update(int missing)
        {
            var sample = Math.Clamp(Next + missing, short.MinValue, short.MaxValue);
            var lesson = missing >> 4;
            weightA += a < 0 ? -lesson : lesson;
            weightB += b < 0 ? -lesson : lesson;
            weightC += c < 0 ? -lesson : lesson;
            weightD += d < 0 ? -lesson : lesson;
            (a, b, c, d) = (b, c, d, sample);
            return sample;
        }
    }
}
