using System.Collections;

namespace Vantoria.Battle;

/// <summary>Special attack of the seventh ship: the ship leaves rotating shields behind at regular intervals.</summary>
public sealed class Ship7_EvolutionCombat_RotationShield : ShipSpecialWithDamage
{
    private Pool<Ship7_RotationShield> rotationShieldPool = null!;

    public required Template<Ship7_RotationShield> rotationShieldTemplate;
    public required GunUseBulletData gunToUseBulletData;

    /// <summary>Seconds between two shields.</summary>
    public float firePerSeconds = 1f;

    public float explosionPhysicDamageMultiplier = 2f;
    public float causeDamageAreaPhysicDamageMultiplier = 4f;

    protected override void OnWake() => rotationShieldPool = PoolManager.Instance.GetOrCreatePool(rotationShieldTemplate);

    protected override IEnumerator MainCombatTimeline()
    {
        for (var elapsed = 0f; elapsed < activeDuration; elapsed += firePerSeconds)
        {
            FireRotationShield();
            yield return new WaitSeconds(firePerSeconds);
        }
    }

    private void FireRotationShield()
    {
        var shield = rotationShieldPool.GetOut(Transform.Position);
        shield.selfPool = rotationShieldPool;
        shield.explosionDamageMessage = CreateHit(gunToUseBulletData, explosionPhysicDamageMultiplier);
        shield.causeDamageAreaDamageMessage = CreateHit(gunToUseBulletData, causeDamageAreaPhysicDamageMultiplier);
        shield.Appear();
    }
}

/// <summary>Rotating shield that stays in place, damages enemies that enter it, and finally explodes.</summary>
public sealed class Ship7_RotationShield : Component
{
    private readonly List<Collider> nearby = [];
    private float appearTime;

    public List<SpriteRenderer> listSpriteRenderer = [];
    public required TriggerEnterAdapter causeDamageAreaAdapter;
    public required Template<ParticleEmitter> impactVfxTemplate;
    public required Template<ParticleEmitter> explosionVfxTemplate;
    public required int targetLayer;
    public SoundData? explosionSfx;

    /// <summary>Rotation speed in degrees per second.</summary>
    public float rotationSpeed = 100f;

    /// <summary>Seconds until the shield explodes.</summary>
    public float duration = 3f;

    /// <summary>Scale to which the shield shrinks before it explodes.</summary>
    public float minScale = 0.3f;

    public float explosionRadius = 3f;
    public Pool<Ship7_RotationShield>? selfPool;
    public DamageMessage? explosionDamageMessage;
    public DamageMessage? causeDamageAreaDamageMessage;

    public void Appear()
    {
        appearTime = 0f;
        UpdateLook();
    }

    protected override void OnWake() => causeDamageAreaAdapter.onEnterTrigger += OnDamageAreaContact;

    protected override void OnUpdate()
    {
        Transform.LocalRotation += rotationSpeed * Time.Delta;
        appearTime += Time.Delta;
        UpdateLook();
        if (appearTime > duration) Explode();
    }

    private void UpdateLook()
    {
        foreach (var spriteRenderer in listSpriteRenderer) spriteRenderer.Alpha = MathF.Min(2f * appearTime, 1f);
        Transform.LocalScale = new Vector2(1f + (minScale - 1f) * Math.Clamp(appearTime / duration, 0f, 1f));
    }

    private void OnDamageAreaContact(Collider other)
    {
        if (causeDamageAreaDamageMessage is null || other.Object.GetInParents<Damageable>() is not { } damageable) return;
        damageable.TakeDamage(causeDamageAreaDamageMessage);
        impactVfxTemplate.PlayAt(causeDamageAreaAdapter.Transform.Position, seconds: 3f);
    }

    private void Explode()
    {
        Contacts.FindInCircle(Transform.Position, explosionRadius, targetLayer, nearby);
        foreach (var collider in nearby)
            if (explosionDamageMessage is not null) collider.Object.GetInParents<Damageable>()?.TakeDamage(explosionDamageMessage);
        explosionVfxTemplate.PlayAt(Transform.Position, seconds: 3f);
        explosionSfx?.PlayIfNotInFrame(Transform.Position);
        if (selfPool is null) Object.Destroy();
        else selfPool.PutIn(this);
    }
}
