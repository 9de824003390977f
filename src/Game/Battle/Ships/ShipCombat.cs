using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for a ship's main attack.</summary>
public abstract class ShipCombat : ObjectCombat;

/// <summary>Main attack that activates all guns in a list.</summary>
public sealed class ShipCombat_UseListGun : ShipCombat
{
    public List<SceneObject> listGun = [];

    protected override void ExecuteStartCombat(bool useDelayStart) => Show(true);

    protected override void ExecuteEndCombat(bool isComplete) => Show(false);

    private void Show(bool active)
    {
        foreach (var gun in listGun) gun.Active = active;
    }
}

/// <summary>Main attack that lets all guns in a list fire automatically.</summary>
public sealed class ShipCombat_JustFire : ShipCombat
{
    public List<Gun> listGun = [];

    protected override void ExecuteStartCombat(bool useDelayStart) => SetAutoFire(true);

    protected override void ExecuteEndCombat(bool isComplete) => SetAutoFire(false);

    private void SetAutoFire(bool on)
    {
        foreach (var gun in listGun) gun.autoFire = on;
    }
}

/// <summary>Base class for an attack or bonus that a ship unlocks at a certain evolution level.</summary>
public abstract class ShipEvolutionCombat : ObjectCombat
{
    /// <summary>True during each attack. The ship glows while this is true.</summary>
    public bool NeedShowRunningEffect { get; protected set; }
}

/// <summary>Evolution bonus that increases the ship's physical damage.</summary>
public sealed class IncreasePhysicDamage : ShipEvolutionCombat
{
    public required ObjectAttribute objectAttribute;
    public required string modName;
    public required float modValue;

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        Object.Active = true;
        objectAttribute.ListAttribute.GetAttribute(AttributeId.PhysicDamageMultiplier)!.AddMod(new ModData(modName, ModType.BaseValue, modValue));
    }

    protected override void ExecuteEndCombat(bool isComplete)
    {
        Object.Active = false;
        objectAttribute.ListAttribute.GetAttribute(AttributeId.PhysicDamageMultiplier)!.RemoveMod(modName);
    }
}

/// <summary>Additional attack that repeatedly activates a list of objects, such as guns, for a limited time.</summary>
public sealed class ShipCombatActiveWithTime : ShipEvolutionCombat
{
    private Routine? crTimeline;

    public List<SceneObject> listObject = [];

    /// <summary>Seconds for which the objects are inactive before each activation.</summary>
    public float activePerSeconds = 5f;

    public float activeDuration = 2f;

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        Show(false);
        Object.Active = true;
        crTimeline?.Stop();
        crTimeline = StartRoutine(Timeline());
    }

    protected override void ExecuteEndCombat(bool isComplete)
    {
        crTimeline?.Stop();
        Show(false);
        Object.Active = false;
    }

    private IEnumerator Timeline()
    {
        while (true)
        {
            yield return new WaitSeconds(activePerSeconds);
            Show(true);
            yield return new WaitSeconds(activeDuration);
            Show(false);
        }
    }

    private void Show(bool active)
    {
        foreach (var target in listObject) target.Active = active;
        NeedShowRunningEffect = active;
    }
}

public readonly record struct EvolutionCombatInfo(int evolutionLevel, ShipEvolutionCombat combat);

/// <summary>Runs the additional attacks that the ship's evolution level has unlocked.</summary>
public sealed class EvolutionCombatManager : Component
{
    public required ObjectAttribute objectAttribute;
    public List<EvolutionCombatInfo> listCombat = [];

    public bool IsCombatRunning { get; private set; }

    public bool AnyNeedShowRunningEffect()
    {
        foreach (var info in listCombat)
            if (info.combat.NeedShowRunningEffect) return true;
        return false;
    }

    public void StartCombat()
    {
        if (IsCombatRunning) return;
        IsCombatRunning = true;
        ApplyIfShown();
    }

    public void StopCombat()
    {
        if (!IsCombatRunning) return;
        IsCombatRunning = false;
        foreach (var (_, combat) in listCombat)
            if (combat.IsRunning) combat.EndCombat(true);
    }

    protected override void OnWake() => objectAttribute.ListAttribute.BindValueForce(AttributeId.EvolutionLevel, _ => ApplyIfShown());

    // Deactivating the ship stopped the attacks' coroutines, so restart them.
    protected override void OnEnabled()
    {
        if (!IsCombatRunning) return;
        foreach (var (_, combat) in listCombat)
        {
            if (!combat.IsRunning) continue;
            combat.EndCombat(true);
            combat.StartCombat(useDelayStart: false);
        }
        Apply();
    }

    private void ApplyIfShown()
    {
        if (IsCombatRunning && IsActiveAndEnabled) Apply();
    }

    private void Apply()
    {
        var level = (int)objectAttribute.ListAttribute.GetValue(AttributeId.EvolutionLevel);
        foreach (var (from, combat) in listCombat)
        {
            if (level < from && combat.IsRunning) combat.EndCombat(true);
            else if (level >= from && !combat.IsRunning) combat.StartCombat(useDelayStart: false);
        }
    }
}
