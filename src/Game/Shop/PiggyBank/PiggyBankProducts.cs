namespace Vantoria.Shop;

/// <summary>Defines the items granted for buying a full piggy bank.</summary>
public static class PiggyBankProducts
{
    public static ProductGoods? GoodsOf(string productId) => PiggyBankTable.GetRowByIapProductId(productId) is { } row
        ? new([new(GameItemIdCommon.gem, row.Gem)], PopupPiggyBankMain.viewName, $"buy piggy bank {row.Level}")
        {
            isOwned = PiggyBankDI.IsPurchased && PiggyBankDI.CurrentLevel == row.Level,
            mark = () =>
            {
                // The payment can complete late, when the bank is already at another level.
                if (PiggyBankDI.CurrentLevel == row.Level) PiggyBankDI.UpdateDataAfterPurchasedCurrentLevel();
            },
        }
        : null;
}
