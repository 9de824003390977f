using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>Price of raising a ship's power level to <see cref="PowerLevel"/>.</summary>
public sealed class ShipUpgradePowerRow
{
    public string ShipId { get; init; } = "";
    public int PowerLevel { get; init; }
    internal int Coin { get; init; }
    internal int Fragment { get; init; }
    public int RequiredCampaignLevel { get; init; }

    public PriceData_GameItem? PriceDataGameItem => field ??= ShipUpgradePrice.Create(GameItemIdCommon.coin, Coin, Fragment);
}

public sealed class ShipUpgradePowerTable : SoTableTwoId<ShipUpgradePowerTable, ShipUpgradePowerRow, string, int>
{
    protected internal override string InstancePath => "Database/Ship Upgrade Power Table";

    /// <summary>Returns the ship's highest power level, or 0 if the ship has no rows.</summary>
    public static int GetMaxPowerLevel(string shipId) => GetDictRowById(shipId)?.Keys.Max() ?? 0;

    protected override void GetRowId(ShipUpgradePowerRow row, out string id1, out int id2) => (id1, id2) = (row.ShipId, row.PowerLevel);
}

/// <summary>Price of raising a ship's maximum bullet level to <see cref="BulletLevel"/>.</summary>
public sealed class ShipUpgradeBulletRow
{
    public string ShipId { get; init; } = "";
    public int BulletLevel { get; init; }
    internal int Gem { get; init; }
    internal int Fragment { get; init; }

    /// <summary>Number of this ship's evolution stones that the upgrade costs, in addition to gems or fragments.</summary>
    public int EvolutionStone { get; init; }

    public int RequiredCampaignLevel { get; init; }

    public PriceData_GameItem? PriceDataGameItem => field ??= ShipUpgradePrice.Create(GameItemIdCommon.gem, Gem, Fragment);
}

public sealed class ShipUpgradeBulletTable : SoTableTwoId<ShipUpgradeBulletTable, ShipUpgradeBulletRow, string, int>
{
    protected internal override string InstancePath => "Database/Ship Upgrade Bullet Table";

    /// <summary>Returns the bullet level after all upgrades. 0 if the ship has no rows.</summary>
    public static int GetMaxMaxBulletLevel(string shipId) => GetDictRowById(shipId)?.Keys.Max() ?? 0;

    protected override void GetRowId(ShipUpgradeBulletRow row, out string id1, out int id2) => (id1, id2) = (row.ShipId, row.BulletLevel);
}

/// <summary>Row with the number of evolution stones that a ship needs to evolve from <see cref="EvolutionLevel"/> to the next level.</summary>
public sealed class ShipEvolutionLevelRow
{
    public string ShipId { get; init; } = "";
    public int EvolutionLevel { get; init; }
    public int EvolutionStoneRequired { get; init; }
}

public sealed class ShipEvolutionLevelTable : SoTableTwoId<ShipEvolutionLevelTable, ShipEvolutionLevelRow, string, int>
{
    protected internal override string InstancePath => "Database/Ship Evolution Level";

    public static int GetEvolutionStoneRequired(string shipId, int evolutionLevel) =>
        GetRowByIdWithLog(shipId, evolutionLevel)?.EvolutionStoneRequired ?? 9999999;

    /// <summary>Returns the highest evolution level, which is the same for all ships.</summary>
    public static int GetMaxEvolutionLevel(string shipId) => 5;

    protected override void GetRowId(ShipEvolutionLevelRow row, out string id1, out int id2) => (id1, id2) = (row.ShipId, row.EvolutionLevel);
}

internal static class ShipUpgradePrice
{
    /// <summary>Returns a price in money or fragments. Null if the row contains both or neither.</summary>
    public static PriceData_GameItem? Create(string moneyId, int money, int fragment)
    {
        switch (money, fragment)
        {
            case ( >= 1, 0): return new PriceData_GameItem { gameItemId = moneyId, amount = GameConfigLibrary.CeilGameDataModifier(money) };
            case (0, >= 1): return new PriceData_GameItem { gameItemId = GameItemIdCommon.fragment, amount = fragment };
        }
        Log.Error("Chưa code TH ship upgrade power dùng nhiều loại giá!");
        return null;
    }
}
