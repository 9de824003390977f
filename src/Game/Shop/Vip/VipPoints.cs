namespace Vantoria.Shop;

/// <summary>VIP points are earned by paying: two for each time that a purchase costs as much as the reference product.</summary>
public static class VipPoints
{
    public const string ReferenceProduct = "gem_2";

    private const float PartOfReference = 0.5f;

    /// <summary>Part of each purchase.</summary>
    public static void PlusFor(ProductRow product)
    {
        Log.Info("Vip Point By Id: " + product.ProductId);
        var points = Of(product.Price, ProductTable.GetPriceByProductId(ReferenceProduct));
        if (points == 0) return;
        VipDI.PlusPoint(points);
        Log.Info($"Tặng {points} vipPoint vì mua in-app");
    }

    /// <summary>Prices count as whole numbers, and every half is rounded to the even one.</summary>
    public static int Of(float price, float reference)
    {
        if (price > 0f && MathF.Round(reference) is > 0f and var whole)
            return (int)Math.Round((double)(MathF.Round(price) / (whole * PartOfReference)));
        Log.Error($"No VIP points: a price of {price} against {reference} for \"{ReferenceProduct}\".");
        return 0;
    }
}
