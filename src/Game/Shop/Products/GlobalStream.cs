namespace Vantoria;

/// <param name="success">False if the player cancelled or the payment failed.</param>
public readonly record struct PurchaseInfo(string productId, bool success);

public static partial class GlobalStream
{
    public static class Store
    {
        /// <summary>Raised when a purchase with real money has finished. If it succeeded, its items have already been granted.</summary>
        public static readonly Subject<PurchaseInfo> onPurchase = new();
    }
}
