namespace Vantoria.Player;

public enum MoneyTransactionType { Null = -1, Increase, Decrease }

public enum TransactionResult { Null = -1, Success, NotEnough, Cancel, Error }

/// <summary>A requested change of the player's money, and its result.</summary>
public sealed class MoneyTransactionInfo
{
    public MoneyType moneyType = MoneyType.Null;
    public MoneyTransactionType transactionType = MoneyTransactionType.Null;
    public TransactionResult result = TransactionResult.Null;
    public float amount;

    /// <summary>Parameters for analytics.</summary>
    public Dictionary<string, string>? parameters;

    public string? where { get => Get(ParametersWhereReason.whereKey); set => Set(ParametersWhereReason.whereKey, value); }
    public string? reason { get => Get(ParametersWhereReason.reasonKey); set => Set(ParametersWhereReason.reasonKey, value); }

    private string? Get(string key) => parameters?.GetValueOrDefault(key);
    private void Set(string key, string? value) => (parameters ??= [])[key] = value!;
}

public static class ParametersWhereReason
{
    internal const string whereKey = "where";
    internal const string reasonKey = "reason";

    /// <summary>Creates the parameters for analytics. Empty values are left out.</summary>
    public static Dictionary<string, string> Create(string? where, string? reason)
    {
        var parameters = new Dictionary<string, string>();
        if (!string.IsNullOrEmpty(where)) parameters.Add(whereKey, where);
        if (!string.IsNullOrEmpty(reason)) parameters.Add(reasonKey, reason);
        return parameters;
    }
}
