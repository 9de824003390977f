using System.Collections;

namespace Vantoria.Battle;

/// <summary>Stops a dying boss and plays its explosions.</summary>
public class BossDead : EnemyDead
{
    private Pool<ParticleEmitter> deadVfxPool = null!;
    private ParticleEmitter? deadVfx;
    private int lastNumberParticles;

    public required ObjectDamageable damageable;

    /// <summary>Explosion for the fatal hit.</summary>
    public required Explosion lastHit;

    /// <summary>Effect with the chain of explosions, played over the dying boss.</summary>
    public required Template<ParticleEmitter> deadVfxTemplate;

    /// <summary>Final explosion, during which the boss disappears.</summary>
    public required Explosion death;

    public SoundData? smallExplosionSfx;
    public float deadVfxDuration = 1.8f;

    /// <summary>True from the fatal hit until the final explosion.</summary>
    public bool IsDying { get; private set; }

    protected override void OnWake()
    {
        deadVfxPool = PoolManager.Instance.GetOrCreatePool(deadVfxTemplate);
        deadVfxPool.Prewarm(1);
        damageable.Events.OnTakeDamage.Add(result =>
        {
            if (result.resultType == DamageResultType.Dead) Dead(result.damageMessage?.owner);
        });
    }

    protected override void OnUpdate()
    {
        if (deadVfx is null) return;
        // More live particles mean that the effect has emitted another burst, so play a sound for it.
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
        IsDying = true;
        lastHit.SetOff(Transform.Position);
        deadVfx = deadVfxPool.GetOut(Transform.Position);
        deadVfx.Play();
        Transform.DoShakePosition(deadVfxDuration, 0.3f, 20, fadeOut: false);
        yield return new WaitSeconds(deadVfxDuration);
        deadVfxPool.PutIn(deadVfx, 2f, timeScale: true);
        Explode(death);
    }

    protected void Explode(Explosion explosion)
    {
        explosion.SetOff(Transform.Position);
        Object.Destroy();
    }
}

/// <summary>Handles the death of one of two bosses that fight as a pair. Only the second plays the long death.</summary>
public sealed class BossCoupleDead : BossDead
{
    /// <summary>Explosion of the boss that dies while its partner is still alive.</summary>
    public required Explosion shortDeath;

    protected override void ExecuteDead()
    {
        ShutDown();
        if (HasPartner())
        {
            Explode(shortDeath);
            return;
        }
        if (Object.Parent is { } pair)
            foreach (var member in pair.Children) member.GetInParents<EnemyMovement>()?.EndMove(true);
        StartRoutine(FallApart());
    }

    /// <summary>Returns true if the other boss of the pair is still alive.</summary>
    private bool HasPartner() => Object.Parent?.Children.Any(x => x.Get<BossCoupleDead>() is { IsDead: false }) ?? false;
}
