namespace Vantoria.Shop;

/// <summary>The store product for the newbie gift. Its rewards are claimed later, day by day.</summary>
public static class NewbieGiftProduct
{
    public const string Id = "newbie_gift";

    public static ProductGoods GoodsOf(string productId) => new([], PopupNewbieGift.ViewName, "buy")
    {
        name = Id, isOwned = NewbieGiftDI.Purchased, mark = NewbieGiftDI.SetPurchased,
    };
}
