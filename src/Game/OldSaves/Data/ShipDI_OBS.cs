using Nimbrel.SaveGameObsSystem;

namespace Vantoria.OldSaves;

public sealed class ShipData
{
    public string shipId = "";
    public int powerLevel = ShipDI.defaultPowerLevel;
    public int maxBulletLevel = ShipDI.defaultMaxBulletLevel;
}

/// <summary>Reads and writes the ships in the legacy save.</summary>
public static class ShipDI_OBS
{
    public const string category = "game_item/ship";
    public const string defaultShipId = "ship_1";
    public static string shipIdSelected = defaultShipId;

    public static readonly Subject<string> onUnlockShip = new();
    public static readonly Subject<string> onUpgradeShip = new();

    private static readonly OldRows<ShipData> Rows = new(category, () => new(), (ship, id) => ship.shipId = id);
    private static readonly OldHangar<ShipData> Ships = new(Rows, "Ship", id => ShipTable.DictRow.ContainsKey(id), onUnlockShip, onUpgradeShip);

    static ShipDI_OBS() => Statics.OnReset(() => shipIdSelected = defaultShipId);

    public static List<string> GetListShipUnlocked() => Rows.Ids;

    public static ShipData? GetShipDataUnlocked(string shipId) => Rows.Get(shipId);

    public static ShipData GetShipDataFromRowUR(RowUR rowUr) => Rows.Read(rowUr);

    public static bool IsShipUnlocked(string shipId) => Rows.Find(shipId) is not null;

    public static bool UnlockShip(string shipId) => Ships.Unlock(shipId);

    public static bool UpgradePowerLevel(string shipId) =>
        Ships.Upgrade(shipId, ship => ref ship.powerLevel, ShipUpgradePowerTable.GetMaxPowerLevel(shipId));

    public static bool UpgradeMaxBulletLevel(string shipId) =>
        Ships.Upgrade(shipId, ship => ref ship.maxBulletLevel, ShipUpgradeBulletTable.GetMaxMaxBulletLevel(shipId), "bullet");

    /// <summary>Returns the ships that can be used without a ticket at the player's VIP level.</summary>
    public static IReadOnlySet<string> GetListShipUseFree() => ShipDI.GetListShipUseFree();

    public static bool IsUseFree(string shipId) => ShipDI.IsUseFree(shipId);

    public static int GetTicketUseShipAmount(string shipId) => ShipDI.GetTicketUseShipAmount(shipId);
}
