namespace Vantoria.UI;

/// <summary>What the player owns, for prices and balances that stay true by themselves.</summary>
public static class PlayerHoldings
{
    public static readonly Holdings All = new(GameItemDI.GetAmount, Listen);

    private static Disposable Listen(Action changed)
    {
        var all = new Disposables();
        all.Add(MoneyDI.onTransaction.Subscribe(_ => changed()));
        all.Add(GameItemDI.onAmountChanged.Subscribe(_ => changed()));
        all.Add(EnergyDI.onAmountChanged.Subscribe(_ => changed()));
        all.Add(EnergyDI.onInfiniteChanged.Subscribe(_ => changed()));
        return all;
    }
}
