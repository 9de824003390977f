namespace Boss;

/// <summary>Base class for attacks with laser beams. Turns the beams off when the attack ends.</summary>
public abstract class BossLaserCombat : BossCombat
{
    private const float ShakeStrength = 0.2f;
    private const int Shakes = 30;
    private SoundController? loopSound;

    /// <summary>Sound that loops while the beams are on.</summary>
    public SoundData? laserLoopSfx;

    /// <summary>All muzzles and beams of this attack. They are deactivated when the attack ends.</summary>
    protected abstract IEnumerable<SceneObject> BeamObjects { get; }

    protected static void SetActive(bool active, params ReadOnlySpan<SceneObject> objects)
    {
        foreach (var item in objects)
            if (item.IsAlive()) item.Active = active;
    }

    protected static void DoShakeRender(Transform render, float duration) =>
        render.DoShakePosition(duration, ShakeStrength, Shakes);

    protected void PlayLoopSound() => loopSound = laserLoopSfx?.PlayLoop();

    protected override void ExecuteEndCombat(bool isComplete)
    {
        base.ExecuteEndCombat(isComplete);
        TurnOffBeams();
    }

    protected override void OnDestroyed() => TurnOffBeams();

    protected void TurnOffBeams()
    {
        SetActive(false, [.. BeamObjects]);
        loopSound?.Stop();
        loopSound = null;
    }
}
