using System.Collections;

namespace Vantoria.Battle;

/// <summary>Calls a shield up from below the screen that stands before its owner for a while.</summary>
public class GunCallShield : GunUseBulletData
{
    private Routine? timeline;

    /// <summary>A child of the gun while it is not called.</summary>
    public required SceneObject shieldObject;

    public float shieldAppearDuration = 1f;

    protected override void ExecuteFire()
    {
        // Forced anew, the shield starts over.
        timeline?.Stop();
        if (listBulletData.Count == 0) EndFire();
        else timeline = RunVolley(FireTimeline(listBulletData[0].fireDuration));
    }

    protected override void ExecuteEndFire()
    {
        timeline?.Stop();
        if (!shieldObject.IsAlive()) return;
        shieldObject.Transform.KillTweens();
        shieldObject.Active = false;
        shieldObject.SetParent(Object);
    }

    protected override void OnGunDestroy() => shieldObject.Destroy();

    private IEnumerator FireTimeline(float seconds)
    {
        var screen = ScreenInWorld.Instance;
        var shield = shieldObject.Transform;
        shield.KillTweens();
        shieldObject.SetParent(null);
        shieldObject.Active = true;
        shield.Position = screen.BottomMiddle - new Vector2(0f, 2f);
        shield.LocalScale = Vector2.Zero;
        shield.DoMove(screen.BottomMiddle + new Vector2(0f, screen.CameraSizeY / 2f), shieldAppearDuration);
        shield.DoScale(1f, shieldAppearDuration);
        yield return new WaitSeconds(seconds);
    }
}

/// <summary>Makes its owner invulnerable for a while, again and again.</summary>
public class GunShieldInvulnerable : GunUseBulletData
{
    private bool isProtecting;

    public required ObjectDamageable shipDamageable;

    /// <summary>Seconds until a first shield that waits for no rate.</summary>
    public float firstShieldAfter = 5f;

    public Collider? shieldCollider;

    /// <summary>On an object of its own, which is switched on and off.</summary>
    public ParticleEmitter? shieldVfx;

    protected override void OnGunAwake() => Show(false);

    protected override void OnGunStart() => StartRoutine(FirstShield());

    protected override void OnGunUpdate()
    {
        if (listBulletData.Count > 0) Fire();
        // Rows that went away with a new level must not leave the shield up.
        if (IsRunning && (listBulletData.Count == 0 || HasPassed(lastTimeStartFire, listBulletData[0].fireDuration))) EndFire();
    }

    protected override void ExecuteFire()
    {
        if (listBulletData.Count == 0)
        {
            EndFire();
            return;
        }
        Protect(true);
        Show(true);
        shieldVfx?.Play();
    }

    protected override void ExecuteEndFire()
    {
        Protect(false);
        Show(false);
    }

    private IEnumerator FirstShield()
    {
        yield return new WaitSeconds(firstShieldAfter);
        FireForce();
    }

    /// <summary>However often the shield is forced, it counts once.</summary>
    private void Protect(bool on)
    {
        if (isProtecting == on) return;
        isProtecting = on;
        shipDamageable.invulnerableCount += on ? 1 : -1;
    }

    private void Show(bool on)
    {
        if (shieldCollider is not null) shieldCollider.Enabled = on;
        if (shieldVfx is not null) shieldVfx.Object.Active = on;
    }
}
