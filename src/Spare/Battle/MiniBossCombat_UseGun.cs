namespace Vantoria.Battle;

/// <summary>Fires one gun at its own fire rate until this attack ends.</summary>
public class MiniBossCombat_UseGun : EnemyCombat_UseOriginalData
{
    public required Gun gun;

    protected override void ExecuteStartCombat(bool useDelayStart) => gun.autoFire = true;

    protected override void ExecuteEndCombat(bool isComplete) => gun.autoFire = false;
}
