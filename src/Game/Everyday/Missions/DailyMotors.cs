using Nimbrel.AdsSystem;

namespace Vantoria.Missions;

/// <summary>Begin a battle in one of some modes.</summary>
public sealed class DailyMotor_EnterGameMode : DailyMissionMotor
{
    public required HashSet<GameModeType> listGameMode { get; init; }

    public override bool CanReach(int request) => listGameMode.Any(WithinReach.Mode);

    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onEnterGameMode, listGameMode.Contains);
}

/// <summary>Begin a battle in another ship than the first one.</summary>
public sealed class DailyMotor_EnterGameModeWithoutDefaultShip : DailyMissionMotor
{
    protected override void ExecuteStartMotor() =>
        Count(GlobalStream.Battle.onEnterGameMode, _ => GlobalVariable.Battle.GetShipIdEquipped() != GlobalVariable.StarterShip);
}

/// <summary>Kill enemies of some types in battles of some modes.</summary>
public class DailyMotor_KillXEnemyInScene : DailyMissionMotor
{
    public required HashSet<string> listSceneName { get; init; }
    public required HashSet<EnemyType> listEnemyType { get; init; }

    public override bool CanReach(int request) => listSceneName.Any(WithinReach.Scene) && listEnemyType.Any(WithinReach.Enemy);

    protected sealed override void ExecuteStartMotor() => Count(GlobalStream.Battle.onEnemyDead,
        dead => listSceneName.Contains(Scenes.Current.Name) && IsRightDifficulty && IsKill(dead, listEnemyType));

    protected virtual bool IsRightDifficulty => true;
}

/// <summary>The same on some difficulties.</summary>
public sealed class DailyMotor_KillXEnemyInSceneWithDifficult : DailyMotor_KillXEnemyInScene
{
    public required HashSet<DifficultType> listDifficult { get; init; }

    public override bool CanReach(int request) => base.CanReach(request) && listDifficult.Any(WithinReach.Difficulty);

    protected override bool IsRightDifficulty => listDifficult.Contains(GlobalVariable.Battle.difficult);
}

/// <summary>Spend coins or gems.</summary>
public sealed class DailyMotor_MinusMoney : DailyMissionMotor
{
    public required MoneyType moneyType { get; init; }

    /// <summary>Coins come with every battle; gems he must have.</summary>
    public override bool CanReach(int request) => moneyType == MoneyType.Coin || MoneyDI.IsEnoughMoney(moneyType, request);

    protected override void ExecuteStartMotor() => Count(MoneyDI.onTransaction, money =>
        money.transactionType == MoneyTransactionType.Decrease && money.moneyType == moneyType && money.result == TransactionResult.Success
            ? money.amount : 0f);
}

/// <summary>Earn coins or gems in battles of some modes.</summary>
public sealed class DailyMotor_PlusMoneyInScene : DailyMissionMotor
{
    public required MoneyType moneyType { get; init; }
    public required HashSet<string> listSceneName { get; init; }

    public override bool CanReach(int request) => listSceneName.Any(WithinReach.Scene);

    protected override void ExecuteStartMotor() => Count(MoneyDI.onTransaction, money =>
        money.transactionType == MoneyTransactionType.Increase && money.moneyType == moneyType && money.result == TransactionResult.Success
        && listSceneName.Contains(Scenes.Current.Name) ? money.amount : 0f);
}

/// <summary>Get some of an item, wherever it comes from.</summary>
public sealed class DailyMotor_PlusXGameItem : DailyMissionMotor
{
    public required string gameItemId { get; init; }

    /// <summary>Nobody looks for boosters that he has without end.</summary>
    public override bool CanReach(int request) =>
        BoosterTable.GetRowById(gameItemId) is null || (WithinReach.Booster(gameItemId) && !BoosterDI.IsUseFree(gameItemId));

    protected override void ExecuteStartMotor() =>
        Count(GameItemDI.onAmountChanged, change => change.id == gameItemId ? change.currentAmount - change.oldAmount : 0f);
}

/// <summary>Open chests.</summary>
public sealed class DailyMotor_OpenGachaChest : DailyMissionMotor
{
    public override bool CanReach(int request) => WithinReach.Chest();

    protected override void ExecuteStartMotor() => Count(GlobalStream.Gacha.onOpenChest);
}

/// <summary>Survive waves, of any battle.</summary>
public sealed class DailyMotor_PassXWaveInCampaignMode : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onWaveEnd);
}

/// <summary>Take boosters into battle.</summary>
public sealed class DailyMotor_UseBooster : DailyMissionMotor
{
    public override bool CanReach(int request) => BoosterTable.Rows.Exists(row => WithinReach.Booster(row.Id));

    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onUseBooster);
}

/// <summary>Win campaign battles.</summary>
public sealed class DailyMotor_WinCampaignLevel : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onWinCampaignLevel);
}

/// <summary>Upgrade ships.</summary>
public sealed class DailyMotor_UpgradeShip : DailyMissionMotor
{
    public override bool CanReach(int request) => WithinReach.CountShipUpgrades() >= request;

    protected override void ExecuteStartMotor() => Count(ShipDI.onUpgradeShip);
}

/// <summary>Upgrade drones.</summary>
public sealed class DailyMotor_UpgradeDrone : DailyMissionMotor
{
    public override bool CanReach(int request) => WithinReach.DroneUpgrade();

    protected override void ExecuteStartMotor() => Count(DroneDI.onUpgradeDrone);
}

/// <summary>Turn the lucky wheel.</summary>
public sealed class DailyMotor_SpinLuckyWheel : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.LuckyWheel.onSpin);
}

/// <summary>Watch videos to their end.</summary>
public sealed class DailyMotor_WatchRewardedAds : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => AdsManager.OnHasInstance(() =>
    {
        if (started) Count(AdsManager.Rewarded.PhaseEvents.OnAfterShow, ad => ad.showResult == ShowRewardedResult.Finished);
    });
}

/// <summary>Play for some minutes. Nothing is stored: the time of the day is the progress.</summary>
public sealed class DailyMotor_PlayGameXMinutes : DailyMissionMotor
{
    public override float GetProgress() => TimeOnlineManager.GetMinutesOnline;

    protected override void ExecuteStartMotor() =>
        disposables.Add(TimeOnlineDI.onTimeOnlineChanged.Subscribe(_ => DailyMissionDI.onProgressChanged.Emit(missionId)));
}
