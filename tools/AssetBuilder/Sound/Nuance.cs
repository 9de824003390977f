namespace Vantoria.AssetBuilder.Sound;

/// <summary>The small differences between a musician's notes, such as in pitch, volume and vibrato.</summary>
/// <param name="amount">From 0 (exact, for sound effects) to 1 (as varied as a singer's notes).</param>
internal sealed class Nuance(float amount, Random random)
{
    private const float Cent = 1f / 1731f;

    private readonly float intonation = 1f + amount * 3f * Cent * Spread(random);
    private readonly float vibratoFactor = 1f + amount * 0.3f * Spread(random);
    private readonly float delay = 0.1f + amount * (0.1f + 0.1f * random.NextSingle());
    private readonly float driftPhase = MathF.Tau * random.NextSingle();
    private readonly float driftRate = 0.7f + 0.9f * random.NextSingle();

    /// <summary>Semitones by which the pitch of each oscillator slowly drifts up and down.</summary>
    public float Wander { get; } = amount * 0.05f;

    /// <summary>Multiplier for the frequency of the vibrato.</summary>
    public float VibratoRate { get; } = 1f + amount * 0.09f * Spread(random);

    /// <summary>Phase difference in radians between the vibratos of neighbouring oscillators.</summary>
    public float Ensemble { get; } = 4f * MathF.Max(0f, amount - 0.5f);

    /// <summary>Semitones by which the pitch of each oscillator trembles at random, since no bow, lip or throat is steady.</summary>
    public float Flutter { get; } = 0.3f * MathF.Max(0f, amount - 0.5f);

    /// <summary>Multiplier for <see cref="Layer.Slide"/>.</summary>
    public float Slide { get; } = 1f + amount * 0.6f * Spread(random);

    /// <summary>Returns the pitch multiplier, not including vibrato.</summary>
    public float Pitch(float time) => intonation * (1f + amount * 2.5f * Cent * Drift(time));

    /// <summary>Returns the multiplier for the filters' cutoff frequencies. A note is brightest at its start.</summary>
    public float Brightness(float time) => 1f + amount * (0.1f * Drift(time * 1.7f) + 0.18f * MathF.Exp(-time * 7f));

    /// <summary>Returns the volume multiplier. Long notes swell and fade a little.</summary>
    public float Volume(float time, float held) =>
        held < 0.5f ? 1f : 1f + amount * (0.05f * Drift(time * 1.3f) + 0.14f * MathF.Sin(MathF.PI * Math.Min(1f, time / held)));

    /// <summary>Returns the multiplier for the vibrato's depth. The vibrato fades in after a delay, and keeps growing on long notes.</summary>
    /// <param name="since">Seconds since the start of the note.</param>
    public float VibratoFactor(float since) =>
        vibratoFactor * (Math.Clamp((since - delay) * 3.5f, 0f, 1f) + amount * 0.45f * Math.Clamp(since - 0.6f, 0f, 1f));

    private float Drift(float time) => MathF.Sin(driftPhase + MathF.Tau * driftRate * time);

    private static float Spread(Random random) => random.NextSingle() * 2f - 1f;
}
