namespace Vantoria.Shop;

/// <summary>Awards VIP points for purchases, in proportion to the price. The price of <see cref="ReferenceProduct"/> earns two points.</summary>
public static class VipPoints
{
    public const string ReferenceProduct = "gem_2";

    private const float ReferenceFractionPerPoint = 0.5f;

    /// <summary>Awards the points for a purchase. Must be called in the save transaction that grants the purchased items.</summary>
    public static void PlusFor(ProductRow product)
    {
        Log.Info("Vip Point By Id: " + product.ProductId);
        var points = GetPoints(product.Price, ProductTable.GetPriceByProductId(ReferenceProduct));
        if (points == 0) return;
        VipDI.PlusPoint(points);
        Log.Info($"Tặng {points} vipPoint vì mua in-app");
    }

    /// <summary>Returns the VIP points for a price. The price of <see cref="ReferenceProduct"/>, passed as reference, earns two points.</summary>
    public static int GetPoints(float price, float reference)
    {
        if (price > 0f && MathF.Round(reference) is > 0f and var whole)
            return (int)Math.Round((double)(MathF.Round(price) / (whole * ReferenceFractionPerPoint)));
        Log.Error($"No VIP points granted: cannot compare a price of {price} with {reference} for \"{ReferenceProduct}\".");
        return 0;
    }
}
