namespace Vantoria.Missions;

/// <summary>Tracks the progress of one achievement, either by counting events or by reading data that is already in the save.</summary>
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

/// <summary>Counts waves survived in any battle mode, despite the name.</summary>
public sealed class AchieMotor_PassXWaveInCampaignMode : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onWaveEnd);
}

public sealed class AchieMotor_WinCampaignLevel : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onWinCampaignLevel);
}

/// <summary>Counts boosters taken into battle.</summary>
public sealed class AchieMotor_UseBooster : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onUseBooster);
}

public sealed class AchieMotor_UpgradeShip : AchievementMotor
{
    protected override void ExecuteStartMotor()
    {
        // Include the upgrades bought before this achievement existed. The number of upgrades is limited, so the target could otherwise be out of
        // reach.
        if (CountBought() - GetProgress() is var missed and > 0f) PlusProgress(missed);
        Count(ShipDI.onUpgradeShip);
    }

    private static float CountBought() => ShipDI.GetListShipUnlocked().Select(ship => ShipDI.GetShipDataUnlocked(ship)!)
        .Sum(ship => (float)ship.powerLevel - ShipDI.defaultPowerLevel + ship.maxBulletLevel - ShipDI.defaultMaxBulletLevel);
}

public sealed class AchieMotor_SpinLuckyWheel : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.LuckyWheel.onSpin);
}

/// <summary>Counts the special mission items collected, including any beyond the number that the level needs.</summary>
public sealed class AchieMotor_CollectSpecialMissionItem : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(SpecialMissionDI.onMissionProgressChanged, change => change.amountPlus);
}

/// <summary>An achievement that reads its progress from other save data, so it includes what the player did before the achievement existed.</summary>
public abstract class AchievementReader : AchievementMotor
{
    public abstract override float GetProgress();

    protected override void ExecuteStartMotor() { }
}

/// <summary>Progress is the number of drones owned.</summary>
public sealed class AchieMotor_UnlockDrone : AchievementReader
{
    public override float GetProgress() => DroneDI.CountDroneUnlocked();

    protected override void ExecuteStartMotor() =>
        disposables.Add(DroneDI.onUnlockDrone.Subscribe(_ => AchievementDI.onProgressChanged.Emit(missionId)));
}

/// <summary>Progress is the highest campaign level completed.</summary>
public sealed class AchieMotor_PassXCampaignLevel : AchievementReader
{
    public override float GetProgress() => CampaignLevelDI.MaxLevelCompleted;
}

/// <summary>Progress is the number of campaign stars.</summary>
public sealed class AchieMotor_ReachXStarInCampaignMode : AchievementReader
{
    public override float GetProgress() => CampaignLevelDI.GetTotalStarReached();
}

/// <summary>Progress is the number of campaign levels won on every difficulty.</summary>
public sealed class AchieMotor_WinXCampaignLevelWith3Star : AchievementReader
{
    public override float GetProgress() => CampaignLevelDI.CountLevel3Star();
}

/// <summary>Progress is the number of boss mode levels won on one difficulty.</summary>
public sealed class AchieMotor_KillBossLevelXInBossMode : AchievementReader
{
    public required DifficultType difficult { get; init; }

    public override float GetProgress() => BossModeDI.CountLevelCompleted(difficult);
}

/// <summary>Progress is the number of endless stages completed.</summary>
public sealed class AchieMotor_PassXStageInEndlessMode : AchievementReader
{
    public override float GetProgress() => EndlessModeDI.CurrentStage - 1;
}
