namespace Vantoria.UI;

/// <summary>What the screens below the shop ask of the store; the shop fills it.</summary>
public static class StoreDoor
{
    static StoreDoor() => Statics.OnReset(() => (priceOf, isBought) = (null, null));

    /// <summary>How the price of a product reads.</summary>
    public static Func<string, string>? priceOf { get; set; }

    /// <summary>Asks the player to buy a product; true once its goods are his.</summary>
    public static Func<string, Task<bool>>? isBought { get; set; }
}
