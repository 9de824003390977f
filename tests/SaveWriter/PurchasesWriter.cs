using System.Globalization;
using GameDataTable;
using Nimbrel.RxSystem;
using Nimbrel.UserEventHistorySystem;
using Vantoria.Shop;

namespace Vantoria.SaveWriter;

/// <summary>Buys gems in a simulated store, and prints the total number of purchases after each.</summary>
internal static class PurchasesWriter
{
    public static void Write()
    {
        using var host = new Host(dataFolder: App.DataFolder);
        Wiring.Install();
        Scenes.Load("empty", new SceneTemplate(() => []));
        host.Frame();
        Store.Current = new AcceptingStore();
        PaidPurchases.GrantPending();
        while (true)
        {
            if (!Store.Buy("gem_2").Result.IsBought) throw new InvalidOperationException("The purchase of gem_2 has failed.");
            Console.WriteLine(UEHistory.GetTotalAmountInt(UEHLibrary.muaIAP).ToString(CultureInfo.InvariantCulture));
            host.Frame();
        }
    }

    private sealed class AcceptingStore : IStore
    {
        public WaitToken<PurchaseStatus> Pay(ProductRow product, ProductGoods goods) =>
            WaitToken<PurchaseStatus>.CreateHasResulted(PurchaseStatus.Bought);
    }
}
