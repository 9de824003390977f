using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

public sealed class CampaignLevelRow
{
    public int Level { get; init; }

    /// <summary>Total number of stars that the player needs to unlock the level's medium difficulty.</summary>
    public int MediumRequiredStar { get; init; }

    public int HardRequiredStar { get; init; }
    public int EasyReward { get => GameConfigLibrary.CeilGameDataModifier(field); init; }
    public int MediumReward { get => GameConfigLibrary.CeilGameDataModifier(field); init; }
    public int HardReward { get => GameConfigLibrary.CeilGameDataModifier(field); init; }

    /// <summary>Id of an additional item for the first win. Given only if a boss was killed.</summary>
    public string BossReward { get; init; } = "";

    public int BossRewardAmount { get => GameItemExtension.IsMoneyId(BossReward) ? GameConfigLibrary.CeilGameDataModifier(field) : field; init; }
    internal string FirstWinRewardJson { get; init; } = "";

    /// <summary>Items for the first win, with their amounts multiplied by <see cref="GameConfigLibrary.gameDataModifier"/>.</summary>
    public List<GameItem> ListFirstWinReward => field ??= ReadFirstWinReward();

    public int GetRewardByDifficult(DifficultType difficult) =>
        difficult.ChooseFrom([EasyReward, MediumReward, HardReward], "Chưa code với độ khó: ");

    private List<GameItem> ReadFirstWinReward()
    {
        var items = GameItemParser.ListFromJson(FirstWinRewardJson) ?? [];
        foreach (var item in items) item.amount = GameConfigLibrary.CeilGameDataModifier(item.amount);
        return items;
    }
}

public sealed class CampaignLevelTable : SoTableOneId<CampaignLevelTable, CampaignLevelRow, int>
{
    protected internal override string InstancePath => "Database/Campaign Level Table";

    public static CampaignLevelRow? GetRowByIdLog(int level) => DictRow.Find(level, "Không tìm thấy row với id: ");

    public static List<GameItem>? GetListFirstWinReward(int campaignLevel) => GetRowByIdLog(campaignLevel)?.ListFirstWinReward;

    public static int GetRewardByDifficult(int level, DifficultType difficult) => GetRowByIdLog(level)?.GetRewardByDifficult(difficult) ?? 0;

    protected override int GetRowId(CampaignLevelRow row) => row.Level;
}

/// <summary>Table row with drop probabilities of evolution stones, in percent, for a range of campaign levels.</summary>
public sealed class CampaignDropRateEvolutionStoneRow
{
    public int FromLevel { get; init; }
    public int ToLevel { get; init; }
    public float Other { get; init; }
    public float MiniBoss { get; init; }
    public float Boss { get; init; }
}

public sealed class CampaignDropRateEvolutionStoneTable : SoTable<CampaignDropRateEvolutionStoneTable, CampaignDropRateEvolutionStoneRow>
{
    protected internal override string InstancePath => "Database/Campaign Drop Rate Evolution Stone";
}
