namespace Vantoria.Missions;

/// <summary>Measures one achievement. It counts from the start of the game to its end, or reads what the player's records say.</summary>
public abstract class AchievementMotor : MissionMotor
{
    protected sealed override float StoredProgress => AchievementDI.GetProgressPure(missionId);

    public sealed override void PlusProgress(float amount) => AchievementDI.PlusProgressPure(missionId, amount);
}

/// <summary>Begin battles of some modes.</summary>
public sealed class AchieMotor_EnterGameMode : AchievementMotor
{
    public required HashSet<GameModeType> listGameMode { get; init; }

    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onEnterGameMode, listGameMode.Contains);
}

/// <summary>Kill enemies of some types.</summary>
public sealed class AchieMotor_KillEnemy : AchievementMotor
{
    public required HashSet<EnemyType> listEnemyType { get; init; }

    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onEnemyDead, dead => IsKill(dead, listEnemyType));
}

/// <summary>Survive waves, of any battle.</summary>
public sealed class AchieMotor_PassXWaveInCampaignMode : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onWaveEnd);
}

/// <summary>Win campaign battles.</summary>
public sealed class AchieMotor_WinCampaignLevel : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onWinCampaignLevel);
}

/// <summary>Take boosters into battle.</summary>
public sealed class AchieMotor_UseBooster : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onUseBooster);
}

/// <summary>Upgrade ships.</summary>
public sealed class AchieMotor_UpgradeShip : AchievementMotor
{
    protected override void ExecuteStartMotor()
    {
        // There are only so many, and some were bought before anybody counted.
        if (CountBought() - GetProgress() is var missed and > 0f) PlusProgress(missed);
        Count(ShipDI.onUpgradeShip);
    }

    private static float CountBought() => ShipDI.GetListShipUnlocked().Select(ship => ShipDI.GetShipDataUnlocked(ship)!)
        .Sum(ship => (float)ship.powerLevel - ShipDI.defaultPowerLevel + ship.maxBulletLevel - ShipDI.defaultMaxBulletLevel);
}

/// <summary>Turn the lucky wheel.</summary>
public sealed class AchieMotor_SpinLuckyWheel : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.LuckyWheel.onSpin);
}

/// <summary>Collect what enemies drop for the special mission, also what its level does not need any more.</summary>
public sealed class AchieMotor_CollectSpecialMissionItem : AchievementMotor
{
    protected override void ExecuteStartMotor() => Count(SpecialMissionDI.onMissionProgressChanged, change => change.amountPlus);
}

/// <summary>An achievement whose progress stands in the player's records, also what he did before there were achievements.</summary>
public abstract class AchievementReader : AchievementMotor
{
    public abstract override float GetProgress();

    protected override void ExecuteStartMotor() { }
}

/// <summary>Own drones.</summary>
public sealed class AchieMotor_UnlockDrone : AchievementReader
{
    public override float GetProgress() => DroneDI.CountDroneUnlocked();

    protected override void ExecuteStartMotor() =>
        disposables.Add(DroneDI.onUnlockDrone.Subscribe(_ => AchievementDI.onProgressChanged.Emit(missionId)));
}

/// <summary>Complete a level of the campaign.</summary>
public sealed class AchieMotor_PassXCampaignLevel : AchievementReader
{
    public override float GetProgress() => CampaignLevelDI.MaxLevelCompleted;
}

/// <summary>Collect stars.</summary>
public sealed class AchieMotor_ReachXStarInCampaignMode : AchievementReader
{
    public override float GetProgress() => CampaignLevelDI.GetTotalStarReached();
}

/// <summary>Win levels on every difficulty.</summary>
public sealed class AchieMotor_WinXCampaignLevelWith3Star : AchievementReader
{
    public override float GetProgress() => CampaignLevelDI.CountLevel3Star();
}

/// <summary>Defeat the bosses of the hunt on one difficulty.</summary>
public sealed class AchieMotor_KillBossLevelXInBossMode : AchievementReader
{
    public required DifficultType difficult { get; init; }

    public override float GetProgress() => BossModeDI.CountLevelCompleted(difficult);
}

/// <summary>Reach the end of endless stages.</summary>
public sealed class AchieMotor_PassXStageInEndlessMode : AchievementReader
{
    public override float GetProgress() => EndlessModeDI.CurrentStage - 1;
}
