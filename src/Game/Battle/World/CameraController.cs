namespace Vantoria.Battle;

/// <param name="strength">Maximum offset in units.</param>
/// <param name="vibrato">Number of swings during the whole shake.</param>
/// <param name="randomness">Maximum angle between a swing and the axis of the shake, in degrees.</param>
/// <param name="fadeOut">True if the shake becomes weaker towards its end.</param>
public sealed record ShakeSetting(float strength = 3f, int vibrato = 10, float randomness = 90f, bool fadeOut = true);

/// <summary>Gives access to the battle's camera. Everything that shakes the camera uses this class.</summary>
public sealed class CameraController : Singleton<CameraController>
{
    public ShakeSetting defaultShakeSetting = new();

    public static CameraController? Instance => InstanceOrNull;

    public required Camera Camera { get; init; }

    protected override bool IsPersistent => false;

    public void Shake(float duration) => Shake(defaultShakeSetting, duration);

    public void Shake(ShakeSetting shakeSetting, float duration) =>
        Camera.Shake(shakeSetting.strength, duration, shakeSetting.vibrato, shakeSetting.randomness, shakeSetting.fadeOut);

    public void ShakeLight(float duration) => Shake(defaultShakeSetting with { strength = defaultShakeSetting.strength / 2f }, duration);
}
