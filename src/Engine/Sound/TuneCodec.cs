using System.Buffers.Binary;

namespace Nimbrel.Engine;

/// <summary>Encodes and decodes music in a variant of QOA. See that format's documentation for the constants.</summary>
public static class TuneCodec
{
    public const string Extension = ".tune";

    /// <summary>Size of the file header in bytes.</summary>
    private const int HeaderSize = 20;

    private const int SliceSamples = 20, SliceBytes = 8, StepSizeCount = 16, HistoryLength = 4;

    private static readonly int[][] Steps = [.. Enumerable.Range(1, StepSizeCount).Select(i => Math.Round(Math.Pow(i, 2.75)))
        .Select(stepSize => new[] { 0.75, -0.75, 2.5, -2.5, 4.5, -4.5, 7, -7 }
            .Select(factor => (int)Math.Round(stepSize * factor, MidpointRounding.AwayFromZero)).ToArray())];

    /// <param name="samples">Samples, interleaved if there are two channels.</param>
    public static byte[] Encode(short[] samples, int rate, int channels, int bars)
    {
        var frames = samples.Length / channels;
        var slices = (frames + SliceSamples - 1) / SliceSamples;
        var file = new byte[SizeOf(channels, frames)];
        "TUNE"u8.CopyTo(file);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(4), rate);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(8), channels);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(12), frames);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(16), bars);
        var position = HeaderSize;
        // Start the file with the last samples: the first ones are predicted from them, so that loops are seamless.
        for (var channel = 0; channel < channels; channel++)
            for (var i = 0; i < HistoryLength; i++, position += sizeof(short))
                BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(position),
                    frames < HistoryLength ? (short)0 : samples[(frames - HistoryLength + i) * channels + channel]);
        var predictors = ReadPredictors(file, channels);
        Parallel.For(0, channels, channel =>
        {
            var stepSize = 0;
            Span<int> expected = stackalloc int[SliceSamples];
            for (var slice = 0; slice < slices; slice++)
            {
                var first = slice * SliceSamples;
                var count = Math.Min(SliceSamples, frames - first);
                for (var i = 0; i < count; i++) expected[i] = samples[(first + i) * channels + channel];
                BinaryPrimitives.WriteUInt64LittleEndian(
                    file.AsSpan(position + (slice * channels + channel) * SliceBytes),
                    EncodeSlice(expected[..count], ref predictors[channel], ref stepSize));
            }
        });
        return file;
    }

    /// <summary>Returns the values in a file's header, or null if the file is invalid or incomplete.</summary>
    public static (int Rate, int Channels, int Frames, int Bars)? ReadHeader(ReadOnlySpan<byte> header, long fileSize)
    {
        if (header.Length < HeaderSize || !header.StartsWith("TUNE"u8)) return null;
        var rate = BinaryPrimitives.ReadInt32LittleEndian(header[4..]);
        var channels = BinaryPrimitives.ReadInt32LittleEndian(header[8..]);
        var frames = BinaryPrimitives.ReadInt32LittleEndian(header[12..]);
        var bars = BinaryPrimitives.ReadInt32LittleEndian(header[16..]);
        if (rate <= 0 || channels is < 1 or > 2 || frames <= 0 || bars <= 0) return null;
        return fileSize == SizeOf(channels, frames) ? (rate, channels, frames, bars) : null;
    }

    public static void Decode(ReadOnlySpan<byte> file, int channels, Span<short> samples)
    {
        var frames = samples.Length / channels;
        var position = HeaderSize + channels * HistoryLength * sizeof(short);
        var predictors = ReadPredictors(file, channels);
        for (var first = 0; first < frames; first += SliceSamples)
        {
            var end = Math.Min(first + SliceSamples, frames);
            for (var channel = 0; channel < channels; channel++, position += SliceBytes)
            {
                var slice = BinaryPrimitives.ReadUInt64LittleEndian(file[position..]);
                var steps = Steps[(int)(slice & 15)];
                slice >>= 4;
                ref var predictor = ref predictors[channel];
                for (var i = first; i < end; i++, slice >>= 3)
                    samples[i * channels + channel] = (short)predictor.Update(steps[(int)(slice & 7)]);
            }
        }
    }

    private static long SizeOf(int channels, long frames) =>
        HeaderSize + channels * (HistoryLength * sizeof(short) + (frames + SliceSamples - 1) / SliceSamples * SliceBytes);

    private static Predictor[] ReadPredictors(ReadOnlySpan<byte> file, int channels)
    {
        var predictors = new Predictor[channels];
        for (var channel = 0; channel < channels; channel++)
        {
            var history = file[(HeaderSize + channel * HistoryLength * sizeof(short))..];
            predictors[channel] = new Predictor(BinaryPrimitives.ReadInt16LittleEndian(history), BinaryPrimitives.ReadInt16LittleEndian(history[2..]),
                BinaryPrimitives.ReadInt16LittleEndian(history[4..]), BinaryPrimitives.ReadInt16LittleEndian(history[6..]));
        }
        return predictors;
    }

    /// <summary>Encodes a slice with each step size and keeps the result with the smallest error.</summary>
    /// <param name="lastStepSize">Step size of the previous slice. Tried first, since it is often the best.</param>
    private static ulong EncodeSlice(ReadOnlySpan<int> expected, ref Predictor predictor, ref int lastStepSize)
    {
        var (best, lowestError, bestPredictor, firstTry) = (0ul, long.MaxValue, predictor, lastStepSize);
        for (var i = 0; i < StepSizeCount; i++)
        {
            var stepSize = (firstTry + i) % StepSizeCount;
            var steps = Steps[stepSize];
            var (slice, errors, candidate) = ((ulong)stepSize, 0L, predictor);
            for (var n = 0; n < expected.Length && errors < lowestError; n++)
            {
                var residual = expected[n] - candidate.Next;
                var step = FindNearestStep(steps, residual);
                var error = expected[n] - candidate.Update(steps[step]);
                errors += (long)error * error;
                slice |= (ulong)step << (4 + 3 * n);
            }
            if (errors < lowestError) (best, lowestError, bestPredictor, lastStepSize) = (slice, errors, candidate, stepSize);
        }
        predictor = bestPredictor;
        return best;
    }

    private static int FindNearestStep(int[] steps, int residual)
    {
        // Even indices hold the positive steps in ascending order. Each is followed by its negative counterpart.
        var size = Math.Abs(residual);
        var step = 0;
        while (step < 6 && size * 2 > steps[step] + steps[step + 2]) step += 2;
        return residual < 0 ? step + 1 : step;
    }

    /// <summary>Predicts the next sample from the last four and adapts its weights.</summary>
    private struct Predictor(int a, int b, int c, int d)
    {
        private int a = a, b = b, c = c, d = d;

        // The initial prediction is a straight line through the last two samples.
        private int weightA, weightB, weightC = -(1 << 13), weightD = 1 << 14;

        public readonly int Next => (int)(((long)a * weightA + (long)b * weightB + (long)c * weightC + (long)d * weightD) >> 13);

        /// <summary>Adds a stored difference to the prediction and returns the resulting sample. Also adapts the weights.</summary>
        public int Update(int residual)
        {
            var sample = Math.Clamp(Next + residual, short.MinValue, short.MaxValue);
            var adjustment = residual >> 4;
            weightA += a < 0 ? -adjustment : adjustment;
            weightB += b < 0 ? -adjustment : adjustment;
            weightC += c < 0 ? -adjustment : adjustment;
            weightD += d < 0 ? -adjustment : adjustment;
            (a, b, c, d) = (b, c, d, sample);
            return sample;
        }
    }
}
