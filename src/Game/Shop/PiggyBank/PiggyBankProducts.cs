namespace Vantoria.Shop;

/// <summary>The gems that a full piggy bank holds.</summary>
public static class PiggyBankProducts
{
    public static ProductGoods? GoodsOf(string productId) => PiggyBankTable.GetRowByIapProductId(productId) is { } row
        ? new([new(GameItemIdCommon.gem, row.Gem)], PopupPiggyBankMain.viewName, $"buy piggy bank {row.Level}")
        {
            isOwned = PiggyBankDI.IsPurchased && PiggyBankDI.CurrentLevel == row.Level,
            mark = () =>
            {
                // The money may come late, when the bank has moved on and another one fills.
                if (PiggyBankDI.CurrentLevel == row.Level) PiggyBankDI.UpdateDataAfterPurchasedCurrentLevel();
            },
        }
        : null;
}
