using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>Table row for one VIP level. Level 0 has no row.</summary>
public sealed class VipRow
{
    public int Level { get; init; }

    public int PointRequired { get; init; }

    internal string RewardDataJson { get; init; } = "";
    internal string DailyRewardDataJson { get; init; } = "";
    internal string LinkIcon { get; init; } = "";

    public Sprite? Icon => field ??= Art.Find("Vip/Icon/" + LinkIcon);

    /// <summary>One-time reward for reaching the level.</summary>
    public List<GameItem> ListReward => field ??= ItemCell.ReadList(RewardDataJson);

    /// <summary>Items that the level adds to the daily reward.</summary>
    public List<GameItem> ListDailyReward => field ??= ItemCell.ReadList(DailyRewardDataJson);
}

/// <summary>The VIP levels in ascending order.</summary>
public sealed class VipTable : SoTableOneId<VipTable, VipRow, int>
{
    protected internal override string InstancePath => "Database/Vip Table";

    public static int CalculateLevelByPoint(int vipPoint)
    {
        var next = Rows.Find(row => row.PointRequired > vipPoint);
        return next is not null ? next.Level - 1 : Rows.LastOrDefault()?.Level ?? 0;
    }

    /// <summary>Returns the points and the next level's requirement, such as "150/300". At the last level, shows that level's requirement.</summary>
    public static string GetTextProgressByVipPoint(int vipPoint) => $"{vipPoint}/{NextRow(vipPoint)?.PointRequired}";

    /// <summary>Returns the points divided by the requirement of the next level, or of the last level once that is reached.</summary>
    public static float GetProgressToNextByVipPointNormal(int vipPoint) => NextRow(vipPoint) is { } next ? vipPoint / (float)next.PointRequired : 1f;

    /// <summary>Returns the progress from the current level to the next one, from 0 to 1.</summary>
    public static float GetProgressToNextByVipPoint(int vipPoint)
    {
        var level = CalculateLevelByPoint(vipPoint);
        if (GetRowById(level + 1) is not { } next) return 1f;
        var low = GetRowById(level)?.PointRequired ?? 0;
        return (vipPoint - low) / (float)(next.PointRequired - low);
    }

    public static Sprite? GetVipIcon(int vipLevel) => vipLevel == 0 ? Art.Find("Vip/Icon/Vip_0") : GetRowByIdWithLog(vipLevel)?.Icon;

    /// <summary>Returns the sum of the daily rewards of all levels up to the given one.</summary>
    public static List<GameItem> GetTotalDailyRewardToLevel(int toLevel)
    {
        var total = new List<GameItem>();
        for (var level = 1; level <= toLevel; level++)
            foreach (var item in GetRowByIdWithLog(level)?.ListDailyReward ?? [])
                total.AddItemMerge(item.Clone());
        return total;
    }

    protected override int GetRowId(VipRow row) => row.Level;

    /// <summary>Returns the next level, or the last level if the player has reached it.</summary>
    private static VipRow? NextRow(int vipPoint)
    {
        var level = CalculateLevelByPoint(vipPoint);
        return GetRowByIdWithLog(level + 1 <= Rows.Count ? level + 1 : level);
    }
}
