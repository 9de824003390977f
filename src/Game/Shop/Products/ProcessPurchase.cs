using Nimbrel.SaveGameSystem;
using Nimbrel.UserEventHistorySystem;

namespace Vantoria.Shop;

/// <summary>The items that a product contains, with its name and icon.</summary>
/// <param name="items">Granted together, in one save transaction.</param>
/// <param name="where">Place in the game where the purchase was made, for the currency statistics.</param>
public sealed record ProductGoods(List<GameItem> items, string where, string reason)
{
    /// <summary>Localisation key of the product's name. Null to use the name of its first item.</summary>
    public string? name { get; init; }

    /// <summary>Number of days on which the items are granted; 0 if they are granted only once.</summary>
    public int days { get; init; }

    /// <summary>The product's icon. If null, the store shows the icon of the product's first item.</summary>
    public Sprite? icon { get; init; }

    /// <summary>True if the player already has the product, so that it cannot be bought now.</summary>
    public bool isOwned { get; init; }

    /// <summary>Records the purchase in the save, for example by unlocking the premium pass.</summary>
    public Action? mark { get; init; }

    /// <summary>True if this version of the game knows all of the items.</summary>
    internal bool IsKnown => items.TrueForAll(item => GameItemTable.GetType(item.id) != GameItemType.Null);
}

/// <summary>Finds and grants the items of each product. Features register their products at startup.</summary>
public static class ProcessPurchase
{
    private static readonly Dictionary<string, Func<string, ProductGoods?>> ofCategory = [], ofProduct = [], ofOverridingProduct = [];

    static ProcessPurchase() => Statics.OnReset(() =>
    {
        foreach (var handlers in (ReadOnlySpan<Dictionary<string, Func<string, ProductGoods?>>>)[ofCategory, ofProduct, ofOverridingProduct])
            handlers.Clear();
        onEachPurchase.Clear();
    });

    /// <summary>Called for every purchase, in the save transaction that grants its items.</summary>
    public static List<Action<ProductRow>> onEachPurchase { get; } = [];

    /// <param name="goodsOf">Returns the items for a product id, or null if the product is not for sale.</param>
    public static void Register(string category, Func<string, ProductGoods?> goodsOf) => ofCategory[category] = goodsOf;

    /// <summary>Registers the function that returns the items of a single product.</summary>
    /// <param name="overridesCategory">True if this function takes precedence over the function of the product's category.</param>
    public static void RegisterProduct(string productId, Func<string, ProductGoods?> goodsOf, bool overridesCategory = false) =>
        (overridesCategory ? ofOverridingProduct : ofProduct)[productId] = goodsOf;

    public static ProductGoods? GoodsOf(string productId)
    {
        var product = ProductTable.GetRowByProductId(productId);
        var id = product?.ProductId ?? productId;
        if (ofOverridingProduct.TryGetValue(id, out var goodsOf) || ofCategory.TryGetValue(product?.ProductCategory ?? "", out goodsOf)
            || ofProduct.TryGetValue(id, out goodsOf)) return goodsOf(id);
        Log.Error("Not code for process productId: " + productId);
        return null;
    }

    /// <summary>Grants the items of a paid purchase in one save transaction.</summary>
    /// <param name="end">Removes the purchase from the list of paid purchases, in the same transaction.</param>
    /// <returns>The items granted. Null after an error, which leaves the save unchanged.</returns>
    public static List<GameItem>? Process(string productId, Action end)
    {
        if (ProductTable.GetRowByProductId(productId) is not { } product || GoodsOf(productId) is not { } goods) return null;
        List<GameItem> got = [];
        return SafeCall.Run(() => SaveGame.Default.Change(() =>
        {
            if (!goods.IsKnown) throw new InvalidDataException($"\"{productId}\" contains an item that this version does not know.");
            end();
            got = GameItemDI.PlusListItem(goods.items, goods.where, goods.reason).listPlussed;
            goods.mark?.Invoke();
            UEHistory.PlusAmountToday(UEHLibrary.muaIAP, 1);
            foreach (var also in onEachPurchase) SafeCall.Run(also, product);
        })) ? got : null;
    }
}
