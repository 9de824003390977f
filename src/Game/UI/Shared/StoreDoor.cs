namespace Vantoria.UI;

/// <summary>What the screens below the shop ask of the store; the shop fills it.</summary>
public static class StoreDoor
{
    static StoreDoor() => Statics.OnReset(() => (priceOf, buy) = (null, null));

    /// <summary>How the price of a product reads.</summary>
    public static Func<string, string>? priceOf { get; set; }

    /// <summary>Buys a product, and calls back only once its goods are the player's.</summary>
    public static Action<string, Action>? buy { get; set; }
}
