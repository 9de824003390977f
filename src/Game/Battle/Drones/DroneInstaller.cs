using System.Collections;

namespace Vantoria.Battle;

/// <summary>Brings a drone to its place beside the ship, and away again.</summary>
public abstract class DroneInstaller : Component
{
    public required DroneCombat combat;
    public required DroneMovement movement;

    /// <summary>The ship that it flies with; none before the first install.</summary>
    public SceneObject? installTarget { get; private set; }

    public Transform? placeHolder { get; private set; }

    public void Install(SceneObject target, Transform place)
    {
        if (installTarget is not null) Uninstall();
        (installTarget, placeHolder) = (target, place);
        ExecuteInstall(target, place);
    }

    /// <summary>Nothing for a drone that was never installed.</summary>
    public void Uninstall()
    {
        if (installTarget is not null) ExecuteUninstall();
    }

    protected abstract void ExecuteInstall(SceneObject target, Transform place);

    protected abstract void ExecuteUninstall();

    /// <summary>The drone neither fights nor follows any more.</summary>
    protected void Dismiss()
    {
        combat.EndCombat(true);
        movement.targetToFollow = null;
        movement.Enabled = false;
    }
}

/// <summary>Flies straight to its place, and at the end jumps off the side of the screen.</summary>
public class DroneInstallerSimple : DroneInstaller
{
    private const float InstallSpeed = 15f, JumpHeight = 3f, JumpDuration = 0.75f, LandsLower = 4f, Outside = 1f;

    private Routine? installing;
    private Tween? leaving;

    public Ease uninstallJumpEase = Ease.InOutSine;

    protected override void ExecuteInstall(SceneObject target, Transform place)
    {
        leaving?.Kill();
        installing?.Stop();
        installing = StartRoutine(FlyTo(place));
    }

    protected override void ExecuteUninstall()
    {
        installing?.Stop();
        Dismiss();
        if (ScreenInWorld.Existing is not { } screen)
        {
            // The scene ends: there is no side to leave by.
            Object.Destroy();
            return;
        }
        leaving = Leave(screen).OnComplete(Object.Destroy);
    }

    /// <summary>The way out; the drone is gone at its end.</summary>
    protected virtual Tween Leave(ScreenInWorld screen)
    {
        var at = Transform.Position;
        var side = at.X < installTarget!.Transform.Position.X ? screen.minPosX - Outside : screen.maxPosX + Outside;
        return Transform.DoJump(new Vector2(side, at.Y - LandsLower), JumpHeight, 1, JumpDuration).SetEase(uninstallJumpEase);
    }

    private IEnumerator FlyTo(Transform place)
    {
        combat.EndCombat(true);
        movement.Enabled = false;
        movement.targetToFollow = place;
        var from = Transform.Position;
        var duration = Vector2.Distance(from, place.Position) / InstallSpeed;
        for (var elapsed = 0f; elapsed < duration; elapsed += Time.Delta)
        {
            Transform.Position = Vector2.Lerp(from, place.Position, elapsed / duration);
            yield return WaitEndOfFrame.Instance;
        }
        movement.Enabled = true;
        combat.StartCombat(true);
    }
}

/// <summary>Ends as a missile: it flies at one of the enemies and blows up among them.</summary>
public sealed class Drone8Installer : DroneInstallerSimple
{
    private const float Scatter = 2.5f, BonusPerBulletLevel = 0.1f;
    private const float DamageToMonster = 75f, DamageToRock = 50f, ShareOfBoss = 0.02f;

    public required ObjectAttribute objectAttribute;
    public required Explosion explosion;

    /// <summary>What it flies at and hurts.</summary>
    public required int targetLayer;

    /// <summary>Units a second.</summary>
    public float flyToTargetSpeed = 10f;

    public float explosionRadius = 3f;

    /// <summary>Chosen when it leaves; an enemy that moves on is not followed.</summary>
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
        var near = new List<Collider>();
        Contacts.FindInCircle(Transform.Position, explosionRadius, targetLayer, near);
        foreach (var collider in near) Hurt(collider);
    }

    private void Hurt(Collider collider)
    {
        if (collider.Object.GetInParents<ObjectAttribute>() is not { } stats) return;
        if (stats.Get<Damageable>() is not { } damageable)
        {
            Log.Error("Target có attribute mà không có damageable nhề!", stats);
            return;
        }
        // Some are made of several parts, each with hit points of its own.
        var whole = collider.Object.GetInParents<EnemyInfo>()?.enemyAttribute ?? stats;
        var damage = stats.Object.Tag switch
        {
            TagLibrary.Monster => DamageToMonster,
            TagLibrary.Rock => DamageToRock,
            TagLibrary.MiniBoss or TagLibrary.Boss => whole.ListAttribute.GetValue(AttributeId.Hp) * ShareOfBoss,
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
