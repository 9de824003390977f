using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

public sealed class CampaignPassChapterRow
{
    public int Chapter { get; init; }

    /// <summary>Id of the store product that unlocks the premium rewards.</summary>
    public string PremiumIapId { get; init; } = "";

    internal string LinkIcon { get; init; } = "";

    /// <summary>
    /// Base number of gems that the player receives for buying the premium pass. Multiplied by <see cref="GameConfigLibrary.gameDataModifier"/>.
    /// </summary>
    public int BonusGemAmount { get; init; }

    public Sprite? Icon => field ??= Art.Find("CampaignPass/Icon/" + LinkIcon);

    public List<GameItem> ListBonus => field ??= [ItemCell.ScaleMoney(new GameItem(GameItemIdCommon.gem, BonusGemAmount))];
}

public sealed class CampaignPassChapterTable : SoTableOneId<CampaignPassChapterTable, CampaignPassChapterRow, int>
{
    protected internal override string InstancePath => "Database/Campaign Pass Chapter Table";

    public static Sprite? GetIcon(int chapter) => GetRowByIdWithLog(chapter)?.Icon;

    public static CampaignPassChapterRow? GetRowByPremiumIapId(string productId) =>
        FindRow(row => row.PremiumIapId == productId, "CampaignPassChapterTable cannot found row by premiumIapId: ", productId);

    protected override int GetRowId(CampaignPassChapterRow row) => row.Chapter;
}

/// <summary>One level of a chapter's campaign pass, reached with a given number of stars.</summary>
public sealed class CampaignPassLevelRow
{
    public int Chapter { get; init; }
    public int Level { get; init; }

    /// <summary>Total number of campaign stars needed to reach this level of the pass.</summary>
    public int Required { get; init; }

    internal int NormalRewardGemAmount { get; init; }
    internal int PremiumRewardGemAmount { get; init; }

    public GameItem NormalReward => ItemCell.ScaleMoney(new GameItem(GameItemIdCommon.gem, NormalRewardGemAmount));
    public GameItem PremiumReward => ItemCell.ScaleMoney(new GameItem(GameItemIdCommon.gem, PremiumRewardGemAmount));
}

public sealed class CampaignPassLevelTable : SoTableTwoId<CampaignPassLevelTable, CampaignPassLevelRow, int, int>
{
    protected internal override string InstancePath => "Database/Campaign Pass Level Table";

    public static GameItem? GetReward(int chapter, int level, bool isPremium)
    {
        var row = GetRowByIdWithLog(chapter, level);
        return isPremium ? row?.PremiumReward : row?.NormalReward;
    }

    public static int GetTotalPremiumRewardOfChapter(int chapter) => (int)GetListRowByIdWithLog(chapter).Sum(row => row.PremiumReward.amount);

    public static int GetNumberOfLevels(int chapter) => GetListRowByIdWithLog(chapter).Count;

    protected override void GetRowId(CampaignPassLevelRow row, out int id1, out int id2) => (id1, id2) = (row.Chapter, row.Level);
}
