using System.Collections;

namespace Boss;

public class Boss20_Attack1 : BossCombat_JustFireAdvanced;

/// <summary>Fires two laser beams in fixed directions.</summary>
public class Boss20_Attack2 : BossLaserCombat
{
    public required SceneObject muzzleLeft;
    public required SceneObject laserLeft;
    public required SceneObject muzzleRight;
    public required SceneObject laserRight;
    public float warningDuration = 1f;
    public float laserDuration = 5f;

    public override float SecondsBeforeFirstShot => warningDuration;

    protected override IEnumerable<SceneObject> BeamObjects => [muzzleLeft, muzzleRight, laserLeft, laserRight];

    protected override IEnumerator AttackTimeline()
    {
        SetActive(true, muzzleLeft, muzzleRight);
        yield return new WaitSeconds(warningDuration);
        SetActive(true, laserLeft, laserRight);
        PlayLoopSound();
        yield return new WaitSeconds(laserDuration);
    }
}

/// <summary>Fires saw blades that first fly backwards. Their template must set <see cref="Bullet.ignoreScreenBorder"/>.</summary>
public class Boss20_Attack3 : BossCombat_JustFire
{
    /// <summary>Extra distance that the last blade flies backwards. Earlier blades get proportionally less.</summary>
    public float increaseBackDistance = 5f;

    protected override void OnWake()
    {
        base.OnWake();
        foreach (var gun in listGun.OfType<GunOneForAllBackThenForward>()) gun.Events.OnCreateOneBullet.AddListener(OneCreateOneBullet);
    }

    private void OneCreateOneBullet(CreateOneBulletEventData data)
    {
        if (data.creationData.bullet is BulletBackThenForward bullet) bullet.backDistance += increaseBackDistance * data.creationData.bulletProgress;
    }
}

public class Boss20_Attack4 : BossCombat_JustFireAdvanced;

/// <summary>Same as <see cref="Boss20_Attack3"/>, but with guns tilted by the boss's template, so that the paths of the saw blades cross.</summary>
public class Boss20_Attack5 : Boss20_Attack3;
public class Boss20_Attack6 : BossCombat_JustFire;
