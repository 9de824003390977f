using Nimbrel.SaveGameObsSystem;
using Nimbrel.UserEventHistorySystem;

namespace Vantoria.OldSaves;

/// <summary>Base class of currencies, independent of where the balance is stored.</summary>
public abstract class IMoney
{
    public abstract string Id { get; }
    public abstract MoneyType MoneyType { get; }
    public abstract float Amount { get; }

    /// <summary>Sets the balance of a new player. An existing balance is kept.</summary>
    public abstract void SetDefaultAmount(float amount);

    public abstract MoneyTransactionInfo Plus(float amount, Dictionary<string, string>? parameters);
    public abstract MoneyTransactionInfo Minus(float amount, Dictionary<string, string>? parameters);

    public bool IsEnough(float amount) => amount <= Amount;

    public MoneyTransactionInfo Plus(float amount) => Plus(amount, null);
    public MoneyTransactionInfo Minus(float amount) => Minus(amount, null);
    public MoneyTransactionInfo Plus(float amount, string where, string reason) => Plus(amount, Parameters(where, reason));
    public MoneyTransactionInfo Minus(float amount, string where, string reason) => Minus(amount, Parameters(where, reason));

    /// <summary>Emits the transaction through <see cref="MoneyDI.onTransaction"/>, the event for all currencies.</summary>
    public static void PostOnTransaction(MoneyTransactionInfo transactionInfo) => MoneyDI.onTransaction.Emit(transactionInfo);

    private static Dictionary<string, string>? Parameters(string where, string reason) =>
        ParametersWhereReason.Create(where, reason) is { Count: > 0 } parameters ? parameters : null;
}

/// <summary>A currency whose balance is stored in a row of the legacy save.</summary>
public abstract class IMoney_UR : IMoney
{
    /// <summary>Category under which the legacy save stores the balance.</summary>
    public abstract string urPath { get; }

    /// <summary>Name of the event that counts the money gained.</summary>
    public abstract string uehActionPlusId { get; }

    public abstract string uehActionMinusId { get; }

    public override float Amount => Row?.amount ?? 0f;

    private RowUR? Row => SaveGameObs.UR?.GetFirst(urPath, Id);

    public override void SetDefaultAmount(float amount)
    {
        if (Row is null) Insert(amount);
    }

    /// <summary>Adds money. A negative amount reduces the balance.</summary>
    public override MoneyTransactionInfo Plus(float amount, Dictionary<string, string>? parameters)
    {
        var info = CreateInfo(MoneyTransactionType.Increase, amount, parameters);
        info.result = TransactionResult.Success;
        if (amount == 0f) return info;
        if (Row is { } row) Commit(row, amount);
        else Insert(amount);
        return CompleteTransaction(info, uehActionPlusId);
    }

    public override MoneyTransactionInfo Minus(float amount, Dictionary<string, string>? parameters)
    {
        var info = CreateInfo(MoneyTransactionType.Decrease, amount, parameters);
        info.result = amount == 0f ? TransactionResult.Success
            : amount < 0f ? TransactionResult.Error
            : amount > Amount ? TransactionResult.NotEnough
            : TransactionResult.Success;
        if (info.result != TransactionResult.Success || amount == 0f) return info;
        Commit(Row!, -amount);
        return CompleteTransaction(info, uehActionMinusId);
    }

    private MoneyTransactionInfo CreateInfo(MoneyTransactionType type, float amount, Dictionary<string, string>? parameters) =>
        new() { moneyType = MoneyType, transactionType = type, amount = amount, parameters = parameters };

    private static MoneyTransactionInfo CompleteTransaction(MoneyTransactionInfo info, string eventName)
    {
        UEHistory.PlusAmountToday(eventName, info.amount);
        PostOnTransaction(info);
        return info;
    }

    private static void Commit(RowUR row, float difference)
    {
        row.amount += difference;
        row.Commit();
    }

    private void Insert(float amount) => SaveGameObs.UR?.Insert(new RowUR(urPath, Id, amount, null, SyncStatus.NotSync));
}
