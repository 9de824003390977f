namespace Vantoria;

/// <param name="success">False when the player did not pay, or could not.</param>
public readonly record struct PurchaseInfo(string productId, bool success);

public static partial class GlobalStream
{
    public static class Store
    {
        /// <summary>A purchase for real money has ended; when it succeeded, its goods are granted.</summary>
        public static readonly Subject<PurchaseInfo> onPurchase = new();
    }
}
