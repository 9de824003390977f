using System.Globalization;
using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

public sealed class ProductRow
{
    public string ProductId { get; init; } = "";
    public ProductType ProductType { get; init; }

    /// <summary>The product's id in the external store.</summary>
    public string ProductSlug { get; init; } = "";

    public float Price { get; init; }

    /// <summary>Determines which registered handler grants the product's items.</summary>
    public string ProductCategory { get; init; } = "";
}

/// <summary>Everything that is sold for real money. Product ids are case-insensitive.</summary>
public sealed class ProductTable : SoTable<ProductTable, ProductRow>
{
    public const string currencyUnit = "$";
    public const string isoCurrencyCode = "USD";

    protected internal override string InstancePath => "Database/Product Table";

    public static ProductRow? GetRowByProductId(string productId) =>
        Rows.Find(row => row.ProductId.Equals(productId, StringComparison.OrdinalIgnoreCase));

    public static ProductRow? GetFirstRowByProductSlug(string productSlug) =>
        Rows.Find(row => row.ProductSlug.Equals(productSlug, StringComparison.OrdinalIgnoreCase));

    public static string? GetProductSlug(string productId) => GetRowByProductId(productId)?.ProductSlug;

    public static string? GetProductCategory(string productId) => GetRowByProductId(productId)?.ProductCategory;

    public static string? GetFirstProductId(string productSlug) => GetFirstRowByProductSlug(productSlug)?.ProductId;

    public static List<string> GetListProductId(ProductType type) => [.. Rows.Where(row => row.ProductType == type).Select(row => row.ProductId)];

    public static List<string> GetListProductSlug(ProductType type) => [.. Rows.Where(row => row.ProductType == type).Select(row => row.ProductSlug)];

    /// <summary>Returns the product's price, or -1 for an unknown product.</summary>
    public static float GetPriceByProductId(string productId)
    {
        if (GetRowByProductId(productId) is { } row) return row.Price;
        Log.Error("Product id does not exist in the database: " + productId);
        return -1f;
    }

    /// <param name="reverseCurrencyUnit">True for "$4.99", false for "4.99$".</param>
    public static string GetPriceText(float price, bool thousandsSeparator = true, bool reverseCurrencyUnit = false)
    {
        var number = price.ToString(thousandsSeparator ? "#,##0.##" : "0.##", CultureInfo.InvariantCulture);
        return (reverseCurrencyUnit ? currencyUnit + number : number + currencyUnit).Trim();
    }

    public static string GetPriceTextByProductId(string productId, bool thousandsSeparator = true, bool reverseCurrencyUnit = false) =>
        GetPriceText(GetPriceByProductId(productId), thousandsSeparator, reverseCurrencyUnit);
}
