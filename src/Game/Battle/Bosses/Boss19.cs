/*
 * Defines the six attacks of this boss. The first five take their behaviour unchanged from their
 * base classes. The sixth aims and fires its guns in turn, waits for them to finish and turns them
 * back to face down, while a listener added in OnWake adjusts the delay of each boomerang as it is
 * created.
 */
using System.Collections;

namespace Boss;

public class Boss19_Attack1 : BossCombat_JustFire;
public class Boss19_Attack2 : BossCombat_JustFireAdvanced;
public class Boss19_Attack3 : BossCombat_AimWhileFire;
public class Boss19_Attack4 : BossCombat_JustFire;
public class Boss19_Attack5 : BossCombat_JustFire;

/// <summary>Throws boomerangs at the ship. Each boomerang turns back later than the previous one.</summary>
public class Boss19_Attack6 : BossCombat
{
    private const float LowHpFraction = 0.3f, SecondsBetweenGuns = 1.5f, TurnBackSeconds = 0.25f;

    public TargetSensor? sensor;
    public required ObjectAttribute objectAttribute;
    public List<GunOneForAllReverse> listGun = [];

    /// <summary>Extra seconds before the last bullet of a barrel turns back. Earlier bullets get proportionally shorter delays.</summary>
    public float increaseReverseDelay = 2f;

    protected override void OnWake()
    {
        base.OnWake();
        foreach (var gun in listGun) gun.Events.OnCreateOneBullet.AddListener(OnCreateOneBullet);
    }

    protected override IEnumerator AttackTimeline()
    {
        var target = sensor?.FindTarget();
        // At 30% health or less the guns start 1.5 seconds apart, so three guns start at 0, 1.5
        // and 3 seconds. Above that they all start together.
        var firesOneByOne = objectAttribute.ListAttribute.GetFillValueNormalized(AttributeId.Hp) <= LowHpFraction;
        foreach (var gun in listGun)
        {
            // The direction is computed per gun just before it fires, so the later guns of a
            // staggered volley aim afresh.
            gun.Transform.Up = BossAimTargetUtility.GetDirectionToTarget(gun.Transform.Position, target);
            FireForce(gun);
            if (firesOneByOne) yield return new WaitSeconds(SecondsBetweenGuns);
        }
        yield return EndOf(listGun);
        listGun.DoYRotate(-Vector2.UnitY, TurnBackSeconds);
        // Waits as long as the turn takes, so the attack doesn't end with the guns still rotating.
        yield return new WaitSeconds(TurnBackSeconds);
    }

    private void OnCreateOneBullet(CreateOneBulletEventData data)
    {
        // With the default of 2, a bullet at progress 0.5 turns back 1 second later than its own
        // delay, and one at progress 0 is unchanged.
        if (data.creationData.bullet is BulletReverse bullet) bullet.reverseDelay += increaseReverseDelay * data.creationData.bulletProgress;
    }
}
