using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>Calls <paramref name="write"/> whenever the displayed values may be outdated.</summary>
/// <param name="listen">Subscribes an action to all events that may change the values.</param>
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

public static class AutoRefreshExtension
{
    /// <summary>Updates every active <see cref="AutoRefresh"/> of the object and its descendants. Needed after changes that raise no event.</summary>
    public static void Refresh(this SceneObject x)
    {
        foreach (var part in x.GetAllInChildren<AutoRefresh>())
            if (part.IsAlive() && part.IsActiveAndEnabled) part.Write();
    }
}

/// <summary>The item amounts on which prices and balances in the UI depend.</summary>
/// <param name="AmountOf">Returns the amount of an item, by its id.</param>
/// <param name="Listen">Subscribes an action to every change of these amounts.</param>
public sealed record Holdings(Func<string, float> AmountOf, Func<Action, Disposable?> Listen)
{
    /// <summary>The amounts that the player owns, including coins, gems and energy.</summary>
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
