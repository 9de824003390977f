using System.Collections;

namespace Boss;

public class Boss4_Attack1 : BossCombat_JustFireAdvanced;
public class Boss4_Attack2 : BossCombat_AimThenFire;
public class Boss4_Attack3 : BossCombat_AimWhileFire;

/// <summary>Fires two rings of bullets, then several shots from the centre gun at changing angles.</summary>
public class Boss4_Attack4 : BossCombat
{
    public required GunRadiateBullet gunRadiate1;
    public required GunRadiateBullet gunRadiate2;
    public required GunMultiBarrelBullet gunCenter;
    public int numberFire = 3;

    /// <summary>Shots per second of the centre gun.</summary>
    public float fireRate = 5f;

    public float gunCenterStepAngle = 15f;

    protected override IEnumerator AttackTimeline()
    {
        FireForce(gunRadiate1);
        FireForce(gunRadiate2);
        var startAngle = gunCenterStepAngle * (1 - numberFire) * 0.5f;
        for (var i = 0; i < numberFire; i++)
        {
            gunCenter.Transform.Up = (-Vector2.UnitY).Rotated(startAngle + gunCenterStepAngle * i);
            FireForce(gunCenter);
            yield return new WaitSeconds(1f / fireRate);
        }
    }
}

public class Boss4_Attack5 : BossCombat_JustFire;

/// <summary>Runs the boss's attacks in a new random order each cycle.</summary>
public class Boss4_Combat : BossRotation
{
    public List<EnemyCombat> listAttack = [];
    public float restTime = 4f;

    protected override IEnumerator Rotate()
    {
        while (true)
        {
            if (listAttack.Count == 0) yield return null;
            var order = listAttack.ToArray();
            Rng.Source.Shuffle(order);
            foreach (var attack in order)
            {
                Begin(attack);
                yield return EndOf(attack);
                yield return new WaitSeconds(restTime);
            }
        }
    }
}
