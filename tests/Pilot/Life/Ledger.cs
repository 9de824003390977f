using Nimbrel.SaveGameSystem;

namespace Vantoria.Pilot;

/// <summary>Checks that payments have a reason, happen only once and never exceed the balance.</summary>
public sealed class Ledger : IDisposable
{
    private const double DoubleTapSeconds = 0.15;

    private readonly Dictionary<string, (double At, int Presses)> lastPaid = [];
    private readonly Dictionary<MoneyType, double> expected = new() { [MoneyType.Coin] = MoneyDI.Coin, [MoneyType.Gem] = MoneyDI.Gem };
    private readonly List<string> faults = [];
    private readonly Disposable? money, items, energy;
    private int energyBefore = EnergyDI.Amount;

    /// <summary>Number of taps, including presses of the back key.</summary>
    private int presses;

    public Ledger()
    {
        money = MoneyDI.onTransaction.Subscribe(Record);
        items = GameItemDI.onAmountChanged.Subscribe(x =>
        {
            if (x.currentAmount < 0f) faults.Add($"{x.id} fell to {x.currentAmount}.");
            if (x.currentAmount < x.oldAmount) ExpectOnce(x.id);
        });
        energy = EnergyDI.onAmountChanged.Subscribe(x =>
        {
            if (x.currentEnergy < energyBefore) ExpectOnce(EnergyDI.energyId);
            energyBefore = x.currentEnergy;
        });
    }

    public int Count { get; private set; }

    public string Last { get; private set; } = "none";

    /// <summary>Returns the faults found since the last call. Must be called after every frame.</summary>
    public IEnumerable<string> Check()
    {
        if (Input.IsKeyHeld(Input.BackKey) || Input.Touches.Any(touch => touch.Phase == TouchPhase.Began)) presses++;
        Compare(MoneyType.Coin, MoneyDI.Coin);
        Compare(MoneyType.Gem, MoneyDI.Gem);
        if (EnergyDI.Amount < 0) faults.Add($"Energy fell to {EnergyDI.Amount}.");
        var found = faults.ToArray();
        faults.Clear();
        return found;
    }

    public void Dispose()
    {
        money?.Dispose();
        items?.Dispose();
        energy?.Dispose();
    }

    private void Record(MoneyTransactionInfo info)
    {
        Count++;
        Last = $"{info.transactionType} {info.amount} {info.moneyType}, {info.where}: {info.reason}";
        if (string.IsNullOrEmpty(info.where) || string.IsNullOrEmpty(info.reason)) faults.Add($"A payment without a reason: {Last}");
        if (info.transactionType == MoneyTransactionType.Decrease)
        {
            ExpectOnce(Last);
            // The save must be locked during a purchase, so that the item and its payment are saved together.
            if (Scenes.Current.Name == MainMenuManager.SceneName && !Monitor.IsEntered(SaveGame.Default))
                faults.Add($"The price is not saved together with the item, so a crash could lose one of them: {Last}");
        }
        expected[info.moneyType] += info.transactionType == MoneyTransactionType.Increase ? info.amount : -info.amount;
    }

    private void ExpectOnce(string price)
    {
        // Two equal payments in quick succession are a fault, unless there was another press besides the second payment's own.
        if (lastPaid.TryGetValue(price, out var last) && Time.ExactUnscaledNow - last.At < DoubleTapSeconds && presses - last.Presses < 2)
            faults.Add($"Paid twice: {price}");
        lastPaid[price] = (Time.ExactUnscaledNow, presses);
    }

    private void Compare(MoneyType type, float balance)
    {
        if (balance < 0f) faults.Add($"{type} fell to {balance}.");
        // Balances have single precision, so each payment may cause a small rounding error.
        if (Math.Abs(balance - expected[type]) <= 1 + expected[type] * 1e-6 * Math.Max(Count, 1)) return;
        faults.Add($"{type} is {balance}, but the payments add up to {expected[type]}. Last payment: {Last}");
        expected[type] = balance;
    }
}
