using System.Buffers.Binary;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>Writes the "Quite OK Audio" format: a fifth of the size of plain samples, and quick to decode.</summary>
internal static class Qoa
{
    private const int SliceLength = 20;
    private const int SlicesInFrame = 256;
    private const int FrameLength = SliceLength * SlicesInFrame;

    private static readonly int[] Factors = [1, 7, 21, 45, 84, 138, 211, 304, 421, 562, 731, 928, 1157, 1419, 1715, 2048];
    private static readonly double[] Steps = [0.75, -0.75, 2.5, -2.5, 4.5, -4.5, 7, -7];
    private static readonly int[] Nearest = [7, 7, 7, 5, 5, 3, 3, 1, 0, 0, 2, 2, 4, 4, 6, 6, 6];
    private static readonly int[] Reciprocals = [.. Factors.Select(f => (65536 + f - 1) / f)];
    private static readonly int[][] Residuals =
        [.. Factors.Select(f => Steps.Select(s => (int)Math.Round(f * s, MidpointRounding.AwayFromZero)).ToArray())];

    public static byte[] Encode(float[][] channels, int sampleRate)
    {
        var frames = channels[0].Length;
        var output = new MemoryStream();
        Write(output, (ulong)0x716f6166 << 32 | (uint)frames);
        var predictors = channels.Select(_ => new Predictor()).ToArray();
        var lastFactors = new int[channels.Length];
        for (var start = 0; start < frames; start += FrameLength)
        {
            var length = Math.Min(FrameLength, frames - start);
            var slices = (length + SliceLength - 1) / SliceLength;
            var size = 8 + channels.Length * (16 + slices * 8);
            Write(output, (ulong)channels.Length << 56 | (ulong)sampleRate << 32 | (ulong)length << 16 | (uint)size);
            foreach (var predictor in predictors)
            {
                Write(output, predictor.PackedHistory);
                Write(output, predictor.PackedWeights);
            }
            for (var at = start; at < start + length; at += SliceLength)
                for (var c = 0; c < channels.Length; c++)
                    Write(output, Slice(channels[c].AsSpan(at, Math.Min(SliceLength, start + length - at)), ref predictors[c], ref lastFactors[c]));
        }
        return output.ToArray();
    }

    // Tries every scale and keeps the one that comes nearest to the samples.
    private static ulong Slice(ReadOnlySpan<float> samples, ref Predictor predictor, ref int lastFactor)
    {
        Span<int> wanted = stackalloc int[samples.Length];
        for (var i = 0; i < samples.Length; i++) wanted[i] = Math.Clamp((int)MathF.Round(samples[i] * 32767f), -32768, 32767);

        var leastError = long.MaxValue;
        var best = default(Predictor);
        ulong bestSlice = 0;
        var bestFactor = 0;
        for (var n = 0; n < 16; n++)
        {
            var factor = (n + lastFactor) & 15;
            var trial = predictor;
            var slice = (ulong)factor;
            long error = 0;
            foreach (var sample in wanted)
            {
                var predicted = trial.Predict();
                var scaled = Divide(sample - predicted, factor);
                var step = Nearest[Math.Clamp(scaled, -8, 8) + 8];
                var residual = Residuals[factor][step];
                var heard = Math.Clamp(predicted + residual, -32768, 32767);
                long off = sample - heard;
                error += off * off + trial.Penalty;
                if (error > leastError) break;
                trial.Learn(heard, residual);
                slice = slice << 3 | (uint)step;
            }
            if (error >= leastError) continue;
            (leastError, best, bestSlice, bestFactor) = (error, trial, slice, factor);
        }
        predictor = best;
        lastFactor = bestFactor;
        return bestSlice << (SliceLength - samples.Length) * 3;
    }

    private static int Divide(int value, int factor)
    {
        var n = (value * Reciprocals[factor] + (1 << 15)) >> 16;
        // Away from zero: small differences must not vanish.
        return n + Math.Sign(value) - Math.Sign(n);
    }

    private static void Write(Stream output, ulong value)
    {
        Span<byte> bytes = stackalloc byte[8];
        BinaryPrimitives.WriteUInt64BigEndian(bytes, value);
        output.Write(bytes);
    }

    /// <summary>Guesses the next sample from the last four, and learns from its mistakes.</summary>
    private struct Predictor()
    {
        private int h0, h1, h2, h3;
        private int w0, w1, w2 = -(1 << 13), w3 = 1 << 14;

        public readonly ulong PackedHistory => Pack(h0, h1, h2, h3);
        public readonly ulong PackedWeights => Pack(w0, w1, w2, w3);

        /// <summary>Keeps the weights from growing beyond what the format can hold.</summary>
        public readonly long Penalty
        {
            get
            {
                long over = ((w0 * w0 + w1 * w1 + w2 * w2 + w3 * w3) >> 18) - 0x8ff;
                return over > 0 ? over * over : 0;
            }
        }

        public readonly int Predict() => (w0 * h0 + w1 * h1 + w2 * h2 + w3 * h3) >> 13;

        public void Learn(int sample, int residual)
        {
            var delta = residual >> 4;
            w0 += h0 < 0 ? -delta : delta;
            w1 += h1 < 0 ? -delta : delta;
            w2 += h2 < 0 ? -delta : delta;
            w3 += h3 < 0 ? -delta : delta;
            (h0, h1, h2, h3) = (h1, h2, h3, sample);
        }

        private static ulong Pack(int a, int b, int c, int d) =>
            (ulong)(ushort)a << 48 | (ulong)(ushort)b << 32 | (ulong)(ushort)c << 16 | (ushort)d;
    }
}
