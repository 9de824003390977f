using Nimbrel.AdsSystem;

namespace Vantoria.Missions;

/// <summary>Counts battles started in the given modes.</summary>
public sealed class DailyMotor_EnterGameMode : DailyMissionMotor
{
    public required HashSet<GameModeType> listGameMode { get; init; }

    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onEnterGameMode, listGameMode.Contains);
}

/// <summary>Counts battles started with any ship but the starter ship.</summary>
public sealed class DailyMotor_EnterGameModeWithoutDefaultShip : DailyMissionMotor
{
    protected override void ExecuteStartMotor() =>
        Count(GlobalStream.Battle.onEnterGameMode, _ => GlobalVariable.Battle.GetShipIdEquipped() != GlobalVariable.StarterShip);
}

/// <summary>Counts kills of the given enemy types in the given scenes. Each battle mode has its own scene.</summary>
public class DailyMotor_KillXEnemyInScene : DailyMissionMotor
{
    public required HashSet<string> listSceneName { get; init; }
    public required HashSet<EnemyType> listEnemyType { get; init; }

    protected sealed override void ExecuteStartMotor() => Count(GlobalStream.Battle.onEnemyDead,
        dead => listSceneName.Contains(Scenes.Current.Name) && IsRightDifficulty && IsKill(dead, listEnemyType));

    protected virtual bool IsRightDifficulty => true;
}

/// <summary>Counts kills in the given scenes, but only on the given difficulties.</summary>
public sealed class DailyMotor_KillXEnemyInSceneWithDifficult : DailyMotor_KillXEnemyInScene
{
    public required HashSet<DifficultType> listDifficult { get; init; }

    protected override bool IsRightDifficulty => listDifficult.Contains(GlobalVariable.Battle.difficult);
}

/// <summary>Counts coins or gems spent.</summary>
public sealed class DailyMotor_MinusMoney : DailyMissionMotor
{
    public required MoneyType moneyType { get; init; }

    protected override void ExecuteStartMotor() => Count(MoneyDI.onTransaction, money =>
        money.transactionType == MoneyTransactionType.Decrease && money.moneyType == moneyType && money.result == TransactionResult.Success
            ? money.amount : 0f);
}

/// <summary>Counts coins or gems earned in battles of the given modes.</summary>
public sealed class DailyMotor_PlusMoneyInScene : DailyMissionMotor
{
    public required MoneyType moneyType { get; init; }
    public required HashSet<string> listSceneName { get; init; }

    protected override void ExecuteStartMotor() => Count(MoneyDI.onTransaction, money =>
        money.transactionType == MoneyTransactionType.Increase && money.moneyType == moneyType && money.result == TransactionResult.Success
        && listSceneName.Contains(Scenes.Current.Name) ? money.amount : 0f);
}

/// <summary>Counts how many of one item the player gets, from any source.</summary>
public sealed class DailyMotor_PlusXGameItem : DailyMissionMotor
{
    public required string gameItemId { get; init; }

    protected override void ExecuteStartMotor() =>
        Count(GameItemDI.onAmountChanged, change => change.id == gameItemId ? change.currentAmount - change.oldAmount : 0f);
}

public sealed class DailyMotor_OpenGachaChest : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Gacha.onOpenChest);
}

/// <summary>Counts waves survived in any battle mode, not only in the campaign.</summary>
public sealed class DailyMotor_PassXWaveInCampaignMode : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onWaveEnd);
}

/// <summary>Counts boosters selected before a battle.</summary>
public sealed class DailyMotor_UseBooster : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onUseBooster);
}

public sealed class DailyMotor_WinCampaignLevel : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onWinCampaignLevel);
}

public sealed class DailyMotor_UpgradeShip : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(ShipDI.onUpgradeShip);
}

public sealed class DailyMotor_UpgradeDrone : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(DroneDI.onUpgradeDrone);
}

public sealed class DailyMotor_SpinLuckyWheel : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(LuckyWheelDI.onSpin);
}

/// <summary>Counts rewarded ads watched to the end.</summary>
public sealed class DailyMotor_WatchRewardedAds : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => AdsManager.OnHasInstance(() =>
    {
        if (started) Count(AdsManager.Rewarded.PhaseEvents.OnAfterShow, ad => ad.showResult == ShowRewardedResult.Finished);
    });
}

/// <summary>Tracks the number of minutes that the game has been open today, as counted by <see cref="TimeOnlineManager"/>.</summary>
public sealed class DailyMotor_PlayGameXMinutes : DailyMissionMotor
{
    public override float GetProgress() => TimeOnlineManager.GetMinutesOnline;

    protected override void ExecuteStartMotor() =>
        disposables.Add(TimeOnlineDI.onTimeOnlineChanged.Subscribe(_ => DailyMissionDI.onProgressChanged.Emit(missionId)));
}
