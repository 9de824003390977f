namespace Vantoria.Missions;

/// <summary>Come back from the dead.</summary>
public sealed class DailyMotor_Revive : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Battle.onRevive);
}

/// <summary>Buy something for real money.</summary>
public sealed class DailyMotor_PurchaseInApp : DailyMissionMotor
{
    protected override void ExecuteStartMotor() => Count(GlobalStream.Store.onPurchase, purchase => purchase.success);
}
