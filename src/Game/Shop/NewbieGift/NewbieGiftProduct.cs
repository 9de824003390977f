namespace Vantoria.Shop;

/// <summary>The newbie gift as a store product. It grants nothing at once, since its days are claimed one by one.</summary>
public static class NewbieGiftProduct
{
    public const string Id = "newbie_gift";

    public static ProductGoods GoodsOf(string productId) => new([], PopupNewbieGift.ViewName, "buy")
    {
        name = Id, isOwned = NewbieGiftDI.Purchased, mark = NewbieGiftDI.SetPurchased,
    };
}
