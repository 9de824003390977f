namespace Vantoria.UI;

/// <summary>Functions of the store for screens that don't reference the shop. Set by the shop.</summary>
public static class StoreHooks
{
    /// <summary>Seconds during which a new button for real money ignores presses, as in <see cref="Button.InputDelaySeconds"/>.</summary>
    private const double PurchaseDelaySeconds = 0.6;

    static StoreHooks() => Statics.OnReset(() => (priceOf, isBought) = (null, null));

    /// <summary>Returns the price of a product as text.</summary>
    public static Func<string, string>? priceOf { get; set; }

    /// <summary>Starts the purchase of a product. Returns true once its goods are granted.</summary>
    public static Func<string, Task<bool>>? isBought { get; set; }

    /// <summary>
    /// Makes a button start a purchase with real money. All such buttons must be bound here: offers can open by themselves where the player is just
    /// clicking, so these buttons ignore presses at first.
    /// </summary>
    /// <param name="owner">The component that the purchase belongs to, as for <see cref="AsyncRoutine"/>.</param>
    public static void BindPurchase(this Button button, Func<Task> buy, Component owner)
    {
        button.InputDelaySeconds = PurchaseDelaySeconds;
        button.Clicked.Add(() => AsyncRoutine.Start(buy, owner));
    }
}
