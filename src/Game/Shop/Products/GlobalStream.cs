namespace Vantoria;

/// <param name="success">False if the player cancelled or the payment failed.</param>
public readonly record struct PurchaseInfo(string productId, bool success);

public static partial class GlobalStream
{
    public static class Store
    {
        /// <summary>Raised when a purchase with real money has ended. If it succeeded, its goods are already granted.</summary>
        public static readonly Subject<PurchaseInfo> onPurchase = new();
    }
}
