namespace Vantoria.Battle;

/// <summary>Selects one of several attacks by the type of the combat data.</summary>
public sealed class EnemyCombatFactory : EnemyCombat
{
    public readonly record struct CombatInfo(EnemyCombatDataType combatDataType, EnemyCombat combat);

    private EnemyCombat? currentCombat;

    public List<CombatInfo> listCombat = [];

    public override EnemyCombatData? combatDataOriginal => currentCombat?.combatDataOriginal;

    public override EngineState EngineState => currentCombat?.EngineState ?? EngineState.Stopping;

    public override bool SetCombatData(EnemyCombatData? data)
    {
        if (data is null)
        {
            DisableCurrentCombat();
            return true;
        }
        if (currentCombat is not null)
        {
            if (currentCombat.SetCombatData(data)) return true;
            DisableCurrentCombat();
        }
        currentCombat = listCombat.Find(x => x.combatDataType == data.combatDataType).combat;
        if (currentCombat is null)
        {
            Log.Error("Không tìm thấy EnemyCombat thích hợp với combatDataType: " + data.combatDataType, this);
            return false;
        }
        currentCombat.SetCombatData(data);
        currentCombat.onCombatStart.AddListener(() => OnEngineStart(EngineParameters.None));
        currentCombat.onCombatEnd.AddListener(isComplete => OnEngineStop(new EngineParameters(isComplete)));
        return true;
    }

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        if (combatDataOriginal is null) Log.Error("Combat data null!", this);
        if (currentCombat is not null) currentCombat.StartCombat(useDelayStart);
        else Log.Error("Current Combat null -> SetCombatData First", this);
    }

    private void DisableCurrentCombat()
    {
        if (currentCombat is null) return;
        if (currentCombat.Object == Object) currentCombat.Enabled = false;
        else currentCombat.Object.Active = false;
    }
}
