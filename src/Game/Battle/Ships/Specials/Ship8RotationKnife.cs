using System.Collections;

namespace Vantoria.Battle;

/// <summary>Special attack of the eighth ship: a ring of knives rotates around the ship.</summary>
public sealed class Ship8_EvolutionCombat_RotationKnife : ShipSpecialWithDamage
{
    private const float Radius = 1.5f;

    /// <summary>Rotating parent of the knives.</summary>
    public required SceneObject rotationPivot;

    public List<TriggerEnterAdapter> listKnife = [];
    public required GunUseBulletData gunToUseBulletData;
    public required Template<ParticleEmitter> impactVfxTemplate;

    /// <summary>Rotation speed in degrees per second. Negative values rotate clockwise.</summary>
    public float rotationSpeed = -360f;

    public float physicDamageMultiplier = 1.5f;

    protected override void OnWake()
    {
        foreach (var knife in listKnife) knife.onEnterTrigger += OnKnifeContact;
    }

    protected override void OnUpdate()
    {
        if (IsAttacking) rotationPivot.Transform.LocalRotation += rotationSpeed * Time.Delta;
    }

    protected override IEnumerator MainCombatTimeline()
    {
        rotationPivot.Active = true;
        for (var i = 0; i < listKnife.Count; i++)
        {
            var angle = 360f * i / listKnife.Count;
            listKnife[i].Transform.LocalPosition = (Vector2.UnitY * Radius).Rotated(angle);
            listKnife[i].Transform.LocalRotation = angle;
        }
        yield return new WaitSeconds(activeDuration);
        rotationPivot.Active = false;
    }

    protected override void CleanUp() => rotationPivot.Active = false;

    private void OnKnifeContact(Collider other)
    {
        if (other.Object.GetInParents<Damageable>() is not { } damageable) return;
        damageable.TakeDamage(CreateHit(gunToUseBulletData, physicDamageMultiplier));
        impactVfxTemplate.PlayAt(other.Transform.Position, seconds: 3f);
    }
}
