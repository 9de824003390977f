namespace Vantoria.Content.Shop;

/// <summary>What stands for a pack where its goods are not listed. It shows nothing that is not among them.</summary>
internal static class PackPicture
{
    /// <summary>By how the ids of the packs begin.</summary>
    private static readonly (string Id, string Art)[] Kinds =
    [
        ("hot_sale", "item/pack_hero"), ("sale_pack_power", "item/pack_power"), ("sale_pack_drone", "item/pack_drone"),
        ("sale_pack_evolution", "item/pack_evolution"), ("sale_pack_gem", "item/pack_gems"),
    ];

    /// <summary>The ship of a pack that has one. None for a pack of an unknown kind.</summary>
    public static string? Of(string packId) => ShipIn(packId) is { } ship ? $"ship/{ship}"
        : Array.Find(Kinds, kind => packId.StartsWith(kind.Id, StringComparison.Ordinal)).Art;

    public static string? ShipIn(string packId) =>
        ShopPackIapTable.GetRowById(packId)?.ListItem.Find(item => GameItemTable.GetType(item.id) == GameItemType.Ship)?.id;
}
