using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>Table row for a booster. Its id is also the id of its game item.</summary>
public sealed class BoosterRow
{
    public string Id { get; init; } = "";
    public int PriceCoin { get => GameConfigLibrary.CeilGameDataModifier(field); init; }

    /// <summary>Campaign level that must be completed to unlock the booster.</summary>
    public int CampaignLevelRequired { get; init; }
}

public sealed class BoosterTable : SoTableOneId<BoosterTable, BoosterRow, string>
{
    protected internal override string InstancePath => "Database/Booster Table";

    public static int GetPriceCoin(string boosterId) => GetRowByIdWithLog(boosterId)?.PriceCoin ?? 0;

    public static int GetCampaignLevelRequired(string boosterId) => GetRowByIdWithLog(boosterId)?.CampaignLevelRequired ?? 999999;

    protected override string GetRowId(BoosterRow row) => row.Id;
}
