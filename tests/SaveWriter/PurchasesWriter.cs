using System.Globalization;
using GameDataTable;
using Nimbrel.RxSystem;
using Nimbrel.UserEventHistorySystem;
using Vantoria.Shop;

namespace Vantoria.SaveWriter;

/// <summary>Buys gems for real money as fast as it can, and says after each purchase how many it has made in all its lives.</summary>
internal static class PurchasesWriter
{
    public static void Write()
    {
        using var host = new Host(dataFolder: App.DataFolder);
        Wiring.Install();
        Scenes.Load("empty", new SceneTemplate(() => []));
        host.Frame();
        Store.Current = new Willing();
        PaidPurchases.GrantLate();
        while (true)
        {
            if (!Store.Buy("gem_2").Result.IsBought) throw new InvalidOperationException("Nothing was bought.");
            Console.WriteLine(UEHistory.GetTotalAmountInt(UEHLibrary.muaIAP).ToString(CultureInfo.InvariantCulture));
            host.Frame();
        }
    }

    private sealed class Willing : IStore
    {
        public WaitToken<PurchaseStatus> Pay(ProductRow product, ProductGoods goods) =>
            WaitToken<PurchaseStatus>.CreateHasResulted(PurchaseStatus.Bought);
    }
}
