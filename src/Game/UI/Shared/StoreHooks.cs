namespace Vantoria.UI;

/// <summary>Callbacks for purchases with real money, for screens that cannot reference the shop's code.</summary>
public static class StoreHooks
{
    /// <summary>
    /// Input delay of buttons that spend real money, or that spend gems where another button may just have been.
    /// See <see cref="Button.InputDelaySeconds"/>.
    /// </summary>
    public const double PurchaseDelaySeconds = 0.6;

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
