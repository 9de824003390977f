using System.Numerics;
using System.Runtime.InteropServices;

namespace Vantoria.AssetBuilder.Sound;

/// <param name="length">Number of samples in each channel.</param>
internal sealed class Stereo(int length)
{
    public const int Rate = 44100;

    public float[] Left { get; } = new float[length];
    public float[] Right { get; } = new float[length];
    public int Length => Left.Length;
    public float Peak => Math.Max(Left.Max(Math.Abs), Right.Max(Math.Abs));

    /// <summary>Mixes in another sound at an offset in samples.</summary>
    /// <param name="around">True to wrap samples beyond the end around to the start, false to discard them.</param>
    public void Add(Stereo other, int at, float left, float right, bool around)
    {
        for (int from = 0, count; from < other.Length; from += count)
        {
            if (at + from >= Length && !around) return;
            var to = (at + from) % Length;
            count = Math.Min(other.Length - from, Length - to);
            Mix(other.Left.AsSpan(from, count), Left.AsSpan(to, count), left);
            Mix(other.Right.AsSpan(from, count), Right.AsSpan(to, count), right);
        }
    }

    /// <summary>Returns the parts of a channel that are not silent. Filters can skip the others.</summary>
    public static IEnumerable<(int Start, int End)> AudibleParts(float[] side)
    {
        const int Block = Rate / 10;
        var wasSilent = false;
        for (var start = 0; start < side.Length; start += Block)
        {
            var end = Math.Min(start + Block, side.Length);
            // Comparing the bits is several times faster than comparing the numbers.
            var isSilent = !MemoryMarshal.Cast<float, int>(side.AsSpan(start, end - start)).ContainsAnyExcept(0);
            // Include the first silent block after a sound, because filters keep ringing.
            if (!isSilent || !wasSilent) yield return (start, end);
            wasSilent = isSilent;
        }
    }

    private static void Mix(ReadOnlySpan<float> from, Span<float> to, float gain)
    {
        var source = MemoryMarshal.Cast<float, Vector<float>>(from);
        var target = MemoryMarshal.Cast<float, Vector<float>>(to);
        for (var i = 0; i < target.Length; i++) target[i] += source[i] * gain;
        for (var i = target.Length * Vector<float>.Count; i < to.Length; i++) to[i] += from[i] * gain;
    }
}
