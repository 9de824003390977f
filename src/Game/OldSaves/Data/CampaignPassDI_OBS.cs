using Nimbrel.SaveGameObsSystem;

namespace Vantoria.OldSaves;

/// <summary>The campaign pass of one chapter: its claimed rewards, and whether the premium rewards are unlocked.</summary>
public sealed class CampaignPassUrDM
{
    public List<int> listNormalRewardReceived = [];
    public List<int> listPremiumRewardReceived = [];
    public bool premiumUnlocked;

    public int chapter { get; set; }
}

/// <summary>Reads and writes the campaign pass in the legacy save.</summary>
public static class CampaignPassDI_OBS
{
    public const string urCategory = "campaign_pass";

    private static readonly OldRows<CampaignPassUrDM> Chapters = new(urCategory, () => new(), (data, id) => data.chapter = OldId.ToNumber(id));

    public static CampaignPassUrDM CreateUrDmDefault(int chapter) => new() { chapter = chapter };

    public static CampaignPassUrDM GetUrDmFromRowUR(RowUR rowUR) => Chapters.Read(rowUR);

    public static RowUR? GetRowUrForce(int chapter) => Chapters.FindOrInsert(OldId.ToId(chapter));

    public static CampaignPassUrDM GetPassUrDM(int chapter) => Chapters.GetOrNew(OldId.ToId(chapter));

    /// <summary>Marks a reward as claimed. Returns false if it was already claimed.</summary>
    public static bool MarkRewardReceived(int chapter, int level, bool isPremium)
    {
        if (GetReceivedLevels(GetPassUrDM(chapter)).Contains(level))
        {
            Log.Error("Ủa sao đã nhận rồi mà: " + level);
            return false;
        }
        Chapters.Change(OldId.ToId(chapter), data => GetReceivedLevels(data).Add(level));
        return true;

        List<int> GetReceivedLevels(CampaignPassUrDM data) => isPremium ? data.listPremiumRewardReceived : data.listNormalRewardReceived;
    }

    public static void UnlockPremium(int chapter) => Chapters.Change(OldId.ToId(chapter), data => data.premiumUnlocked = true);

    /// <summary>Returns the pass progress from the current save. Legacy records do not contain it.</summary>
    public static int GetPassProgress(int chapter) => CampaignPassDI.GetPassProgress(chapter);

    public static int MaxChapterCanView() => Chapters.All.Select(Chapters.Read)
        .Where(data => data.listNormalRewardReceived.Count >= CampaignPassLevelTable.GetNumberOfLevels(data.chapter))
        .Select(data => data.chapter + 1).Append(1).Max();
}
