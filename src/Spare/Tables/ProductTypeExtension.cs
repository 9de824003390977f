/*
 * Converts product type names by exact, case-sensitive match and throws for other text, so callers
 * get no fallback value.
 */
namespace GameDataTable;

public static class ProductTypeExtension
{
    public static ProductType FromString(string text) => text switch
    {
        "consumable" => ProductType.Consumable,
        "non_consumable" => ProductType.NonConsumable,
        "subscription" => ProductType.Subscription,
        _ => throw new ArgumentException("Không có loại product type này: " + text),
    };
}
