using System.Collections;

namespace Vantoria.Battle;

/// <summary>A boss falls apart: he stops everything, trembles under a chain of explosions, and bursts.</summary>
public class BossDead : EnemyDead
{
    private ParticleEmitter? deadVfx;
    private int lastNumberParticles;

    public required ObjectDamageable damageable;

    /// <summary>The hit that ends him.</summary>
    public required Explosion lastHit;

    /// <summary>Plays over the dying boss.</summary>
    public required Template<ParticleEmitter> deadVfxTemplate;

    /// <summary>What he ends with.</summary>
    public required Explosion death;

    public SoundData? smallExplosionSfx;
    public float deadVfxDuration = 1.8f;

    /// <summary>From his last hit until he bursts.</summary>
    public bool IsFallingApart { get; private set; }

    protected override void OnWake() => damageable.Events.OnTakeDamage.Add(result =>
    {
        if (result.resultType == DamageResultType.Dead) Dead(result.damageMessage?.owner);
    });

    protected override void OnUpdate()
    {
        if (deadVfx is null) return;
        // Each burst of the effect is heard.
        var count = deadVfx.LiveCount;
        if (count > lastNumberParticles) smallExplosionSfx?.PlayIfNotInFrame();
        lastNumberParticles = count;
    }

    protected override void ExecuteDead()
    {
        ShutDown();
        StartRoutine(FallApart());
    }

    protected override void ExecuteResetDead() => damageable.ResetDamage();

    protected void ShutDown()
    {
        foreach (var combat in Object.GetAllInChildren<EnemyCombat>(includeInactive: true))
        {
            combat.EndCombat(true);
            combat.StopAllRoutines();
            foreach (var gun in combat.Object.GetAllInChildren<Gun>(includeInactive: true))
            {
                gun.autoFire = false;
                gun.StopAllRoutines();
            }
        }
        foreach (var movement in Object.GetAllInChildren<EnemyMovement>(includeInactive: true)) movement.EndMove(true);
        foreach (var collider in Object.GetAllInChildren<Collider>(includeInactive: true)) collider.Enabled = false;
    }

    protected IEnumerator FallApart()
    {
        IsFallingApart = true;
        lastHit.SetOff(Transform.Position);
        var pool = PoolManager.Instance.GetOrCreatePool(deadVfxTemplate);
        deadVfx = pool.GetOut(Transform.Position);
        deadVfx.Play();
        Transform.DoShakePosition(deadVfxDuration, 0.3f, 20, fadeOut: false);
        yield return new WaitSeconds(deadVfxDuration);
        pool.PutIn(deadVfx, 2f, timeScale: true);
        Burst(death);
    }

    protected void Burst(Explosion end)
    {
        end.SetOff(Transform.Position);
        Object.Destroy();
    }
}

/// <summary>
/// One of two bosses who fight together: the first to die bursts at once, the other takes the pair's whole end. Both have one name, one warning and
/// one bar, so they count as one boss, who is beaten with the second.
/// </summary>
public sealed class BossCoupleDead : BossDead
{
    private bool hasPartner;

    /// <summary>What the first one ends with.</summary>
    public required Explosion shortDeath;

    protected override bool IsToldToBattle => !hasPartner;

    protected override void ExecuteDead()
    {
        ShutDown();
        hasPartner = HasPartner();
        if (hasPartner)
        {
            Burst(shortDeath);
            return;
        }
        if (Object.Parent is { } pair)
            foreach (var one in pair.Children) one.GetInParents<EnemyMovement>()?.EndMove(true);
        StartRoutine(FallApart());
    }

    protected override void ExecuteDeadSilent()
    {
        hasPartner = HasPartner();
        base.ExecuteDeadSilent();
    }

    /// <summary>Also before they are in sight.</summary>
    private bool HasPartner() => Object.Parent?.Children.Any(x => x.Get<BossCoupleDead>() is { IsDead: false }) ?? false;
}
