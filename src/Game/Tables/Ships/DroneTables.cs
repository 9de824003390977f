using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>Table row for a drone. The drone's id is also the id of its game item.</summary>
public sealed class DroneRow
{
    private Sprite? iconCached;

    public string Id { get; init; } = "";
    internal string LinkIcon { get; init; } = "";
    public int Star { get; init; }
    public string Tier { get; init; } = "";

    /// <summary>Price of the drone in drone tickets, in addition to the coins.</summary>
    public int DroneTicket { get; init; }

    public int Coin { get => GameConfigLibrary.CeilGameDataModifier(field); init; }

    /// <summary>Price of the drone in fragments, as an alternative to coins and tickets.</summary>
    public int Fragment { get; init; }

    public string NameEn { get; init; } = "";

    public string Name => GameItemTable.GetName(Id);

    public Sprite? Icon => iconCached ??= Art.Find("drone/icon/" + LinkIcon);

    /// <summary>The icon, or null if it has not been loaded yet.</summary>
    public Sprite? IconCached => iconCached;

    public Color TierColor => GameDataTable.Tier.ColorOf(Tier);
}

/// <summary>The drones in the order in which they can be unlocked.</summary>
public sealed class DroneTable : SoTableOneId<DroneTable, DroneRow, string>
{
    protected internal override string InstancePath => "Database/Drone Table";

    public static Sprite? GetIcon(string id) => GetRowById(id)?.Icon;

    public static string GetName(string id) => GameItemTable.GetName(id);

    /// <summary>Returns the drone's index in the table, or -1 if the id is unknown.</summary>
    public static int GetIndex(string id) => DictRow.IndexOf(id);

    public static string GetNameEn(string droneId) => GetRowByIdWithLog(droneId)?.NameEn ?? "";

    public static Template? GetDroneTemplate(string droneId)
    {
        var path = "Drone/" + droneId;
        var template = Resources.Load<Template>(path);
        if (template is null) Log.Error("Không tìm thấy drone với path: " + path);
        return template;
    }

    protected override string GetRowId(DroneRow row) => row.Id;
}

/// <summary>Price of one power upgrade of a drone: either coins and tickets, or fragments.</summary>
public sealed class DroneUpgradeRow
{
    public string Id { get; init; } = "";
    public int DroneTicket { get; init; }
    public int Coin { get => GameConfigLibrary.CeilGameDataModifier(field); init; }
    public int Fragment { get; init; }
}

public sealed class DroneUpgradeTable : SoTableOneId<DroneUpgradeTable, DroneUpgradeRow, string>
{
    protected internal override string InstancePath => "Database/Drone Upgrade Table";

    protected override string GetRowId(DroneUpgradeRow row) => row.Id;
}
