using System.Collections;

namespace Boss;

public class Boss30_Attack1 : BossCombat_JustFire;

/// <summary>Rotates a laser beam around the boss while the guns fire.</summary>
public class Boss30_Attack2 : BossLaserCombat
{
    /// <summary>The boss's sprites, which shake throughout the attack.</summary>
    public required Transform ownerRenderer;

    /// <summary>Parent of the beam. Rotating this object rotates the beam around the boss.</summary>
    public required SceneObject rotationPivot;

    public required SceneObject laserMuzzle;
    public required SceneObject laserLine;
    public List<Gun> listGun = [];
    public float warningDuration = 1f;
    public float laserDuration = 5f;
    public int numberRotation = 3;

    protected override IEnumerable<SceneObject> BeamObjects => [laserMuzzle, laserLine];

    protected override IEnumerator AttackTimeline()
    {
        SetActive(true, laserMuzzle);
        DoShakeRender(ownerRenderer, warningDuration);
        yield return new WaitSeconds(warningDuration);
        var pivot = rotationPivot.Transform;
        pivot.Up = Vector2.UnitY;
        SetActive(true, laserLine);
        pivot.DoRotate(pivot.Rotation + numberRotation * 360f, laserDuration).SetEase(Ease.Linear);
        FireForce(listGun);
        DoShakeRender(ownerRenderer, laserDuration);
        PlayLoopSound();
        yield return new WaitSeconds(laserDuration);
        TurnOffBeams();
        yield return EndOf(listGun);
    }
}

public class Boss30_Attack3 : BossCombat_JustFireAdvanced;
public class Boss30_Attack4 : BossCombat_JustFire;
public class Boss30_Attack5 : BossCombat_JustFire;
public class Boss30_Attack6 : BossCombat_JustFire;
public class Boss30_Attack7 : BossCombat_JustFire;
public class Boss30_Attack8 : BossCombat_JustFire;
