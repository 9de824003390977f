namespace Vantoria.Battle;

/// <summary>How hard the camera trembles: units that it moves at most.</summary>
public readonly record struct ShakeSetting(float strength);

/// <summary>The battle's camera, for whoever has to find or to shake it.</summary>
public sealed class CameraController : Component
{
    private static CameraController? instance;

    static CameraController() => Statics.OnReset(() => instance = null);

    public ShakeSetting defaultShakeSetting = new(0.2f);

    public static CameraController? Instance => instance.IsAlive() ? instance : null;

    public required Camera Camera { get; init; }

    public void Shake(float duration) => Shake(defaultShakeSetting, duration);

    public void Shake(ShakeSetting shakeSetting, float duration) => Camera.Shake(shakeSetting.strength, duration);

    public void ShakeLight(float duration) => Camera.Shake(defaultShakeSetting.strength / 2f, duration);

    protected override void OnWake()
    {
        if (instance.IsAlive()) Object.Destroy();
        else instance = this;
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }
}
