namespace Vantoria.UI;

/// <summary>What the screens below the shop ask of the store; the shop fills it.</summary>
public static class StoreHooks
{
    /// <summary>Seconds during which a price in real money ignores presses, as in <see cref="Button.InputDelaySeconds"/>.</summary>
    private const double DeafSeconds = 0.6;

    static StoreHooks() => Statics.OnReset(() => (priceOf, isBought) = (null, null));

    /// <summary>How the price of a product reads.</summary>
    public static Func<string, string>? priceOf { get; set; }

    /// <summary>Asks the player to buy a product; true once its goods are his.</summary>
    public static Func<string, Task<bool>>? isBought { get; set; }

    /// <summary>
    /// Makes a button start a purchase with real money. Every such button is bound here, since offers open by themselves, often where the player
    /// is clicking already.
    /// </summary>
    /// <param name="owner">The component that the purchase belongs to, as for <see cref="AsyncRoutine"/>.</param>
    public static void BindPurchase(this Button button, Func<Task> buy, Component owner)
    {
        button.InputDelaySeconds = DeafSeconds;
        button.Clicked.Add(() => AsyncRoutine.Start(buy, owner));
    }
}
