namespace Vantoria.UI;

/// <summary>Callbacks for purchases with real money, for screens that cannot reference the shop's code.</summary>
public static class StoreHooks
{
    /// <summary>Seconds for which a real-money button ignores presses after it appears; see <see cref="Button.InputDelaySeconds"/>.</summary>
    private const double PurchaseDelaySeconds = 0.6;

    static StoreHooks() => Statics.OnReset(() => (priceOf, isBought) = (null, null));

    /// <summary>Returns the formatted price of a product.</summary>
    public static Func<string, string>? priceOf { get; set; }

    /// <summary>Called to buy a product. Returns true if it was bought and its items have been granted.</summary>
    public static Func<string, Task<bool>>? isBought { get; set; }

    /// <summary>Makes a button start a purchase with real money. Use this for all such buttons.</summary>
    /// <param name="owner">The component that is named in the log if <paramref name="buy"/> throws an exception.</param>
    public static void BindPurchase(this Button button, Func<Task> buy, Component owner)
    {
        // Ignore clicks for a moment, because an offer can open just where the player is about to click.
        button.InputDelaySeconds = PurchaseDelaySeconds;
        button.Clicked.Add(() => AsyncRoutine.Start(buy, owner));
    }
}
