using Nimbrel.AdsSystem;

namespace Vantoria.Services;

/// <summary>Logs every change of the player's coins and gems to analytics.</summary>
public sealed class AnalyticsLogMoneyOnChanged : Component
{
    protected override void OnStart() => MoneyDI.onTransaction.SubscribeUntilDestroy(Report, this);

    private static void Report(MoneyTransactionInfo info)
    {
        if (info.result != TransactionResult.Success) return;
        if (info.moneyType is not (MoneyType.Coin or MoneyType.Gem))
            Log.Error("Chưa code loại money này: " + info.moneyType);
        else if (info.transactionType is not (MoneyTransactionType.Increase or MoneyTransactionType.Decrease))
            Log.Error("Chưa code loại transaction type này: " + info.transactionType);
        else
            Event(info.moneyType, info.transactionType)(info.amount, info.where, info.reason);
    }

    private static Action<float, string?, string?> Event(MoneyType money, MoneyTransactionType transaction) => (money, transaction) switch
    {
        (MoneyType.Coin, MoneyTransactionType.Increase) => AnalyticsLogEventLibrary.PlusCoin,
        (MoneyType.Coin, _) => AnalyticsLogEventLibrary.MinusCoin,
        (_, MoneyTransactionType.Increase) => AnalyticsLogEventLibrary.PlusGem,
        _ => AnalyticsLogEventLibrary.MinusGem,
    };
}

/// <summary>Logs battles, hangar upgrades, opened chests and free rewards to analytics.</summary>
public sealed class AnalyticsLogProgress : Component
{
    protected override void OnStart()
    {
        GlobalStream.Battle.onReport.SubscribeUntilDestroy(battle => Event(battle.mode, battle.turn)(battle.level), this);
        GlobalStream.Hangar.onReport.SubscribeUntilDestroy(Report, this);
        GlobalStream.Gacha.onOpenChest.SubscribeUntilDestroy(AnalyticsLogEventLibrary.OpenGachaChest, this);
        GlobalStream.DailyRewardAds.onClaimReward.SubscribeUntilDestroy(AnalyticsLogEventLibrary.DailyRewardAds_ClaimReward, this);
    }

    private static Action<int> Event(GameModeType mode, BattleTurn turn) => (mode, turn) switch
    {
        (GameModeType.Campaign, BattleTurn.Start) => AnalyticsLogEventLibrary.StartCampaignLevel,
        (GameModeType.Campaign, BattleTurn.Win) => AnalyticsLogEventLibrary.WinCampaignLevel,
        (GameModeType.Campaign, BattleTurn.Lose) => AnalyticsLogEventLibrary.LoseCampaignLevel,
        (GameModeType.Campaign, _) => AnalyticsLogEventLibrary.LeaveCampaignLevel,
        (GameModeType.BossBattle, BattleTurn.Start) => AnalyticsLogEventLibrary.StartBossLevel,
        (GameModeType.BossBattle, BattleTurn.Win) => AnalyticsLogEventLibrary.WinBossLevel,
        (GameModeType.BossBattle, BattleTurn.Lose) => AnalyticsLogEventLibrary.LoseBossLevel,
        (GameModeType.BossBattle, _) => AnalyticsLogEventLibrary.LeaveBossLevel,
        (_, BattleTurn.Start) => AnalyticsLogEventLibrary.StartEndlessLevel,
        (_, BattleTurn.Win) => AnalyticsLogEventLibrary.WinEndlessLevel,
        (_, BattleTurn.Lose) => AnalyticsLogEventLibrary.LoseEndlessLevel,
        _ => AnalyticsLogEventLibrary.LeaveEndlessLevel,
    };

    private static void Report(HangarReport hangar)
    {
        switch (hangar.change)
        {
            case HangarChange.UnlockShip: AnalyticsLogEventLibrary.UnlockShip(hangar.id); break;
            case HangarChange.ShipPowerLevel: AnalyticsLogEventLibrary.UpgradeShip_PowerLevel(hangar.id, hangar.level); break;
            case HangarChange.ShipMaxBulletLevel: AnalyticsLogEventLibrary.UpgradeShip_MaxBulletLevel(hangar.id, hangar.level); break;
            case HangarChange.ShipEvolution: AnalyticsLogEventLibrary.EvolveShip(hangar.id, hangar.level); break;
            case HangarChange.UnlockDrone: AnalyticsLogEventLibrary.UnlockDrone(hangar.id); break;
            case HangarChange.DronePowerLevel: AnalyticsLogEventLibrary.UpgradeDrone_PowerLevel(hangar.id, hangar.level); break;
        }
    }
}

/// <summary>Logs requested ads and their results to analytics.</summary>
public sealed class AutoLogAdsEvent : Component
{
    protected override void OnStart() => AdsManager.OnHasInstance(() =>
    {
        if (!this.IsAlive()) return;
        var (interstitial, rewarded) = (AdsManager.Interstitial.PhaseEvents, AdsManager.Rewarded.PhaseEvents);
        interstitial.OnAfterValidate.SubscribeUntilDestroy(ad => AnalyticsLogEventLibrary.InterAdsCallShow(ad.Where, ad.Reason), this);
        interstitial.OnAfterShow.SubscribeUntilDestroy(ad => Event(ad.showResult)?.Invoke(ad.Where, ad.Reason), this);
        rewarded.OnAfterValidate.SubscribeUntilDestroy(ad => AnalyticsLogEventLibrary.RewardAdsCallShow(ad.Where, ad.Reason), this);
        rewarded.OnAfterShow.SubscribeUntilDestroy(ad => Event(ad.showResult)?.Invoke(ad.Where, ad.Reason), this);
    });

    private static Action<string?, string?>? Event(ShowInterstitialResult result) => result switch
    {
        ShowInterstitialResult.Failed => AnalyticsLogEventLibrary.InterAdsFailed,
        ShowInterstitialResult.Skipped => AnalyticsLogEventLibrary.InterAdsSkipped,
        ShowInterstitialResult.Finished => AnalyticsLogEventLibrary.InterAdsFinished,
        _ => null,
    };

    private static Action<string?, string?>? Event(ShowRewardedResult result) => result switch
    {
        ShowRewardedResult.Failed => AnalyticsLogEventLibrary.RewardAdsFailed,
        ShowRewardedResult.Skipped => AnalyticsLogEventLibrary.RewardAdsSkipped,
        ShowRewardedResult.Finished => AnalyticsLogEventLibrary.RewardAdsFinished,
        _ => null,
    };
}
