namespace Vantoria.Battle;

/// <summary>Strength of a camera shake: its maximum offset in units.</summary>
public readonly record struct ShakeSetting(float strength);

/// <summary>Gives access to the battle's camera. Everything that shakes the camera uses this class.</summary>
public sealed class CameraController : Singleton<CameraController>
{
    public ShakeSetting defaultShakeSetting = new(0.2f);

    public static CameraController? Instance => InstanceOrNull;

    public required Camera Camera { get; init; }

    protected override bool IsPersistent => false;

    public void Shake(float duration) => Shake(defaultShakeSetting, duration);

    public void Shake(ShakeSetting shakeSetting, float duration) => Camera.Shake(shakeSetting.strength, duration);

    public void ShakeLight(float duration) => Shake(new ShakeSetting(defaultShakeSetting.strength / 2f), duration);
}
