namespace Vantoria.Battle;

/// <summary>Replaces the ship's gun when the ship loses a life.</summary>
public sealed class SwitchGunOnDead : Component
{
    public required ObjectDamageable shipDamageable;
    public required Gun gunOld;
    public required Gun gunNew;

    protected override void OnStart() => shipDamageable.Events.OnTakeDamage.Add(result =>
    {
        if (result.resultType != DamageResultType.Dead) return;
        gunOld.Object.Active = false;
        gunNew.Object.Active = true;
    });
}
