using NWaves.Filters.BiQuad;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>The resonances of a singer's mouth and throat, which turn a sawtooth into a vowel.</summary>
/// <param name="size">Multiplier for the frequencies of the resonances. Smaller heads have higher ones.</param>
internal sealed class Vowel(float size)
{
    // Frequency in Hz and gain of each resonance for "oo" and for "ah". The fourth makes a trained voice ring.
    private static readonly (float From, float To, float GainFrom, float GainTo, float Q)[] Resonances =
        [(350f, 800f, 1f, 1f, 4f), (720f, 1180f, 0.3f, 0.7f, 6f), (2600f, 2850f, 0.08f, 0.3f, 8f), (3300f, 3700f, 0.06f, 0.2f, 8f)];

    private readonly BandPassFilter[] filters = [.. Resonances.Select(r => new BandPassFilter(0.1, r.Q))];
    private readonly float[] gains = new float[Resonances.Length];
    private float openness = float.NaN;

    /// <param name="to">From 0 ("oo") to 1 ("ah").</param>
    public void MoveTo(float to)
    {
        if (to == openness) return;
        openness = to;
        for (var i = 0; i < filters.Length; i++)
        {
            var resonance = Resonances[i];
            filters[i].Change(resonance.From * MathF.Pow(resonance.To / resonance.From, to) * size / Stereo.Rate, resonance.Q);
            gains[i] = resonance.GainFrom + (resonance.GainTo - resonance.GainFrom) * to;
        }
    }

    public float Process(float value)
    {
        // Some of the breath bypasses the resonances.
        var sum = 0.012f * value;
        for (var i = 0; i < filters.Length; i++) sum += gains[i] * filters[i].Process(value);
        return sum;
    }
}
