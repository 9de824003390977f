namespace Vantoria.Battle;

/// <summary>Explosion with sound and camera shake.</summary>
/// <param name="Seconds">Seconds until the last smoke has disappeared.</param>
/// <param name="Shake">Maximum camera offset in units.</param>
public sealed record Explosion(Template<ParticleEmitter> Effect, SoundData Sound, float Seconds, float Shake, float ShakeSeconds)
{
    /// <summary>Slow motion that the explosion triggers. <c>Seconds</c> is its duration in real time, <c>After</c> its delay in game time.</summary>
    public (float TimeScale, float Seconds, float After)? SlowMotion { get; init; }

    /// <summary>Multiplier for the size of the effect.</summary>
    public float Scale { get; init; } = 1f;

    /// <summary>Quiet sound of the debris. Null for none.</summary>
    public SoundData? DebrisSound { get; init; }

    public void SetOff(Vector2 position)
    {
        Effect.PlayAt(position, Scale, Seconds);
        Sound.PlayIfNotInFrame(position);
        DebrisSound?.PlayIfNotInFrame(position);
        CameraController.Instance?.Shake(new ShakeSetting(Shake), ShakeSeconds);
        if (SlowMotion is { } slowMotion) TimeScaleController.Instance.SlowDownBriefly(slowMotion.TimeScale, slowMotion.Seconds, slowMotion.After);
    }
}
