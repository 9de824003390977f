namespace Vantoria;

/// <summary>The streams of what the player owns; they are those of the classes that keep it.</summary>
public static partial class GlobalStream
{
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

    public static class Hangar
    {
        /// <summary>Each change with all that a record of it needs.</summary>
        public static Observable<HangarReport> onReport => HangarRecords.onReport;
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

    public static class Ads
    {
        public static Observable<RemoveAdsForeverChangedData> onRemoveAdsForeverChanged => AdsDI.onRemoveAdsForeverChanged;
    }
}
