using Nimbrel.SaveGameObsSystem;
using Nimbrel.TutorialSystem;
using Nimbrel.UserEventHistorySystem;
using Vantoria.Missions;

namespace Vantoria;

/// <summary>Aliases for event streams of other classes.</summary>
public static partial class GlobalStream
{
    public static class UserEventHistory
    {
        public static Observable<OnUEHChangedData> onChanged => UEHistory.onChanged;
    }

    public static class Money
    {
        public static Observable<MoneyTransactionInfo> onTransaction => MoneyDI.onTransaction;
    }

    public static class GameItem
    {
        public static Observable<GameItemAmountChangedData> onAmountChanged => GameItemDI.onAmountChanged;
    }

    public static class Energy
    {
        public static Observable<EnergyAmountChangedData> onAmountChanged => EnergyDI.onAmountChanged;
        public static Observable<EnergyInfiniteChangedData> onInfiniteChanged => EnergyDI.onInfiniteChanged;
    }

    public static class Ship
    {
        public static Observable<string> onUnlockShip => ShipDI.onUnlockShip;
        public static Observable<string> onUpgradeShip => ShipDI.onUpgradeShip;
    }

    public static class Drone
    {
        public static Observable<string> onUnlockDrone => DroneDI.onUnlockDrone;
        public static Observable<string> onUpgradeDrone => DroneDI.onUpgradeDrone;
    }

    public static class SpecialMission
    {
        public static Observable onResetMission => SpecialMissionDI.onResetMission;
        public static Observable<OnMissionProgressChangedData> onMissionProgressChanged => SpecialMissionDI.onMissionProgressChanged;
    }

    public static class Vip
    {
        public static Observable<int> onVipPointChanged => VipDI.onVipPointChanged;
    }

    public static class LuckyWheel
    {
        public static Observable onSpin => LuckyWheelDI.onSpin;
    }

    public static class Ads
    {
        public static Observable<RemoveAdsForeverChangedData> onRemoveAdsForeverChanged => AdsDI.onRemoveAdsForeverChanged;
    }

    /// <summary>Aliases for the events that every hit raises.</summary>
    public static class DamageSystem
    {
        public static Subject<BeforeTakeDamageData> onBeforeTakeDamage => DamageStream.onBeforeTakeDamage;
        public static Subject<AfterTakeDamageData> onAfterTakeDamage => DamageStream.onAfterTakeDamage;
    }

    public static class TimeOnline
    {
        public static Observable onResetDay => TimeOnlineDI.onResetDay;
        public static Observable<TimeOnlineChangedData> onTimeOnlineChanged => TimeOnlineDI.onTimeOnlineChanged;
    }

    public static class DailyMission
    {
        public static Observable onResetNewDay => DailyMissionDI.onResetNewDay;
        public static Observable<string> onProgressChanged => DailyMissionDI.onProgressChanged;
        public static Observable<string> onReceivedMissionReward => DailyMissionDI.onReceivedMissionReward;
        public static Observable onReceivedFinalReward => DailyMissionDI.onReceivedFinalReward;
    }

    public static class Achievement
    {
        public static Observable<string> onProgressChanged => AchievementDI.onProgressChanged;
        public static Observable<OnReceivedRewardData> onReceivedReward => AchievementDI.onReceivedReward;
    }

    public static class Tutorial
    {
        public static Observable<OnTutorialCompletedData> onTutorialCompleted => TutorialDI.onTutorialCompleted;
    }

    /// <summary>Aliases for the events of the legacy save.</summary>
    public static class SaveGame
    {
        public static Observable<UEChangedData> onUEChanged => UserEvent.onChanged;
    }
}
