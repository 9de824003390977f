namespace Vantoria.OldSaves;

public sealed class VipDM
{
    public int point;
    public List<int> listLevelReceivedReward = [];
    public string lastTimeReceiveDailyReward = OldTime.Never(9, 15);
    public int pointIncreaseInDay;
    public string timePointIncreaseInDay = OldTime.Never(9, 5, 10);

    public DateTime LastTimeReceiveDailyReward
    {
        get => OldTime.Read(lastTimeReceiveDailyReward);
        set => lastTimeReceiveDailyReward = OldTime.Write(value);
    }

    public DateTime TimePointIncreaseInDay { get => OldTime.Read(timePointIncreaseInDay); set => timePointIncreaseInDay = OldTime.Write(value); }
}

/// <summary>Reads and writes the VIP points in the legacy save.</summary>
public static class VipDI_OBS
{
    public const string udPath = "vip";

    /// <summary>Emits the new number of VIP points.</summary>
    public static readonly Subject<int> onVipPointChanged = new();

    private static readonly OldDocument<VipDM> Document = new(udPath, CreateDefaultData);
    private static readonly LoginCache<int?> currentVipLevelCached = new();

    public static VipDM Load() => Document.Load();

    public static void Save(VipDM dataModel) => Document.Save(dataModel);

    public static VipDM CreateDefaultData() => new();

    public static int GetCurrentPoint() => Load().point;

    public static int GetCurrentLevel() => currentVipLevelCached.TryGet(out var cachedLevel)
        ? cachedLevel.Value
        : currentVipLevelCached.Set(VipTable.CalculateLevelByPoint(GetCurrentPoint()))!.Value;

    public static void PlusPoint(int point)
    {
        var total = Document.Change(data =>
        {
            ResetTimePointIncreaseInDayIfNotToday(data);
            data.point += point;
            data.pointIncreaseInDay += point;
        }).point;
        currentVipLevelCached.Set(VipTable.CalculateLevelByPoint(total));
        onVipPointChanged.Emit(total);
    }

    public static void ResetTimePointIncreaseInDayIfNotToday(VipDM dataModel)
    {
        if (dataModel.TimePointIncreaseInDay.Date == Clock.Today) return;
        dataModel.TimePointIncreaseInDay = Clock.Now;
        dataModel.pointIncreaseInDay = 0;
    }

    /// <summary>Returns the VIP level that determines today's daily reward. Points earned today only count from tomorrow.</summary>
    public static int GetLevelReceiveDailyRewardToday()
    {
        var data = Load();
        return VipTable.CalculateLevelByPoint(data.point - (data.TimePointIncreaseInDay.Date == Clock.Today ? data.pointIncreaseInDay : 0));
    }

    public static void SetReceivedDailyRewardToday() => Document.Change(data => data.LastTimeReceiveDailyReward = Clock.Now);

    public static bool IsReceivedDailyRewardToday() => Load().LastTimeReceiveDailyReward.Date == Clock.Today;

    /// <summary>Marks the reward of a level as claimed. Returns false if it was already claimed.</summary>
    public static bool MarkLevelReceivedReward(int level)
    {
        if (IsLevelReceivedReward(level)) return false;
        Document.Change(data => data.listLevelReceivedReward.Add(level));
        return true;
    }

    public static List<int> GetListLevelReceivedReward() => Load().listLevelReceivedReward;

    public static bool IsLevelReceivedReward(int vipLevel) => GetListLevelReceivedReward().Contains(vipLevel);

    public static float GetBenefitValue(string benefitId) => VipBenefitTable.GetTotalBenefitValue(benefitId, GetCurrentLevel());

    public static int GetBenefitValueInt(string benefitId) => (int)GetBenefitValue(benefitId);
}
