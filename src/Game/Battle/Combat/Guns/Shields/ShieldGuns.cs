using System.Collections;

namespace Vantoria.Battle;

/// <summary>Gun that activates a temporary shield around its owner.</summary>
public class GunCallShield : GunUseBulletData
{
    private Routine? timeline;

    /// <summary>The shield's scene object. While the shield is up, it is not a child of the gun.</summary>
    public required SceneObject shieldObject;

    public float shieldAppearDuration = 1f;

    protected override void ExecuteFire()
    {
        // If the shield is already up, restart it, so that it lasts for its full duration again.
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

/// <summary>Gun that makes its owner invulnerable for a few seconds at a time.</summary>
public class GunShieldInvulnerable : GunUseBulletData
{
    private bool isInvulnerabilityAdded;

    public required ObjectDamageable shipDamageable;

    /// <summary>Seconds until the first shield, regardless of the fire rate.</summary>
    public float firstShieldAfter = 5f;

    public Collider? shieldCollider;

    /// <summary>Effect of the shield. Needs its own object, which is deactivated while the shield is down.</summary>
    public ParticleEmitter? shieldVfx;

    protected override void OnGunAwake() => Show(false);

    protected override void OnGunStart() => StartRoutine(FirstShield());

    protected override void OnGunUpdate()
    {
        if (listBulletData.Count > 0) Fire();
        // The bullet data changes with the owner's bullet level. If there is no data for the new level, end the shield.
        if (IsRunning && (listBulletData.Count == 0 || HasPassed(lastTimeStartFire, listBulletData[0].fireDuration))) EndFire();
    }

    protected override void ExecuteFire()
    {
        if (listBulletData.Count == 0)
        {
            EndFire();
            return;
        }
        SetInvulnerable(true);
        Show(true);
        shieldVfx?.Play();
    }

    protected override void ExecuteEndFire()
    {
        SetInvulnerable(false);
        Show(false);
    }

    private IEnumerator FirstShield()
    {
        yield return new WaitSeconds(firstShieldAfter);
        FireForce();
    }

    /// <summary>Adds or removes the owner's invulnerability, but never adds it twice.</summary>
    private void SetInvulnerable(bool on)
    {
        if (isInvulnerabilityAdded == on) return;
        isInvulnerabilityAdded = on;
        shipDamageable.invulnerableCount += on ? 1 : -1;
    }

    private void Show(bool on)
    {
        if (shieldCollider is not null) shieldCollider.Enabled = on;
        if (shieldVfx is not null) shieldVfx.Object.Active = on;
    }
}
