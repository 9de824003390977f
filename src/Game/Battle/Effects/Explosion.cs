namespace Vantoria.Battle;

/// <summary>An explosion with its light, noise and tremor, ready to be set off anywhere.</summary>
/// <param name="Seconds">Until the last of its smoke is gone.</param>
/// <param name="Shake">Units that the camera moves at most.</param>
public sealed record Explosion(Template<ParticleEmitter> Effect, SoundData Sound, float Seconds, float Shake, float ShakeSeconds)
{
    /// <summary>For the few that matter: how slow time becomes, for how many real seconds, and how long after the bang.</summary>
    public (float TimeScale, float Seconds, float After)? SlowMotion { get; init; }

    public void SetOff(Vector2 position)
    {
        Effect.PlayAt(position, seconds: Seconds);
        Sound.PlayIfNotInFrame(position);
        Camera.Main?.Shake(Shake, ShakeSeconds);
        if (SlowMotion is { } breath) TimeScaleController.Instance.Hold(breath.TimeScale, breath.Seconds, breath.After);
    }
}
