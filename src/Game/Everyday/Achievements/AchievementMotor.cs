namespace Vantoria.Missions;

/// <summary>Tracks the progress of one achievement.</summary>
public abstract class AchievementMotor : MissionMotor
{
    protected sealed override float StoredProgress => AchievementDI.GetProgressPure(missionId);

    public sealed override void PlusProgress(float amount) => AchievementDI.PlusProgressPure(missionId, amount);
}

/// <summary>Counts battles started in the given modes.</summary>
public sealed class AchieMotor_EnterGameMode : AchievementMotor
{
    public required HashSet<GameModeType> listGameMode { get; init; }

    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onEnterGameMode, listGameMode.Contains);
}

/// <summary>Counts kills of the given enemy types.</summary>
public sealed class AchieMotor_KillEnemy : AchievementMotor
{
    public required HashSet<EnemyType> listEnemyType { get; init; }

    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onEnemyDead, dead => IsKill(dead, listEnemyType));
}

/// <summary>Counts waves survived in any battle mode, not only in the campaign.</summary>
public sealed class AchieMotor_PassXWaveInCampaignMode : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onWaveEnd);
}

public sealed class AchieMotor_WinCampaignLevel : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onWinCampaignLevel);
}

/// <summary>Counts boosters selected before a battle.</summary>
public sealed class AchieMotor_UseBooster : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onUseBooster);
}

public sealed class AchieMotor_UpgradeShip : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(ShipDI.onUpgradeShip);
}

public sealed class AchieMotor_SpinLuckyWheel : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(LuckyWheelDI.onSpin);
}

/// <summary>Counts the special mission items collected, including any beyond the number that the current mission level requires.</summary>
public sealed class AchieMotor_CollectSpecialMissionItem : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(SpecialMissionDI.onMissionProgressChanged, change =>
    {
        Log.Info("Plus amount: " + change.amountPlus);
        return change.amountPlus;
    });
}

/// <summary>Tracks an achievement by reading data that is saved anyway, so progress from before the achievement existed counts, too.</summary>
public abstract class AchievementReader : AchievementMotor
{
    public abstract override float GetProgress();

    protected override void ExecuteStartMotor() { }
}

/// <summary>Tracks the number of drones that the player owns.</summary>
public sealed class AchieMotor_UnlockDrone : AchievementReader
{
    public override float GetProgress() => DroneDI.CountDroneUnlocked();

    protected override void ExecuteStartMotor() =>
        disposables.Add(DroneDI.onUnlockDrone.Subscribe(_ => AchievementDI.onProgressChanged.Emit(missionId)));
}

/// <summary>Tracks the highest campaign level completed.</summary>
public sealed class AchieMotor_PassXCampaignLevel : AchievementReader
{
    public override float GetProgress() => CampaignLevelDI.MaxLevelCompleted;
}

/// <summary>Tracks the number of campaign stars earned.</summary>
public sealed class AchieMotor_ReachXStarInCampaignMode : AchievementReader
{
    public override float GetProgress() => CampaignLevelDI.GetTotalStarReached();
}

/// <summary>Tracks the number of campaign levels that have been won on all three difficulties.</summary>
public sealed class AchieMotor_WinXCampaignLevelWith3Star : AchievementReader
{
    public override float GetProgress() => CampaignLevelDI.CountLevel3Star();
}

/// <summary>Tracks how many levels of boss mode the player has won on the given difficulty.</summary>
public sealed class AchieMotor_KillBossLevelXInBossMode : AchievementReader
{
    public required DifficultType difficult { get; init; }

    public override float GetProgress() => BossModeDI.CountLevelCompleted(difficult);
}

/// <summary>Tracks the number of stages completed in endless mode.</summary>
public sealed class AchieMotor_PassXStageInEndlessMode : AchievementReader
{
    public override float GetProgress() => EndlessModeDI.CurrentStage - 1;
}
