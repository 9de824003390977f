namespace Vantoria.Player;

/// <summary>Saved progress of an unlocked ship.</summary>
public sealed record ShipSgData(string shipId, int powerLevel, int maxBulletLevel, int evolutionLevel);

/// <summary>The player's ships and their levels. Unlocking and upgrading do not charge the player; callers do that.</summary>
public static class ShipDI
{
    public const string ship_key = "ship";
    public const string list_ship_data_key = "list_ship_data";
    public const string unlocked_key = HangarRecords.unlocked_key;
    public const string power_level_key = HangarRecords.power_level_key;
    public const string max_bullet_level_key = "max_bullet_level";
    public const string evolution_level_key = "evolution_level";

    public const string defaultShipId = "ship_1";
    public const int defaultPowerLevel = 1;
    public const int defaultMaxBulletLevel = 10;
    public const int defaultEvolutionLevel = 1;

    /// <summary>Id of the ship last selected for a battle. Not saved, so each session starts with the default ship.</summary>
    public static string shipIdSelected
    {
        get => selected;
        set
        {
            if (selected == value) return;
            selected = value;
            onSelectShip.Emit(value);
        }
    }

    /// <summary>Id of the selected ship, or of the default ship if the player lacks a ticket for the selected one.</summary>
    public static string shipIdToFly => CanFly(shipIdSelected) ? shipIdSelected : defaultShipId;

    private static readonly HangarRecords Ships = new(ship_key, list_ship_data_key, "Ship", id => ShipTable.DictRow.ContainsKey(id),
        (power_level_key, defaultPowerLevel), (max_bullet_level_key, defaultMaxBulletLevel), (evolution_level_key, defaultEvolutionLevel));

    private static string selected = defaultShipId;
    private static PerVipLevel<HashSet<string>> freeShips = new(FindFreeShips);

    static ShipDI() => Statics.OnReset(() => (selected, freeShips) = (defaultShipId, new(FindFreeShips)));

    /// <summary>Emits the id of a ship when it is selected.</summary>
    public static readonly Subject<string> onSelectShip = new();

    public static readonly Subject<string> onUnlockShip = new();

    /// <summary>Emits the id of a ship when its power level or its maximum bullet level has increased.</summary>
    public static readonly Subject<string> onUpgradeShip = new();

    public static readonly Subject<string> onEvolveShip = new();

    public static bool IsShipUnlocked(string shipId) => Ships.IsUnlocked(shipId);

    /// <summary>Returns the ids of the unlocked ships, in the order of unlocking.</summary>
    public static List<string> GetListShipUnlocked() => Ships.ListUnlocked();

    /// <summary>Returns the saved progress of a ship. Null if the save has no record of it.</summary>
    public static ShipSgData? GetShipDataUnlocked(string shipId) => Ships.Find(shipId) is null ? null
        : new(shipId, Ships.GetLevel(shipId, power_level_key), Ships.GetLevel(shipId, max_bullet_level_key), GetEvolutionLevel(shipId));

    public static bool UnlockShip(string shipId) => Ships.Unlock(shipId, HangarChange.UnlockShip, onUnlockShip);

    public static bool UpgradePowerLevel(string shipId) => Ships.Upgrade(
        shipId, power_level_key, ShipUpgradePowerTable.GetMaxPowerLevel(shipId), HangarChange.ShipPowerLevel, onUpgradeShip);

    public static bool UpgradeMaxBulletLevel(string shipId) => Ships.Upgrade(
        shipId, max_bullet_level_key, ShipUpgradeBulletTable.GetMaxMaxBulletLevel(shipId), HangarChange.ShipMaxBulletLevel, onUpgradeShip);

    public static bool Evolve(string shipId) => Ships.Upgrade(
        shipId, evolution_level_key, ShipEvolutionLevelTable.GetMaxEvolutionLevel(shipId), HangarChange.ShipEvolution, onEvolveShip);

    public static bool IsReachMaxPowerLevel(string shipId) =>
        Ships.GetLevel(shipId, power_level_key) >= ShipUpgradePowerTable.GetMaxPowerLevel(shipId);

    public static bool IsReachMaxBulletLevel(string shipId) =>
        Ships.GetLevel(shipId, max_bullet_level_key) >= ShipUpgradeBulletTable.GetMaxMaxBulletLevel(shipId);

    /// <summary>Returns the evolution level of a ship. 0 if the save has no record of it.</summary>
    public static int GetEvolutionLevel(string shipId) => Ships.GetLevel(shipId, evolution_level_key);

    public static bool IsReachMaxEvolutionLevel(string shipId) => GetEvolutionLevel(shipId) >= ShipEvolutionLevelTable.GetMaxEvolutionLevel(shipId);

    /// <summary>Returns the ids of the ships that need no ticket: the first ship, and more ships at higher VIP levels.</summary>
    public static IReadOnlySet<string> GetListShipUseFree() => freeShips.Value;

    public static bool IsUseFree(string shipId) => freeShips.Value.Contains(shipId);

    public static bool IsUseTicketUseShipFree(string ticketUseShipId) =>
        ShipTable.GetShipIdByTicketUseShipId(ticketUseShipId) is { Length: > 0 } shipId && IsUseFree(shipId);

    public static int GetTicketUseShipAmount(string shipId) =>
        ShipTable.GetTicketUseId(shipId) is { Length: > 0 } ticket ? (int)ItemStock.GetAmount(GameItemType.TicketUseShip, ticket) : 0;

    /// <summary>Returns true if the ship needs no ticket or the player has one for it.</summary>
    public static bool CanFly(string shipId) => IsUseFree(shipId) || GetTicketUseShipAmount(shipId) >= 1;

    /// <summary>Calls the action whenever <see cref="shipIdToFly"/> changes: through a selection, a ticket or a new VIP level.</summary>
    public static Disposable SubscribeToShipToFly(Action changed)
    {
        var lastShipId = shipIdToFly;
        return Disposables.Of(onSelectShip.Subscribe(_ => CallIfChanged()), ItemStock.onAmountChanged.Subscribe(_ => CallIfChanged()),
            VipDI.onVipPointChanged.Subscribe(_ => CallIfChanged()));

        void CallIfChanged()
        {
            if (lastShipId == shipIdToFly) return;
            lastShipId = shipIdToFly;
            changed();
        }
    }

    private static HashSet<string> FindFreeShips() =>
        [.. ShipTable.Rows.Take(VipDI.GetBenefitValueInt(VipBenefitLibrary.free_use_more_first_x_ship) + 1).Select(row => row.Id)];
}
