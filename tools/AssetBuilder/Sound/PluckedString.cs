namespace Vantoria.AssetBuilder.Sound;

/// <summary>A plucked string: a delay line that loses some high frequencies in each cycle.</summary>
internal sealed class PluckedString
{
    private readonly float[] line;
    private readonly float dullness, loss, tuning;
    private float last, before, tunedBefore;
    private int now;

    public PluckedString(float frequency, Layer layer, Random random)
    {
        dullness = layer.Duty;
        loss = MathF.Pow(0.001f, 1f / (frequency * Math.Max(0.05f, layer.Ring)));
        // The low-pass filter delays the signal, too, so the delay line must be shorter than the period. The line holds whole samples, and an
        // all-pass filter adds the remaining fraction.
        var period = Stereo.Rate / frequency - dullness;
        line = new float[(int)period];
        var rest = period - line.Length;
        tuning = (1f - rest) / (1f + rest);
        for (var i = 0; i < line.Length; i++) line[i] = random.NextSingle() * 2f - 1f;
        var middle = line.Average();
        for (var i = 0; i < line.Length; i++) line[i] -= middle;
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
