using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for components that bring a drone to its slot and make it leave.</summary>
public abstract class DroneInstaller : Component
{
    public required DroneCombat combat;
    public required DroneMovement movement;

    /// <summary>Ship that the drone flies with. Null before the first install.</summary>
    public SceneObject? installTarget { get; private set; }

    public Transform? placeHolder { get; private set; }

    public void Install(SceneObject target, Transform slot)
    {
        if (installTarget is not null) Uninstall();
        (installTarget, placeHolder) = (target, slot);
        ExecuteInstall(target, slot);
    }

    /// <summary>Makes the drone leave the ship. Does nothing if it is not installed.</summary>
    public void Uninstall()
    {
        if (installTarget is not null) ExecuteUninstall();
    }

    protected abstract void ExecuteInstall(SceneObject target, Transform slot);

    protected abstract void ExecuteUninstall();

    /// <summary>Ends the drone's attack and stops the drone from following the ship.</summary>
    protected void Dismiss()
    {
        combat.EndCombat(true);
        movement.targetToFollow = null;
        movement.Enabled = false;
    }
}

/// <summary>Makes a drone fly straight to its slot, and leave by jumping off the screen.</summary>
public class DroneInstallerSimple : DroneInstaller
{
    private const float InstallSpeed = 15f, JumpHeight = 3f, JumpDuration = 0.75f, LandingDrop = 4f, OffScreenMargin = 1f;

    private Routine? installing;
    private Tween? leaving;

    public Ease uninstallJumpEase = Ease.InOutSine;

    protected override void ExecuteInstall(SceneObject target, Transform slot)
    {
        leaving?.Kill();
        installing?.Stop();
        installing = StartRoutine(FlyTo(slot));
    }

    protected override void ExecuteUninstall()
    {
        installing?.Stop();
        Dismiss();
        if (ScreenInWorld.Existing is not { } screen)
        {
            // The scene is being destroyed, so the drone is removed without flying off the screen first.
            Object.Destroy();
            return;
        }
        leaving = Leave(screen).OnComplete(Object.Destroy);
    }

    /// <summary>Starts the animation with which the drone leaves. The drone is destroyed when the returned tween completes.</summary>
    protected virtual Tween Leave(ScreenInWorld screen)
    {
        var position = Transform.Position;
        var side = position.X < installTarget!.Transform.Position.X ? screen.minPosX - OffScreenMargin : screen.maxPosX + OffScreenMargin;
        return Transform.DoJump(new Vector2(side, position.Y - LandingDrop), JumpHeight, 1, JumpDuration).SetEase(uninstallJumpEase);
    }

    private IEnumerator FlyTo(Transform slot)
    {
        combat.EndCombat(true);
        movement.Enabled = false;
        movement.targetToFollow = slot;
        var from = Transform.Position;
        var duration = Vector2.Distance(from, slot.Position) / InstallSpeed;
        for (var elapsed = 0f; elapsed < duration; elapsed += Time.Delta)
        {
            Transform.Position = Vector2.Lerp(from, slot.Position, elapsed / duration);
            yield return WaitEndOfFrame.Instance;
        }
        movement.Enabled = true;
        combat.StartCombat(true);
    }
}

/// <summary>Installer of the eighth drone. The drone leaves the ship as a missile and explodes.</summary>
public sealed class Drone8Installer : DroneInstallerSimple
{
    private const float Scatter = 2.5f, BonusPerBulletLevel = 0.1f;
    private const float DamageToMonster = 75f, DamageToRock = 50f, BossHpFraction = 0.02f;

    public required ObjectAttribute objectAttribute;
    public required Explosion explosion;

    /// <summary>Layer mask of the missile's targets.</summary>
    public required int targetLayer;

    /// <summary>Speed in units per second.</summary>
    public float flyToTargetSpeed = 10f;

    public float explosionRadius = 3f;

    /// <summary>Position where the missile explodes, even if the enemy has moved away.</summary>
    public Vector2 explosionPosition { get; private set; }

    protected override Tween Leave(ScreenInWorld screen)
    {
        explosionPosition = screen.FindOneInScreen(targetLayer) is { } target
            ? target.Transform.Position + Rng.InCircle(Scatter)
            : screen.Center + new Vector2(0f, screen.CameraSizeY * 0.5f);
        Transform.Up = explosionPosition - Transform.Position;
        return Transform.DoMove(explosionPosition, Vector2.Distance(Transform.Position, explosionPosition) / flyToTargetSpeed)
            .SetEase(Ease.Linear).OnComplete(Explode);
    }

    private void Explode()
    {
        explosion.SetOff(Transform.Position);
        var nearby = new List<Collider>();
        Contacts.FindInCircle(Transform.Position, explosionRadius, targetLayer, nearby);
        foreach (var collider in nearby) DealDamage(collider);
    }

    private void DealDamage(Collider collider)
    {
        if (collider.Object.GetInParents<ObjectAttribute>() is not { } stats) return;
        if (stats.Get<Damageable>() is not { } damageable)
        {
            Log.Error("Target có attribute mà không có damageable nhề!", stats);
            return;
        }
        // For a boss with several parts, the damage depends on the whole boss's hit points.
        var whole = collider.Object.GetInParents<EnemyInfo>()?.enemyAttribute ?? stats;
        var damage = stats.Object.Tag switch
        {
            TagLibrary.Monster => DamageToMonster,
            TagLibrary.Rock => DamageToRock,
            TagLibrary.MiniBoss or TagLibrary.Boss => whole.ListAttribute.GetValue(AttributeId.Hp) * BossHpFraction,
            _ => 0f,
        };
        var own = objectAttribute.ListAttribute;
        damageable.TakeDamage(new DamageMessage
        {
            owner = Object, sender = Object, ownerAttribute = own,
            physicDamage = damage * (1f + own.GetFillValue(AttributeId.BulletLevel) * BonusPerBulletLevel),
        });
    }
}
