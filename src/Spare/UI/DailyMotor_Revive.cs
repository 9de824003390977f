namespace Vantoria.Missions;

/// <summary>Daily mission to revive the ship.</summary>
public sealed class DailyMotor_Revive : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onRevive);
}

/// <summary>Daily mission to buy something with real money.</summary>
public sealed class DailyMotor_PurchaseInApp : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Store.onPurchase, purchase => purchase.success);
}
