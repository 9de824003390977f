using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>
/// Keeps a part of a screen true: it is written each time it is shown, when the language changes, when somebody calls
/// <see cref="UpToDateExtension.Refresh"/> on it or above it, and at each event that <paramref name="listen"/> subscribes it to.
/// </summary>
/// <param name="listen">Subscribes what it is given to all that may change the values, for as long as the part is shown.</param>
public sealed class AutoRefresh(Action write, Func<Action, Disposable?>? listen = null) : Component
{
    private Disposable? subscription;

    public void Write() => write();

    protected override void OnEnabled()
    {
        LocalizationManager.ListenOnLanguageChangedPersistent(write);
        subscription = listen?.Invoke(write);
        write();
    }

    protected override void OnDisabled()
    {
        LocalizationManager.UnListenOnLanguageChangedPersistent(write);
        subscription?.Dispose();
        subscription = null;
    }
}

public static class UpToDateExtension
{
    /// <summary>Writes anew all that is shown below, for changes that no event tells of.</summary>
    public static void Refresh(this SceneObject x)
    {
        foreach (var part in x.GetAllInChildren<AutoRefresh>())
            if (part.IsAlive() && part.IsActiveAndEnabled) part.Write();
    }
}

/// <summary>What somebody owns, as prices, cells and balances show it.</summary>
/// <param name="AmountOf">How much there is of an item, by its id.</param>
/// <param name="Listen">Subscribes an action to every change of these amounts.</param>
public sealed record Holdings(Func<string, float> AmountOf, Func<Action, Disposable?> Listen)
{
    /// <summary>What the player owns, for prices and balances that stay true by themselves.</summary>
    public static readonly Holdings OfPlayer = new(GameItemDI.GetAmount, changed =>
    {
        var all = new Disposables();
        all.Add(MoneyDI.onTransaction.Subscribe(_ => changed()));
        all.Add(EnergyDI.onAmountChanged.Subscribe(_ => changed()));
        all.Add(EnergyDI.onInfiniteChanged.Subscribe(_ => changed()));
        all.Add(GameItemDI.onAmountChanged.Subscribe(_ => changed()));
        return all;
    });
}
