using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.ToastSystem;
using Nimbrel.UserEventHistorySystem;

namespace Vantoria.Player;

/// <summary>The player's coins and gems. Changes are only reported to analytics if <c>where</c> and <c>reason</c> are given.</summary>
public static class MoneyDI
{
    public const string coinId = GameItemIdCommon.coin;
    public const string gemId = GameItemIdCommon.gem;
    public const string money_key = "money";
    public const string coin_key = "coin";
    public const string gem_key = "gem";

    /// <summary>Emits every successful transaction in coins or gems, except those with an amount of 0.</summary>
    public static readonly Subject<MoneyTransactionInfo> onTransaction = new();

    /// <summary>The player's coins. Setting this property neither emits <see cref="onTransaction"/> nor adds to <see cref="UEHistory"/>.</summary>
    public static float Coin { get => Node[coin_key].FloatValue; set => Node[coin_key].FloatValue = value; }

    /// <summary>The player's gems. Setting this property neither emits <see cref="onTransaction"/> nor adds to <see cref="UEHistory"/>.</summary>
    public static float Gem { get => Node[gem_key].FloatValue; set => Node[gem_key].FloatValue = value; }

    private static SGNode Node => SaveGame.Default[money_key];

    /// <summary>Sets the coins of a new player. An existing balance is kept, even 0.</summary>
    public static void SetDefaultCoin(float amount) => SetDefault(coin_key, amount);

    /// <summary>Sets the gems of a new player. An existing balance is kept, even 0.</summary>
    public static void SetDefaultGem(float amount) => SetDefault(gem_key, amount);

    public static MoneyTransactionInfo PlusCoin(float amount, Dictionary<string, string>? parameters) => Plus(MoneyType.Coin, amount, parameters);
    public static MoneyTransactionInfo PlusCoin(float amount, string? where = null, string? reason = null) =>
        PlusCoin(amount, Parameters(where, reason));
    public static MoneyTransactionInfo MinusCoin(float amount, Dictionary<string, string>? parameters) => Minus(MoneyType.Coin, amount, parameters);
    public static MoneyTransactionInfo MinusCoin(float amount, string? where = null, string? reason = null) =>
        MinusCoin(amount, Parameters(where, reason));
    public static bool IsEnoughCoin(float amount) => amount <= Coin;

    public static MoneyTransactionInfo PlusGem(float amount, Dictionary<string, string>? parameters) => Plus(MoneyType.Gem, amount, parameters);
    public static MoneyTransactionInfo PlusGem(float amount, string? where = null, string? reason = null) =>
        PlusGem(amount, Parameters(where, reason));
    public static MoneyTransactionInfo MinusGem(float amount, Dictionary<string, string>? parameters) => Minus(MoneyType.Gem, amount, parameters);
    public static MoneyTransactionInfo MinusGem(float amount, string? where = null, string? reason = null) =>
        MinusGem(amount, Parameters(where, reason));
    public static bool IsEnoughGem(float amount) => amount <= Gem;

    public static MoneyTransactionInfo PlusMoney(string itemId, float amount, Dictionary<string, string>? parameters) =>
        Plus(TypeOf(itemId), amount, parameters);
    public static MoneyTransactionInfo PlusMoney(string itemId, float amount, string? where = null, string? reason = null) =>
        PlusMoney(itemId, amount, Parameters(where, reason));
    public static MoneyTransactionInfo MinusMoney(string itemId, float amount, Dictionary<string, string>? parameters) =>
        Minus(TypeOf(itemId), amount, parameters);
    public static MoneyTransactionInfo MinusMoney(string itemId, float amount, string? where = null, string? reason = null) =>
        MinusMoney(itemId, amount, Parameters(where, reason));

    public static MoneyTransactionInfo PlusMoney(MoneyType type, float amount, Dictionary<string, string>? parameters) =>
        Plus(RequireKnown(type, "Not code this MoneyType: "), amount, parameters);

    public static MoneyTransactionInfo PlusMoney(MoneyType type, float amount, string? where = null, string? reason = null) =>
        PlusMoney(type, amount, Parameters(where, reason));

    public static MoneyTransactionInfo MinusMoney(MoneyType type, float amount, Dictionary<string, string>? parameters) =>
        Minus(RequireKnown(type, "Not code this money: "), amount, parameters);

    public static MoneyTransactionInfo MinusMoney(MoneyType type, float amount, string? where = null, string? reason = null) =>
        MinusMoney(type, amount, Parameters(where, reason));

    public static bool IsEnoughMoney(MoneyType type, float amount) => amount <= Balance(RequireKnown(type, "Not support this money: ")).FloatValue;

