namespace Vantoria.Shop;

/// <summary>The beginners' gift gives nothing at once: its days are claimed one by one.</summary>
public static class NewbieGiftProduct
{
    public const string Id = "newbie_gift";

    public static ProductGoods GoodsOf(string productId) => new([], PopupNewbieGift.ViewName, "buy")
    {
        name = Id, isOwned = NewbieGiftDI.Purchased, mark = NewbieGiftDI.SetPurchased,
    };
}
