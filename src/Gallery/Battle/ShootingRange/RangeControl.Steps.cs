/*
 * Steps through the guns, the bullets and the crowd by the same methods and switches that the
 * panel uses, and checks that each has an effect. The routines share the hits counter, which
 * UntilHit clears after each new choice, so they must not run at the same time.
 */
using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Automatic checks of all guns and bullets, run as steps of the gallery page.</summary>
internal sealed partial class RangeControl
{
    private int hits;

    public IEnumerator TryGuns()
    {
        ChooseBullet(-1);
        for (var i = 0; i < Arsenal.Guns.Count; i++)
        {
            ChooseGun(i);
            // Matches only if the turret holds exactly one gun and it is of these types. Such a
            // gun needs to fire but not to hit.
            var protects = turret.Guns is [GunCallShield or GunShieldInvulnerable or GunBallShield];
            yield return UntilHit(() => turret.Fires > 0 && (protects || hits > 0));
            Expect.That(turret.Fires > 0, $"the gun \"{Arsenal.Guns[i].Name}\" to fire");
            Expect.That(protects || hits > 0, $"the gun \"{Arsenal.Guns[i].Name}\" to hit something");
        }
        ChooseGun(0);
    }

    public IEnumerator TryBullets()
    {
        ChooseGun(Arsenal.Guns.FindIndex(x => x.Name == "Burst"));
        for (var i = 0; i < Arsenal.Bullets.Count; i++)
        {
            ChooseBullet(i);
            yield return UntilHit(() => hits > 0);
            Expect.That(hits > 0, $"the bullet \"{Arsenal.Bullets[i].Name}\" to hit something");
        }
        ChooseBullet(-1);
        ChooseGun(0);
    }

    /// <summary>Removes all bullets, then waits up to 6 seconds for the condition.</summary>
    private IEnumerator UntilHit(Func<bool> done)
    {
        // Bullets still in flight from the previous choice would otherwise count as hits for this
        // one.
        Arsenal.ClearBullets();
        hits = 0;
        for (var end = Time.Now + 6f; Time.Now < end && !done();) yield return null;
        yield return new WaitSeconds(0.3f);
    }

    public IEnumerator TryBlizzard()
    {
        all.IsOn = true;
        // At up to 3600 new bullets a second, 5000 need about 1.4 seconds, which leaves some
        // margin.
        yield return new WaitSeconds(2f);
        Expect.That(blizzard!.Live >= Blizzard.Bullets, $"at least {Blizzard.Bullets} live bullets, not {blizzard.Live}");
        all.IsOn = false;
        yield return null;
    }
}
