using Nimbrel.SaveGameObsSystem;

namespace Vantoria.OldSaves;

/// <summary>Legacy record of when a pack was offered and bought.</summary>
public sealed class PackUrDM : IPackRecord
{
    public bool isStarted;
    public string startTime = OldTime.Never(9, 15, 20);
    public string expirationTime = OldTime.Never(9, 15, 20, days: 1);
    public string purchaseTime = OldTime.Never(10, 15, 20);

    public string packId { get; set; } = "";
    public DateTime StartTime { get => OldTime.Read(startTime); set => startTime = OldTime.Write(value); }
    public DateTime ExpirationTime { get => OldTime.Read(expirationTime); set => expirationTime = OldTime.Write(value); }
    public DateTime PurchaseTime { get => OldTime.Read(purchaseTime); set => purchaseTime = OldTime.Write(value); }

    bool IPackRecord.isStarted { get => isStarted; set => isStarted = value; }
}

/// <summary>Reads and writes the limited-time packs in the legacy save.</summary>
public static class ShopPackIapDI_OBS
{
    public const string urCategory = "shop_pack_iap";

    /// <summary>Emits the pack's id after a purchase.</summary>
    public static readonly Subject<string> onPackPurchased = new();

    private static readonly OldRows<PackUrDM> Packs = new(urCategory, () => new(), (pack, id) => pack.packId = id);

    public static PackUrDM CreatePackUrDmDefault(string packId) => new() { packId = packId };

    public static PackUrDM GetPackUrDmFromUR(RowUR rowUR) => Packs.Read(rowUR);

    public static PackUrDM? GetPackUrDM(string packId) => Packs.Get(packId);

    public static RowUR? GetRowUrForce(string packId) => Packs.FindOrInsert(packId);

    public static void SetPackPurchased(string packId)
    {
        Packs.Change(packId, pack => pack.SetPurchased());
        onPackPurchased.Emit(packId);
    }

    /// <summary>Starts a pack's offer, unless it is already running or the pack is unknown.</summary>
    public static void StartPackIfNotRunning(string packId)
    {
        if (GetRowUrForce(packId) is { } stored && !Packs.Read(stored).IsRunning && ShopPackIapTable.GetRowByIdWithLog(packId) is { } row)
            Packs.Change(packId, pack => pack.Start(TimeSpan.FromHours(row.Duration)));
    }

    public static string? GetStarterPackIdAvailable() => PackChoice.Starter(GetPackUrDM);

    public static string? GetSalePackPackIdAvailable() => PackChoice.Sale(Packs.All.Select(Packs.Read));

    public static string? GetHotSalePackIdAvailable() => PackChoice.Hot(GetPackUrDM);

    /// <summary>Returns the pack whose offer ended last, by expiry or purchase. Null if there is none.</summary>
    public static PackUrDM? FindPackStopLatest(List<PackUrDM> listPackUrDm, out DateTime stopTimeLatest)
    {
        var latest = listPackUrDm.MaxBy(pack => pack.StopTime);
        stopTimeLatest = latest?.StopTime ?? default;
        return latest;
    }
}
