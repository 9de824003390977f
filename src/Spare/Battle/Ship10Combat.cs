namespace Vantoria.Battle;

/// <summary>Former attack of the tenth ship. Activates the attack object, which then fires by itself.</summary>
public sealed class Ship10Combat : ShipCombat
{
    public required SceneObject attack;
    public required ObjectDamageable shipDamageable;
    public required SceneObject ballShield1;
    public required SceneObject ballShield2;

    protected override void OnStart()
    {
        base.OnStart();
        shipDamageable.Events.OnTakeDamage.Add(result =>
        {
            if (result.resultType != DamageResultType.Dead) return;
            ballShield1.Active = false;
            ballShield2.Active = true;
        });
    }

    protected override void ExecuteStartCombat(bool useDelayStart) => attack.Active = true;

    protected override void ExecuteEndCombat(bool isComplete) => attack.Active = false;
}
