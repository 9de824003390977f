namespace Vantoria.Battle;

/// <summary>Selects and runs the movement that matches the type of the move data. For a list, runs the movements one after another.</summary>
public class EnemyMovementFactory : EnemyMovement
{
    public readonly record struct MovementInfo(EnemyMoveDataType moveDataType, EnemyMovement movement);

    private readonly List<EnemyMoveDataType> listMoveToExecute = [];
    private EnemyMovement? currentMovementExecuting;
    private int currentExecutingIndex;

    public List<MovementInfo> listMovement = [];

    /// <summary>Movement data from the enemy's template. Null to use the data of the current movement.</summary>
    public EnemyMoveData? moveData;

    public override EnemyMoveData? moveDataOriginal =>
        moveData ?? (currentMovementExecuting ?? (listMoveToExecute.Count > 0 ? FindMovement(listMoveToExecute[0], 0) : null))?.moveDataOriginal;

    public override bool SetMoveData(EnemyMoveData? data)
    {
        if (EngineState != EngineState.Stopping) EndMove(true);
        listMoveToExecute.Clear();
        if (data is null) return true;
        if (data.moveDataType != EnemyMoveDataType.List) return AssignData(data, 0);
        if (data is not EnemyMoveDataList list)
        {
            Log.Error("EnemyMoveDataType là list nhưng data lại không phải -> check lại!", this);
            return false;
        }
        if (list.listMoveData is not { Count: > 0 } entries) return true;
        for (var i = 0; i < entries.Count; i++) AssignData(entries[i], i);
        return listMoveToExecute.Count > 0;
    }

    protected override void OnWake()
    {
        foreach (var (_, movement) in listMovement)
        {
            movement.ownerTransform = Owner;
            movement.onMoveStart.AddListener(() =>
            {
                if (movement == currentMovementExecuting) OnEngineStart(EngineParameters.None);
            });
            movement.onMoveEnd.AddListener(isComplete => OnMovementEnd(movement, isComplete));
        }
    }

    protected override bool ExecuteStartMove(bool useDelayStart)
    {
        if (listMoveToExecute.Count == 0)
        {
            LogMissingData("Has no movement in list execute -> SetMoveData first or add to list");
            return false;
        }
        currentExecutingIndex = 0;
        return StartNext(useDelayStart);
    }

    protected override bool ExecuteEndMove(bool isComplete)
    {
        var runningMovement = currentMovementExecuting;
        // Clear the current movement before ending it. Otherwise, its end would start the next movement.
        currentMovementExecuting = null;
        if (runningMovement is null || runningMovement.EngineState == EngineState.Stopping || runningMovement.EndMove(true)) return true;
        currentMovementExecuting = runningMovement;
        return false;
    }

    protected override bool ExecutePauseMove() => currentMovementExecuting?.PauseMove() ?? false;

    protected override bool ExecuteResumeMove() => currentMovementExecuting?.ResumeMove() ?? false;

    protected virtual void LogMissingData(string message) => Log.Warning(message, this);

    private bool AssignData(EnemyMoveData data, int position)
    {
        if (FindMovement(data.moveDataType, position) is not { } movement)
        {
            Log.Error("Không tìm thấy movement thích hợp để set data với dataType: " + data.moveDataType, this);
            return false;
        }
        if (!movement.SetMoveData(data)) return false;
        listMoveToExecute.Add(data.moveDataType);
        return true;
    }

    /// <summary>Returns the movement for the entry at the given position in the list of move data.</summary>
    private EnemyMovement? FindMovement(EnemyMoveDataType type, int position)
    {
        // Search listMovement from the entry's own position, so that two entries of the same type do not share a movement if possible.
        var index = listMovement.FindIndex(Math.Min(position, listMovement.Count), x => x.moveDataType == type);
        if (index < 0) index = listMovement.FindLastIndex(x => x.moveDataType == type);
        return index < 0 ? null : listMovement[index].movement;
    }

    /// <summary>Starts the next movement in the list. Returns false if there is none or it refuses to start.</summary>
    private bool StartNext(bool useDelayStart)
    {
        currentMovementExecuting = null;
        for (; currentExecutingIndex < listMoveToExecute.Count; currentExecutingIndex++)
        {
            currentMovementExecuting = FindMovement(listMoveToExecute[currentExecutingIndex], currentExecutingIndex);
            if (currentMovementExecuting is not null) break;
        }
        if (currentMovementExecuting?.StartMove(useDelayStart) ?? false) return true;
        currentMovementExecuting = null;
        return false;
    }

    private void OnMovementEnd(EnemyMovement movement, bool isComplete)
    {
        if (movement != currentMovementExecuting) return;
        currentExecutingIndex++;
        if (!StartNext(useDelayStart: true)) OnEngineStop(new EngineParameters(isComplete));
    }
}

/// <summary>Like <see cref="EnemyMovementFactory"/>, but <see cref="moveDataOriginal"/> is always the template's data, or null.</summary>
public sealed class EnemyMovementFactoryV2 : EnemyMovementFactory
{
    public override EnemyMoveData? moveDataOriginal => moveData;

    protected override void LogMissingData(string message) => Log.Error(message, this);
}
