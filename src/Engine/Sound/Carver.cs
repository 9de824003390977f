namespace Nimbrel.Engine;

/// <summary>Lowers music around 480 Hz, the pitch of the enemy shots, while one of them sounds.</summary>
internal sealed class Carver
{
    private const float Frequency = 480f, Q = 1.1f, DownSeconds = 0.01f, UpSeconds = 0.15f;

    private static readonly float Warped = MathF.Tan(MathF.PI * Frequency / VoiceMixer.SampleRate);

    private Band left, right;
    private float depth;

    /// <param name="samples">Interleaved stereo samples.</param>
    /// <param name="decibels">Decibels by which to lower the range. The change is gradual.</param>
    public void Process(Span<float> samples, float decibels)
    {
        var target = 1f - MathF.Pow(10f, -decibels / 20f);
        if (depth < 0.001f && target <= 0f) return;
        var step = 1f / ((target > depth ? DownSeconds : UpSeconds) * VoiceMixer.SampleRate);
        for (var i = 0; i < samples.Length; i += 2)
        {
            depth += (target - depth) * step;
            samples[i] -= depth * left.Next(samples[i]);
            samples[i + 1] -= depth * right.Next(samples[i + 1]);
        }
    }

    /// <summary>A band-pass filter for one channel, with a gain of 1 at its centre.</summary>
    private struct Band
    {
        private float first, second;

        public float Next(float sample)
        {
            const float Damping = 1f / Q;
            var band = (first + Warped * (sample - second)) / (1f + Warped * (Warped + Damping));
            var low = second + Warped * band;
            (first, second) = (2f * band - first, 2f * low - second);
            return band * Damping;
        }
    }
}
