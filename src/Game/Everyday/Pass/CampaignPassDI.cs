using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>What the player has bought and claimed in one chapter of the campaign pass.</summary>
public sealed record CampaignPassChapterSgData(
    int chapter, bool premiumUnlocked, List<int> listNormalRewardReceived, List<int> listPremiumRewardReceived);

/// <summary>The campaign pass: rewards for campaign stars. The premium pass adds extra rewards.</summary>
public static class CampaignPassDI
{
    public const string campaign_pass_key = "campaign_pass";
    public const string list_chapter_data_key = "list_chapter_data";
    public const string premium_unlocked_key = "premium_unlocked";
    public const string list_normal_reward_received_key = "list_normal_reward_received";
    public const string list_premium_reward_received_key = "list_premium_reward_received";

    /// <summary>Last chapter that the player can view. Claiming all free rewards unlocks the next one.</summary>
    public static int MaxChapterCanView => Chapters
        .Where(record => Received(record, list_normal_reward_received_key).Count >= CampaignPassLevelTable.GetNumberOfLevels(ChapterOf(record)))
        .Select(record => ChapterOf(record) + 1).DefaultIfEmpty().Max() is var next and > 1 ? next : 1;

    private static SGNode Chapters => SaveGame.Default[campaign_pass_key][list_chapter_data_key];

    public static CampaignPassChapterSgData GetPassUrDM(int chapter) => Chapters.TryGetChild(chapter, out var record)
        ? new(chapter, record.TryGetChild(premium_unlocked_key, out var premium) && premium.BoolValue,
            Received(record, list_normal_reward_received_key), Received(record, list_premium_reward_received_key))
        : new(chapter, false, [], []);

    /// <summary>Returns the player's total number of campaign stars. It is the same for every chapter.</summary>
    public static int GetPassProgress(int chapter) => CampaignLevelDI.GetTotalStarReached();

    /// <summary>Marks a reward as claimed. Returns false if it was already claimed.</summary>
    public static bool MarkRewardReceived(int chapter, int level, bool isPremium)
    {
        lock (SaveGame.Default)
        {
            var received = Chapters[chapter][isPremium ? list_premium_reward_received_key : list_normal_reward_received_key];
            if (!received.HasChildValue(level))
            {
                received.AddChildValue(level);
                return true;
            }
        }
        Log.Error("Ủa sao đã nhận rồi mà: " + level);
        return false;
    }

    public static void UnlockPremium(int chapter) => Chapters[chapter][premium_unlocked_key].BoolValue = true;

    private static int ChapterOf(SGNode record) => int.Parse(record.Key, System.Globalization.CultureInfo.InvariantCulture);

    private static List<int> Received(SGNode record, string key) =>
        record.TryGetChild(key, out var levels) ? [.. levels.Select(level => level.IntValue)] : [];
}
