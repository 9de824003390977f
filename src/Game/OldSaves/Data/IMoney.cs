using Nimbrel.SaveGameObsSystem;
using Nimbrel.UserEventHistorySystem;

namespace Vantoria.OldSaves;

/// <summary>One kind of money, wherever its balance is kept.</summary>
public abstract class IMoney
{
    public abstract string Id { get; }
    public abstract MoneyType MoneyType { get; }
    public abstract float Amount { get; }

    /// <summary>For a new player; a balance that is there stays.</summary>
    public abstract void SetDefaultAmount(float amount);

    public abstract MoneyTransactionInfo Plus(float amount, Dictionary<string, string>? parameters);
    public abstract MoneyTransactionInfo Minus(float amount, Dictionary<string, string>? parameters);

    public bool IsEnough(float amount) => amount <= Amount;

    public MoneyTransactionInfo Plus(float amount) => Plus(amount, null);
    public MoneyTransactionInfo Minus(float amount) => Minus(amount, null);
    public MoneyTransactionInfo Plus(float amount, string where, string reason) => Plus(amount, Parameters(where, reason));
    public MoneyTransactionInfo Minus(float amount, string where, string reason) => Minus(amount, Parameters(where, reason));

    /// <summary>Tells those who listen for all changes of money.</summary>
    public static void PostOnTransaction(MoneyTransactionInfo transactionInfo) => MoneyDI.onTransaction.Emit(transactionInfo);

    private static Dictionary<string, string>? Parameters(string where, string reason) =>
        ParametersWhereReason.Create(where, reason) is { Count: > 0 } parameters ? parameters : null;
}

/// <summary>Money that lies in a row of the older store.</summary>
public abstract class IMoney_UR : IMoney
{
    /// <summary>The category of its row.</summary>
    public abstract string urPath { get; }

    /// <summary>Under which name gains are counted.</summary>
    public abstract string uehActionPlusId { get; }

    public abstract string uehActionMinusId { get; }

    public override float Amount => Row?.amount ?? 0f;

    private RowUR? Row => SaveGameObs.UR?.GetFirst(urPath, Id);

    public override void SetDefaultAmount(float amount)
    {
        if (Row is null) Insert(amount);
    }

    /// <summary>An amount below 0 is taken away.</summary>
    public override MoneyTransactionInfo Plus(float amount, Dictionary<string, string>? parameters)
    {
        var info = Begin(MoneyTransactionType.Increase, amount, parameters);
        info.result = TransactionResult.Success;
        if (amount == 0f) return info;
        if (Row is { } row) Commit(row, amount);
        else Insert(amount);
        return End(info, uehActionPlusId);
    }

    public override MoneyTransactionInfo Minus(float amount, Dictionary<string, string>? parameters)
    {
        var info = Begin(MoneyTransactionType.Decrease, amount, parameters);
        info.result = amount == 0f ? TransactionResult.Success
            : amount < 0f ? TransactionResult.Error
            : amount > Amount ? TransactionResult.NotEnough
            : TransactionResult.Success;
        if (info.result != TransactionResult.Success || amount == 0f) return info;
        Commit(Row!, -amount);
        return End(info, uehActionMinusId);
    }

    private MoneyTransactionInfo Begin(MoneyTransactionType type, float amount, Dictionary<string, string>? parameters) =>
        new() { moneyType = MoneyType, transactionType = type, amount = amount, parameters = parameters };

    private static MoneyTransactionInfo End(MoneyTransactionInfo info, string eventName)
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
