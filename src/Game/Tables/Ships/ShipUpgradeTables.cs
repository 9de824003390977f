using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>The price of raising a ship from the power level before to this one.</summary>
public sealed class ShipUpgradePowerRow
{
    public string ShipId { get; init; } = "";
    public int PowerLevel { get; init; }
    internal int Coin { get; init; }
    internal int Fragment { get; init; }
    public int RequiredCampaignLevel { get; init; }

    public PriceData_GameItem? PriceDataGameItem => field ??= ShipUpgradePrice.Of(GameItemIdCommon.coin, Coin, Fragment);
}

public sealed class ShipUpgradePowerTable : SoTableTwoId<ShipUpgradePowerTable, ShipUpgradePowerRow, string, int>
{
    protected internal override string InstancePath => "Database/Ship Upgrade Power Table";

    /// <summary>0 for a ship without rows.</summary>
    public static int GetMaxPowerLevel(string shipId) => GetDictRowById(shipId)?.Keys.Max() ?? 0;

    protected override void GetRowId(ShipUpgradePowerRow row, out string id1, out int id2) => (id1, id2) = (row.ShipId, row.PowerLevel);
}

/// <summary>The price of raising a ship's highest bullet level from the one before to this one.</summary>
public sealed class ShipUpgradeBulletRow
{
    public string ShipId { get; init; } = "";
    public int BulletLevel { get; init; }
    internal int Gem { get; init; }
    internal int Fragment { get; init; }

    /// <summary>The ship's own evolution stones, spent beside the price.</summary>
    public int EvolutionStone { get; init; }

    public int RequiredCampaignLevel { get; init; }

    public PriceData_GameItem? PriceDataGameItem => field ??= ShipUpgradePrice.Of(GameItemIdCommon.gem, Gem, Fragment);
}

public sealed class ShipUpgradeBulletTable : SoTableTwoId<ShipUpgradeBulletTable, ShipUpgradeBulletRow, string, int>
{
    protected internal override string InstancePath => "Database/Ship Upgrade Bullet Table";

    /// <summary>0 for a ship without rows.</summary>
    public static int GetMaxMaxBulletLevel(string shipId) => GetDictRowById(shipId)?.Keys.Max() ?? 0;

    protected override void GetRowId(ShipUpgradeBulletRow row, out string id1, out int id2) => (id1, id2) = (row.ShipId, row.BulletLevel);
}

/// <summary>The stones that take a ship from this evolution level to the next.</summary>
public sealed class ShipEvolutionLevelRow
{
    public string ShipId { get; init; } = "";
    public int EvolutionLevel { get; init; }
    public int EvolutionStoneRequired { get; init; }

    /// <summary>
    /// What the ship then does to a boss, its special included, as a multiple of what its guns alone do. It is measured at the highest power and
    /// gun level, since no other ship can evolve: the content check says when it is wrong.
    /// </summary>
    public float FirepowerAfter { get; init; } = 1f;
}

public sealed class ShipEvolutionLevelTable : SoTableTwoId<ShipEvolutionLevelTable, ShipEvolutionLevelRow, string, int>
{
    protected internal override string InstancePath => "Database/Ship Evolution Level";

    public static int GetEvolutionStoneRequired(string shipId, int evolutionLevel) =>
        GetRowByIdWithLog(shipId, evolutionLevel)?.EvolutionStoneRequired ?? 9999999;

    /// <summary>A multiple of what the guns alone do.</summary>
    public static float GetFirepower(string shipId, int evolutionLevel) =>
        GetRowById(shipId, Math.Min(evolutionLevel, GetMaxEvolutionLevel(shipId)) - 1)?.FirepowerAfter ?? 1f;

    /// <summary>The same for every ship.</summary>
    public static int GetMaxEvolutionLevel(string shipId) => 5;

    protected override void GetRowId(ShipEvolutionLevelRow row, out string id1, out int id2) => (id1, id2) = (row.ShipId, row.EvolutionLevel);
}

internal static class ShipUpgradePrice
{
    /// <summary>An upgrade costs either money or fragments; a row that asks for both or neither has no price.</summary>
    public static PriceData_GameItem? Of(string moneyId, int money, int fragment)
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
