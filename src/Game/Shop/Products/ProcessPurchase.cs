using Nimbrel.SaveGameSystem;
using Nimbrel.UserEventHistorySystem;

namespace Vantoria.Shop;

/// <summary>What a product gives, and what it is called.</summary>
/// <param name="items">Granted at one moment.</param>
/// <param name="where">For the statistics of money, as the reason.</param>
public sealed record ProductGoods(List<GameItem> items, string where, string reason)
{
    /// <summary>The key of its name, in the group of names. Without one the store speaks of the first item.</summary>
    public string? name { get; init; }

    /// <summary>For how many days the items come; 0 when all come at once.</summary>
    public int days { get; init; }

    /// <summary>Without one the store shows that of the first item.</summary>
    public Sprite? icon { get; init; }

    /// <summary>The player has it for good, or still has it: it is not sold now.</summary>
    public bool isOwned { get; init; }

    /// <summary>What else the purchase changes in the save, at the same moment.</summary>
    public Action? mark { get; init; }

    /// <summary>Whether this version of the game can grant all of the items.</summary>
    internal bool IsKnown => items.TrueForAll(item => GameItemTable.GetType(item.id) != GameItemType.Null);
}

/// <summary>
/// Knows what each product gives. The features register that when the game starts, most by the category that their products have in
/// the catalogue.
/// </summary>
public static class ProcessPurchase
{
    private static readonly Dictionary<string, Func<string, ProductGoods?>> ofCategory = [], ofProduct = [], ofProductInAnyCategory = [];

    static ProcessPurchase() => Statics.OnReset(() =>
    {
        foreach (var known in (ReadOnlySpan<Dictionary<string, Func<string, ProductGoods?>>>)[ofCategory, ofProduct, ofProductInAnyCategory]) known.Clear();
        withEach.Clear();
    });

    /// <summary>What every purchase brings besides its goods, at the same moment.</summary>
    public static List<Action<ProductRow>> withEach { get; } = [];

    /// <param name="goodsOf">Asked with the product's id. None when no offer is sold as this product: then nobody can buy it.</param>
    public static void Register(string category, Func<string, ProductGoods?> goodsOf) => ofCategory[category] = goodsOf;

    /// <summary>For a product that is alone of its kind.</summary>
    /// <param name="inAnyCategory">Whatever category the catalogue gives it.</param>
    public static void RegisterProduct(string productId, Func<string, ProductGoods?> goodsOf, bool inAnyCategory = false) =>
        (inAnyCategory ? ofProductInAnyCategory : ofProduct)[productId] = goodsOf;

    public static ProductGoods? GoodsOf(string productId)
    {
        var product = ProductTable.GetRowByProductId(productId);
        var id = product?.ProductId ?? productId;
        if (ofProductInAnyCategory.TryGetValue(id, out var goodsOf) || ofCategory.TryGetValue(product?.ProductCategory ?? "", out goodsOf)
            || ofProduct.TryGetValue(id, out goodsOf)) return goodsOf(id);
        Log.Error("Not code for process productId: " + productId);
        return null;
    }

    /// <summary>
    /// Grants what was paid. The goods, the count that makes a payer of the player, and the end of the purchase are saved together.
    /// </summary>
    /// <param name="end">Forgets that the purchase is paid.</param>
    /// <returns>What the player got. Null if not everything could be granted; then nothing has changed.</returns>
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
            foreach (var also in withEach) SafeCall.Run(also, product);
        })) ? got : null;
    }
}