    public static bool IsMoneyId(string? itemId) => GameItemExtension.IsMoneyId(itemId);

    /// <summary>Shows a toast with the result of a coin payment.</summary>
    public static void NotifyCoinTransactionInfo(MoneyTransactionInfo info, bool notifyWhenSuccess) =>
        Notify(info, notifyWhenSuccess, "ban khong du coin");

    /// <summary>Shows a toast with the result of a gem payment.</summary>
    public static void NotifyGemTransactionInfo(MoneyTransactionInfo info, bool notifyWhenSuccess) =>
        Notify(info, notifyWhenSuccess, "ban khong du gem");

    /// <summary>Shows a toast with the result of a payment in coins or gems.</summary>
    public static void NotifyMoneyTransactionInfo(MoneyTransactionInfo info, bool notifyWhenSuccess)
    {
        switch (info.moneyType)
        {
            case MoneyType.Coin: NotifyCoinTransactionInfo(info, notifyWhenSuccess); break;
            case MoneyType.Gem: NotifyGemTransactionInfo(info, notifyWhenSuccess); break;
            default: Log.Error("Chưa code loại MoneyType này: " + info.moneyType); break;
        }
    }

    /// <summary>Adds money. A negative amount reduces the balance, even below 0.</summary>
    private static MoneyTransactionInfo Plus(MoneyType type, float amount, Dictionary<string, string>? parameters) =>
        Change(new() { moneyType = type, transactionType = MoneyTransactionType.Increase, amount = amount, parameters = parameters }, amount);

    private static MoneyTransactionInfo Minus(MoneyType type, float amount, Dictionary<string, string>? parameters) =>
        Change(new() { moneyType = type, transactionType = MoneyTransactionType.Decrease, amount = amount, parameters = parameters }, -amount);

    private static MoneyTransactionInfo Change(MoneyTransactionInfo info, float difference)
    {
        lock (SaveGame.Default)
        {
            var balance = Balance(info.moneyType);
            info.result = info.transactionType == MoneyTransactionType.Increase || info.amount == 0f ? TransactionResult.Success
                : info.amount < 0f ? TransactionResult.Error
                : info.amount <= balance.FloatValue ? TransactionResult.Success
                : TransactionResult.NotEnough;
            if (info.result != TransactionResult.Success || info.amount == 0f) return info;
            balance.FloatValue += difference;
            UEHistory.PlusAmountToday(HistoryName(info), info.amount);
        }
        onTransaction.Emit(info);
        return info;
    }

    private static string HistoryName(MoneyTransactionInfo info) => (info.moneyType, info.transactionType) switch
    {
        (MoneyType.Coin, MoneyTransactionType.Increase) => UEHLibrary.plus_coin,
        (MoneyType.Coin, _) => UEHLibrary.minus_coin,
        (_, MoneyTransactionType.Increase) => UEHLibrary.plus_gem,
        _ => UEHLibrary.minus_gem,
    };

    private static SGNode Balance(MoneyType type) => Node[type == MoneyType.Coin ? coin_key : gem_key];

    private static MoneyType TypeOf(string itemId) => itemId switch
    {
        coinId => MoneyType.Coin,
        gemId => MoneyType.Gem,
        _ => throw new ArgumentException("Not support this money: " + itemId),
    };

    private static MoneyType RequireKnown(MoneyType type, string errorMessage) =>
        type is MoneyType.Coin or MoneyType.Gem ? type : throw new ArgumentException(errorMessage + type);

    private static Dictionary<string, string>? Parameters(string? where, string? reason) =>
        ParametersWhereReason.Create(where, reason) is { Count: > 0 } parameters ? parameters : null;

    private static void SetDefault(string key, float amount)
    {
        lock (SaveGame.Default)
            if (Node[key] is { NodeType: NodeType.Undefined } balance) balance.FloatValue = amount;
    }

    private static void Notify(MoneyTransactionInfo info, bool notifyWhenSuccess, string notEnough)
    {
        switch (info.result)
        {
            case TransactionResult.Success when !notifyWhenSuccess: break;
            case TransactionResult.Success: ToastMultiple.Show_L("thanh toan thanh cong", TextGroup.UI); break;
            case TransactionResult.NotEnough: ToastMultiple.Show_L(notEnough, TextGroup.UI); break;
            case TransactionResult.Cancel: ToastMultiple.Show_L("giao dich bi huy", TextGroup.UI); break;
            case TransactionResult.Error: ToastMultiple.Show_L("da co loi xay ra, thu lai sau", TextGroup.UI); break;
            default: Log.Error("Chưa code loại MoneyChangeResult này: " + info.result); break;
        }
    }
}
