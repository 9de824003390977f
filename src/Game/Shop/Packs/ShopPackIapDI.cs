using Nimbrel.SaveGameSystem;

namespace Vantoria.Shop;

/// <summary>Stores when each pack was offered and bought, and finds the packs that are available now.</summary>
public static class ShopPackIapDI
{
    public const string shop_pack_iap_key = "shop_pack_iap";

    /// <summary>Emits the id of a pack when it is bought.</summary>
    public static readonly Subject<string> onPackPurchased = new();

    private static SGNode Packs => SaveGame.Default[shop_pack_iap_key]["list_pack_data"];

    /// <summary>Returns the pack's record, or null if it was neither offered nor bought.</summary>
    public static PackSgData? GetPackSgData(string packId) => Packs.TryGetChild(out var pack, packId) ? Read(pack) : null;

    public static bool IsPackRunning(string packId) => GetPackSgData(packId) is { IsRunning: true };

    /// <summary>Starts the pack's offer. Called when the player first sees the pack.</summary>
    public static void StartPackIfNotRunning(string packId)
    {
        lock (SaveGame.Default)
        {
            var pack = GetPackSgData(packId) ?? new PackSgData(packId);
            if (pack.IsRunning || ShopPackIapTable.GetRowByIdWithLog(packId) is not { } row) return;
            pack.Start(TimeSpan.FromHours(row.Duration));
            var node = Packs[packId];
            node["is_started"].BoolValue = pack.isStarted;
            node["start_time"].DateTimeValue = pack.StartTime;
            node["expiration_time"].DateTimeValue = pack.ExpirationTime;
        }
    }

    public static void SetPackPurchased(string packId)
    {
        Packs[packId]["purchase_time"].DateTimeValue = Clock.Now;
        onPackPurchased.Emit(packId);
    }

    public static string? GetStarterPackIdAvailable() => PackChoice.Starter(GetPackSgData);

    public static string? GetSalePackPackIdAvailable() => PackChoice.Sale(Packs.Select(Read));

    public static string? GetHotSalePackIdAvailable() => PackChoice.Hot(GetPackSgData);

    private static PackSgData Read(SGNode pack)
    {
        var start = pack["start_time"].GetPastDateTime();
        return new(pack.Key)
        {
            isStarted = pack["is_started"].BoolValue,
            StartTime = start,
            // Calculate the end, because the stored end is wrong if GetPastDateTime has corrected the start.
            ExpirationTime = start.AddHours(ShopPackIapTable.GetRowById(pack.Key)?.Duration ?? 0),
            PurchaseTime = pack["purchase_time"].GetPastDateTime(),
        };
    }
}
