/*
 * Defines the six attacks of this boss, of which only the last has a timeline of its own. That one
 * shows the muzzle as a warning, then switches on the laser and fires the gun together, with the
 * render shaking in both phases.
 */
using System.Collections;

namespace Boss;

public class Boss26_Attack1 : BossCombat_JustFire;
public class Boss26_Attack2 : BossCombat_AimWhileFire;
public class Boss26_Attack3 : BossCombat_JustFire;
public class Boss26_Attack4 : BossCombat_AimThenFire;
public class Boss26_Attack5 : BossCombat_AimThenFireAdvanced;

/// <summary>Fires a laser beam and a volley of bullets at the same time.</summary>
public class Boss26_Attack6 : BossLaserCombat
{
    /// <summary>Transform that shakes throughout the attack.</summary>
    public required Transform render;

    public required SceneObject muzzle;
    public required SceneObject laser;
    public required Gun gun;
    public float warningDuration = 1f;
    public float laserDuration = 5f;

    public override float SecondsBeforeFirstShot => warningDuration;

    protected override IEnumerable<SceneObject> BeamObjects => [muzzle, laser];

    protected override IEnumerator AttackTimeline()
    {
        SetActive(true, muzzle);
        DoShakeRender(render, warningDuration);
        yield return new WaitSeconds(warningDuration);
        SetActive(true, laser);
        FireForce(gun);
        DoShakeRender(render, laserDuration);
        PlayLoopSound();
        // The attack's length depends on the laser alone, since the gun is not waited for. With
        // the defaults the beam starts at 1 second and the timeline ends at 6.
        yield return new WaitSeconds(laserDuration);
    }
}
