namespace Vantoria.Battle;

/// <summary>How hard the camera trembles: units that it moves at most.</summary>
public readonly record struct ShakeSetting(float strength);

/// <summary>The battle's camera, for whoever has to find or to shake it.</summary>
public sealed class CameraController : Singleton<CameraController>
{
    public ShakeSetting defaultShakeSetting = new(0.2f);

    public static CameraController? Instance => InstanceOrNull;

    public required Camera Camera { get; init; }

    protected override bool IsPersistent => false;

    public void Shake(float duration) => Shake(defaultShakeSetting, duration);

    public void Shake(ShakeSetting shakeSetting, float duration) => Camera.Shake(shakeSetting.strength, duration);

    public void ShakeLight(float duration) => Camera.Shake(defaultShakeSetting.strength / 2f, duration);
}
