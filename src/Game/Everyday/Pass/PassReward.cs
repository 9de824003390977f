using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Claims the rewards of the campaign pass.</summary>
public static class PassReward
{
    public static ReceiveStatus StatusOf(CampaignPassLevelRow row, CampaignPassChapterSgData chapter, bool isPremium)
    {
        if (isPremium && !chapter.premiumUnlocked) return ReceiveStatus.CannotReceive;
        if ((isPremium ? chapter.listPremiumRewardReceived : chapter.listNormalRewardReceived).Contains(row.Level)) return ReceiveStatus.Received;
        return CampaignPassDI.GetPassProgress(row.Chapter) < row.Required ? ReceiveStatus.CannotReceive : ReceiveStatus.CanReceive;
    }

    /// <summary>Claims a reward. Returns the items granted, or null if it cannot be claimed.</summary>
    public static List<GameItem>? Collect(int chapter, int level, bool isPremium)
    {
        return SaveGame.Default.Change(() =>
        {
            if (CampaignPassLevelTable.GetRowByIdWithLog(chapter, level) is not { } row) return null;
            if (StatusOf(row, CampaignPassDI.GetPassUrDM(chapter), isPremium) != ReceiveStatus.CanReceive) return null;
            if (!CampaignPassDI.MarkRewardReceived(chapter, level, isPremium)) return null;
            var reward = CampaignPassLevelTable.GetReward(chapter, level, isPremium)!;
            var reason = isPremium ? "collect premium reward" : "collect normal reward";
            return GameItemDI.PlusItem(reward.id, reward.amount, "popup campaign pass", reason).listPlussed;
        });
    }

    /// <summary>Total number of stars at which the pass reaches its next level.</summary>
    public static int NextGoal
    {
        get
        {
            var stars = CampaignLevelDI.GetTotalStarReached();
            return (CampaignPassLevelTable.Rows.Find(row => row.Required > stars) ?? CampaignPassLevelTable.Rows.LastOrDefault())?.Required ?? 0;
        }
    }

    /// <summary>True if any visible chapter has a reward that can be claimed.</summary>
    public static bool IsAnyClaimable() => IsAnyClaimableIn(_ => true);

    /// <summary>True if any visible chapter accepted by <paramref name="match"/> has a reward that can be claimed.</summary>
    public static bool IsAnyClaimableIn(Predicate<int> match)
    {
        var last = CampaignPassDI.MaxChapterCanView;
        return CampaignPassChapterTable.Rows.Exists(row =>
            row.Chapter <= last && match(row.Chapter) && IsAnyClaimable(CampaignPassDI.GetPassUrDM(row.Chapter)));
    }

    private static bool IsAnyClaimable(CampaignPassChapterSgData chapter) => CampaignPassLevelTable.GetListRowById(chapter.chapter)
        .Exists(row => StatusOf(row, chapter, false) == ReceiveStatus.CanReceive || StatusOf(row, chapter, true) == ReceiveStatus.CanReceive);
}
