namespace Vantoria.Content.Shop;

/// <summary>Chooses a pack's image: the ship that the pack contains, or else the image for the pack's kind.</summary>
internal static class PackPicture
{
    /// <summary>Pictures, which must show only items from the pack. <c>Id</c> is the prefix of all pack ids of one kind.</summary>
    private static readonly (string Id, string Art)[] Kinds =
    [
        ("hot_sale", "item/pack_hero"), ("sale_pack_power", "item/pack_power"), ("sale_pack_drone", "item/pack_drone"),
        ("sale_pack_evolution", "item/pack_evolution"), ("sale_pack_gem", "item/pack_gems"),
    ];

    /// <summary>Returns the name of the sprite for a pack. Null if the pack's kind is unknown.</summary>
    public static string? FindArt(string packId) => FindShipId(packId) is { } ship ? $"ship/{ship}"
        : Array.Find(Kinds, kind => packId.StartsWith(kind.Id, StringComparison.Ordinal)).Art;

    public static string? FindShipId(string packId) =>
        ShopPackIapTable.GetRowById(packId)?.ListItem.Find(item => GameItemTable.GetType(item.id) == GameItemType.Ship)?.id;
}
