using Nimbrel.SaveGameObsSystem;

namespace Vantoria.OldSaves;

/// <summary>The difficulties on which a campaign level was won.</summary>
public sealed class CampaignLevelData
{
    private const string UnknownDifficult = "Chưa code độ khó này: ";

    public int level;
    public bool easyCompleted;
    public bool mediumCompleted;
    public bool hardCompleted;

    public bool completed => CountCompleted > 0;
    public int CountCompleted => (easyCompleted ? 1 : 0) + (mediumCompleted ? 1 : 0) + (hardCompleted ? 1 : 0);

    public bool GetCompleted(DifficultType difficult) =>
        difficult.ChooseFrom([easyCompleted, mediumCompleted, hardCompleted], UnknownDifficult);

    public void SetCompleted(DifficultType difficult, bool value)
    {
        switch (difficult)
        {
            case DifficultType.Easy: easyCompleted = value; break;
            case DifficultType.Medium: mediumCompleted = value; break;
            case DifficultType.Hard: hardCompleted = value; break;
            default: Log.Error(UnknownDifficult + difficult); break;
        }
    }
}

/// <summary>Legacy save data: the items that the player takes into campaign battles.</summary>
public sealed class CampaignLevelDM
{
    public List<string> listItemEquipped = [];
}

/// <summary>Reads and writes the campaign progress in the legacy save.</summary>
public static class CampaignLevelDI_OBS
{
    public const string udPath = "campaign_level";
    public const string urPath = "campaign_level";

    private static readonly OldDocument<CampaignLevelDM> Document = new(udPath, CreateDefaultData);
    private static readonly OldRows<CampaignLevelData> Levels = new(
        urPath, CreateDefaultCampaignLevelData, (data, id) => data.level = OldId.ToNumber(id));
    private static readonly LoginCache<int?> m_maxLevelCompletedCached = new();

    public static int GetEnergyOfLevel(int campaignLevel) => CampaignLevelDI.GetEnergyOfLevel(campaignLevel);

    public static CampaignLevelDM Load() => Document.Load();

    public static void Save(CampaignLevelDM dataModel) => Document.Save(dataModel);

    public static CampaignLevelDM CreateDefaultData() => new();

    public static CampaignLevelData CreateDefaultCampaignLevelData() => new();

    public static CampaignLevelData GetCampaignLevelDataFromRowUR(RowUR rowUR) => Levels.Read(rowUR);

    public static List<string> GetListItemEquipped() => Load().listItemEquipped;

    public static bool EquipItem(string itemId)
    {
        if (GetListItemEquipped().Contains(itemId))
        {
            Log.Info("Item này đã được trang bị từ trước rồi!");
            return false;
        }
        Document.Change(data => data.listItemEquipped.Add(itemId));
        return true;
    }

    public static void UnEquipItem(string itemId) => Document.Change(data => data.listItemEquipped.Remove(itemId));

    public static int GetMaxLevelCompleted()
    {
        if (m_maxLevelCompletedCached.TryGet(out var cachedLevel)) return cachedLevel.Value;
        var max = Levels.All.Select(Levels.Read).Where(data => data.completed).Select(data => data.level).DefaultIfEmpty().Max();
        return m_maxLevelCompletedCached.Set(max)!.Value;
    }

    public static int GetMaxLevelCanPlay() => GetMaxLevelCompleted() + 1;

    public static int GetTotalStarReached() => (int)Levels.All.Sum(row => row.amount);

    public static int GetTotalStarCanReach() => CampaignLevelDI.GetTotalStarCanReach();

    public static int GetStarReachedOfLevel(int level) => (int)(Levels.Find(OldId.ToId(level))?.amount ?? 0f);

    public static int CountLevel3Star() => Levels.All.Count(row => row.amount >= CompletedFlag.PerLevel);

    public static void SetLevelCompleted(int level, DifficultType difficult)
    {
        OldWins.Set(Levels, level, data => data.SetCompleted(difficult, true), data => data.CountCompleted);
        if (m_maxLevelCompletedCached.TryGet(out var cachedLevel) && cachedLevel < level) m_maxLevelCompletedCached.Set(level);
    }

    public static bool GetLevelCompleted(int level, DifficultType difficult) => Levels.Get(OldId.ToId(level))?.GetCompleted(difficult) ?? false;

    public static bool IsDifficultCompleted(int level, DifficultType difficult) => GetLevelCompleted(level, difficult);
}

/// <summary>Stores wins in the legacy save.</summary>
internal static class OldWins
{
    /// <summary>Marks a level as won. Stores the number of difficulties won in the amount field of the level's row.</summary>
    public static void Set<T>(OldRows<T> levels, int level, Action<T> setCompleted, Func<T, int> countCompleted) where T : class
    {
        var id = OldId.ToId(level);
        if (levels.Find(id) is { } row)
        {
            var data = levels.Read(row);
            setCompleted(data);
            row.amount = countCompleted(data);
            levels.Write(row, data);
            return;
        }
        var record = levels.Create("");
        setCompleted(record);
        levels.Insert(id, record);
    }
}
