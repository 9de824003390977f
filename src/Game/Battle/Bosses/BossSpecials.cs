using System.Collections;

namespace Boss;

/// <summary>Runs his attacks in a new order every time, all with the same rest.</summary>
public class Boss4_Combat : BossRotation
{
    public List<EnemyCombat> listAttack = [];
    public float restTime = 4f;

    protected override IEnumerator Rotate()
    {
        while (true)
        {
            if (listAttack.Count == 0) yield return null;
            var order = listAttack.ToArray();
            Rng.Source.Shuffle(order);
            foreach (var attack in order)
            {
                Begin(attack);
                yield return EndOf(attack);
                yield return new WaitSeconds(restTime);
            }
        }
    }
}

/// <summary>Beside the rotation, from its first attack on: it comes every so many seconds, whatever else happens.</summary>
public class Boss13_Attack6 : BossCombat_JustFire
{
    private bool repeaterStarted;

    public required EnemyCombatDispatcher combatDispatcher;
    public float restTime = 8f;

    protected override void OnStart()
    {
        base.OnStart();
        combatDispatcher.onStartCombat += OnDispatcherStartCombat;
    }

    protected override void OnEnabled() => repeaterStarted = false;

    private void OnDispatcherStartCombat(OnStartCombatData data)
    {
        if (repeaterStarted) return;
        repeaterStarted = true;
        StartRoutine(Repeater());
    }

    private IEnumerator Repeater()
    {
        yield return new WaitSeconds(restTime * 0.5f);
        while (true)
        {
            StartCombat(useDelayStart: false);
            yield return new WaitSeconds(restTime);
        }
    }
}

/// <summary>A shield that comes and goes, and takes a part of every hit. It never ends by itself: run it beside the rotation.</summary>
public class Boss29_Attack6 : EnemyCombat_UseOriginalData
{
    private const string Shield = "shield";
    private Routine? crLoopOnOffShield;

    public required ObjectAttribute objectAttribute;
    public required SceneObject shieldVisual;
    public int shieldDuration = 10;
    public int shieldRestTime = 10;

    /// <summary>The part that it takes.</summary>
    public float decreaseDamageRatio = 0.5f;

    private Attribute? DefenseRatio => objectAttribute.ListAttribute.GetAttribute(AttributeId.PhysicDefenseRatio);

    public void TurnOnShield()
    {
        shieldVisual.Active = true;
        DefenseRatio?.AddMod(Shield, ModType.BaseValue, decreaseDamageRatio);
    }

    public void TurnOffShield()
    {
        shieldVisual.Active = false;
        DefenseRatio?.RemoveMod(Shield);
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
