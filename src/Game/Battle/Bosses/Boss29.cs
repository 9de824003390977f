using System.Collections;

namespace Boss;

public class Boss29_Attack1 : BossCombat_JustFire;
public class Boss29_Attack2 : BossCombat_JustFire;
public class Boss29_Attack3 : Boss21_Attack1;
public class Boss29_Attack4 : BossCombat_JustFireAdvanced;
public class Boss29_Attack5 : BossCombat_JustFire;

/// <summary>Repeatedly activates a shield. This attack never ends, so run it in parallel with others.</summary>
public class Boss29_Attack6 : EnemyCombat_UseOriginalData
{
    private const string ShieldModKey = "shield";
    private Routine? crLoopOnOffShield;

    public required ObjectAttribute objectAttribute;
    public required SceneObject shieldVisual;
    public int shieldDuration = 10;
    public int shieldRestTime = 10;

    /// <summary>Fraction of the damage that the shield absorbs.</summary>
    public float decreaseDamageRatio = 0.5f;

    private Attribute? DefenseRatio => objectAttribute.ListAttribute.GetAttribute(AttributeId.PhysicDefenseRatio);

    public void TurnOnShield()
    {
        shieldVisual.Active = true;
        DefenseRatio?.AddMod(ShieldModKey, ModType.BaseValue, decreaseDamageRatio);
    }

    public void TurnOffShield()
    {
        shieldVisual.Active = false;
        DefenseRatio?.RemoveMod(ShieldModKey);
    }

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        crLoopOnOffShield?.Stop();
        crLoopOnOffShield = StartRoutine(LoopOnOffShield());
    }

    protected override void ExecuteEndCombat(bool isComplete)
    {
        crLoopOnOffShield?.Stop();
        crLoopOnOffShield = null;
        TurnOffShield();
    }

    private IEnumerator LoopOnOffShield()
    {
        yield return new WaitSeconds(shieldRestTime);
        while (true)
        {
            TurnOnShield();
            yield return new WaitSeconds(shieldDuration);
            TurnOffShield();
            yield return new WaitSeconds(shieldRestTime);
        }
    }
}

public class Boss29_Attack7 : Boss13_Attack1;
public class Boss29_Attack8 : BossCombat_JustFire;
