/*
 * Defines the seven attacks of this boss, of which only the last has a timeline of its own. That
 * one warns with both muzzles, switches on both lasers, and lets a timer fire the guns while the
 * beams are on.
 */
using System.Collections;

namespace Boss;

public class Boss27_Attack1 : BossCombat_JustFire;
public class Boss27_Attack2 : BossCombat_JustFire;
public class Boss27_Attack3 : BossCombat_JustFire;
public class Boss27_Attack4 : BossCombat_JustFire;
public class Boss27_Attack5 : BossCombat_AimThenFire;
public class Boss27_Attack6 : BossCombat_JustFire;

/// <summary>Fires two laser beams and, a little later, a volley of bullets between them.</summary>
public class Boss27_Attack7 : BossLaserCombat
{
    /// <summary>Transform that shakes throughout the attack.</summary>
    public required Transform render;

    public required SceneObject muzzleLeft;
    public required SceneObject laserLeft;
    public required SceneObject muzzleRight;
    public required SceneObject laserRight;
    public float warningDuration = 1f;
    public float laserDuration = 5f;
    public float delayFireGunAfterLaser = 1f;
    public List<Gun> listGun = [];

    public override float SecondsBeforeFirstShot => warningDuration;

    protected override IEnumerable<SceneObject> BeamObjects => [muzzleLeft, laserLeft, muzzleRight, laserRight];

    protected override IEnumerator AttackTimeline()
    {
        SetActive(true, muzzleLeft, muzzleRight);
        DoShakeRender(render, warningDuration);
        yield return new WaitSeconds(warningDuration);
        SetActive(true, laserLeft, laserRight);
        // The timer runs beside the timeline, so the volley doesn't lengthen the attack. With the
        // defaults the beams start at 1 second, the guns fire at 2 and the timeline ends at 6.
        // Keep the delay below laserDuration if the volley is to start during the beams.
        this.StartTimer(delayFireGunAfterLaser, () => FireForce(listGun));
        DoShakeRender(render, laserDuration);
        PlayLoopSound();
        yield return new WaitSeconds(laserDuration);
    }
}
