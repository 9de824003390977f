namespace Boss;

/// <summary>Base class for attacks with laser beams. The beams and their sound are turned off however the attack ends.</summary>
public abstract class BossLaserCombat : BossCombat
{
    private const float ShakeStrength = 0.2f;
    private const int ShakesASecond = 30;
    private SoundController? humming;

    /// <summary>Loops while the beams are on.</summary>
    public SoundData? laserLoopSfx;

    /// <summary>All muzzles and beams of this attack. They are deactivated when the attack ends.</summary>
    protected abstract IEnumerable<SceneObject> Lights { get; }

    protected static void Switch(bool on, params ReadOnlySpan<SceneObject> lights)
    {
        foreach (var light in lights)
            if (light.IsAlive()) light.Active = on;
    }

    protected static void DoShakeRender(Transform render, float duration) =>
        render.DoShakePosition(duration, ShakeStrength, Math.Max(1, (int)(ShakesASecond * duration)));

    protected void Hum() => humming = laserLoopSfx?.PlayLoop();

    protected override void ExecuteEndCombat(bool isComplete)
    {
        base.ExecuteEndCombat(isComplete);
        GoOut();
    }

    protected override void OnDestroyed() => GoOut();

    protected void GoOut()
    {
        Switch(false, [.. Lights]);
        humming?.Stop();
        humming = null;
    }
}
