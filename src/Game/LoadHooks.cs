namespace Vantoria;

/// <summary>What the game does once its first scene stands, in this order. The program, the gallery and the tests share the list.</summary>
public static class LoadHooks
{
    public static void Install()
    {
        ShipBulletTable.AttackPercent = () => VipDI.GetBenefitValue(VipBenefitLibrary.increase_percent_attack);
        App.LoadHooks.Add(NimbrelRx.AutoInitialize);
        App.LoadHooks.Add(GameConfigLibrary.AutoInitGameConfigLibrary);
        App.LoadHooks.Add(AnalyticsConfigLibrary.AutoInitAnalyticsConfigLibrary);
        App.LoadHooks.Add(BackManager.AutoCreate);
        App.LoadHooks.Add(LayerLibrary.MeetEachOther);
    }
}
