namespace Vantoria.Missions;

/// <summary>Mission to revive the ship.</summary>
public sealed class DailyMotor_Revive : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onRevive);
}

/// <summary>Mission to buy something with real money.</summary>
public sealed class DailyMotor_PurchaseInApp : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Store.onPurchase, purchase => purchase.success);
}
