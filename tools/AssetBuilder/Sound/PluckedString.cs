namespace Vantoria.AssetBuilder.Sound;

/// <summary>A plucked string: a delay line that loses some high frequencies in each cycle.</summary>
internal sealed class PluckedString
{
    /// <summary>Where the string is plucked, as a fraction of its length. This determines its overtones.</summary>
    private const float PluckedAt = 0.17f;

    private readonly float[] line;
    private readonly float dullness, loss, tuning;
    private float last, before, tunedBefore;
    private int now;

    /// <param name="force">Force of the pluck; 1 is normal. Softer plucks have fewer high frequencies.</param>
    public PluckedString(float frequency, Layer layer, float force, Random random)
    {
        dullness = layer.Duty;
        loss = MathF.Pow(0.001f, 1f / (frequency * Math.Max(0.05f, layer.Ring)));
        // The low-pass filter also delays the signal, so the delay line is shorter than the period.
        var period = Stereo.Rate / frequency - dullness;
        line = new float[(int)period];
        // An all-pass filter delays the signal by the remaining fraction of a sample.
        var rest = period - line.Length;
        tuning = (1f - rest) / (1f + rest);
        Pluck(force, random);
    }

    /// <summary>Fills the delay line with the string's initial shape: a pulse and some noise.</summary>
    private void Pluck(float force, Random random)
    {
        // A bright string, like that of a harpsichord, is plucked with something hard.
        var hardness = Math.Clamp(0.25f / dullness, 0.3f, 1.8f);
        var side = Math.Max(1, (int)(line.Length * PluckedAt));
        var noise = new float[line.Length];
        for (var i = 0; i < noise.Length; i++) noise[i] = random.NextSingle() * 2f - 1f;
        for (var i = 0; i < line.Length; i++) line[i] = (i < side ? 1f : 0f) + hardness * (noise[i] - noise[(i + side) % noise.Length]);
        var softness = Math.Clamp(0.75f - 0.45f * force, 0.05f, 0.7f);
        var value = 0f;
        // Smooth the delay line twice, so that its end joins its start without a jump.
        for (var i = 0; i < 2 * line.Length; i++) value = line[i % line.Length] += (value - line[i % line.Length]) * softness;
        var middle = line.Average();
        var volume = 0.58f / MathF.Sqrt(line.Sum(x => (x - middle) * (x - middle)) / line.Length + 1e-9f);
        for (var i = 0; i < line.Length; i++) line[i] = (line[i] - middle) * volume;
    }

    public float Next()
    {
        ref var cell = ref line[now];
        now = (now + 1) % line.Length;
        var value = cell;
        var dulled = (value + (last - value) * dullness) * loss;
        last = value;
        var tuned = tuning * (dulled - tunedBefore) + before;
        (before, tunedBefore) = (dulled, tuned);
        cell = tuned;
        return value;
    }
}
