namespace Vantoria.Battle;

/// <summary>Explosion with sound and camera shake.</summary>
/// <param name="Seconds">Seconds until the effect returns to its pool. By then, the last smoke must have disappeared.</param>
/// <param name="Shake">Maximum camera offset in units. Null for the camera's default.</param>
public sealed record Explosion(Template<ParticleEmitter> Effect, SoundData Sound, float Seconds, float? Shake = null)
{
    private const float ShakeSeconds = 0.5f;

    /// <summary>Arguments of <see cref="Time.HitStop"/>. Null for no hit stop.</summary>
    public (float Speed, float Seconds, float Delay)? HitStop { get; init; }

    /// <summary>Multiplier for the size of the effect.</summary>
    public float Scale { get; init; } = 1f;

    /// <summary>Quiet sound of the debris. Null for none.</summary>
    public SoundData? DebrisSound { get; init; }

    public void SetOff(Vector2 position)
    {
        Effect.PlayAt(position, Scale, Seconds);
        Sound.PlayIfNotInFrame(position);
        DebrisSound?.PlayIfNotInFrame(position);
        if (Shake is { } strength) CameraController.Instance?.Shake(new ShakeSetting(strength), ShakeSeconds);
        else CameraController.Instance?.Shake(ShakeSeconds);
        if (HitStop is { } hitStop) Time.HitStop(hitStop.Speed, hitStop.Seconds, hitStop.Delay);
    }
}
