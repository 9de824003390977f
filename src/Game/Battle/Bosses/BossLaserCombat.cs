namespace Boss;

/// <summary>A show of beams. However it ends, its beams go out and their sound stops.</summary>
public abstract class BossLaserCombat : BossCombat
{
    private const float ShakeStrength = 0.2f;
    private const int ShakesASecond = 30;
    private SoundController? humming;

    /// <summary>Sounds for as long as the beams burn.</summary>
    public SoundData? laserLoopSfx;

    /// <summary>All that this attack lights up.</summary>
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
