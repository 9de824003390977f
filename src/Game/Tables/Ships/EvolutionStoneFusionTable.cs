using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>Table row with the possible results of fusing evolution stones of one kind.</summary>
public sealed class EvolutionStoneFusionRow
{
    private OrderedDictionary<string, float>? dictResultCached;

    public string EvolutionStoneId { get; init; } = "";

    /// <summary>Price in coins. <see cref="GameConfigLibrary.gameDataModifier"/> scales rewards, but not this price.</summary>
    public int Price { get; init; }

    internal string ListResult { get; init; } = "";
    internal string LuckyMaterialId { get; init; } = "";

    /// <summary>Probability in percent of each resulting stone. An empty id stands for a failed fusion.</summary>
    public OrderedDictionary<string, float> DictResult
    {
        get
        {
            if (dictResultCached is null) CacheDictResult();
            return dictResultCached!;
        }
    }

    /// <summary>Ids of optional items that make a successful fusion more likely.</summary>
    public List<string> ListLuckyMaterialId => field ??= [LuckyMaterialId, GameItemIdCommon.droneTicket, GameItemIdCommon.fragment];

    public void CacheDictResult()
    {
        var results = new OrderedDictionary<string, float>();
        foreach (var result in Resources.ParseJson(ListResult).EnumerateArray())
            results.Add(result.Require("id").GetString()!, result.Require("ratio").GetSingle());
        var noResultPercent = 100f - results.Values.Sum();
        if (noResultPercent > 0f) results.Add("", noResultPercent);
        dictResultCached = results;
    }
}

public sealed class EvolutionStoneFusionTable : SoTableOneId<EvolutionStoneFusionTable, EvolutionStoneFusionRow, string>
{
    protected internal override string InstancePath => "Database/Evolution Stone Fusion";

    public static OrderedDictionary<string, float>? GetResult(string id) => GetRowByIdWithLog(id)?.DictResult;

    public static List<string>? GetListLuckyMaterialId(string id) => GetRowByIdWithLog(id)?.ListLuckyMaterialId;

    public static int GetPrice(string id) => GetRowByIdWithLog(id)?.Price ?? int.MaxValue;

    protected override string GetRowId(EvolutionStoneFusionRow row) => row.EvolutionStoneId;
}
