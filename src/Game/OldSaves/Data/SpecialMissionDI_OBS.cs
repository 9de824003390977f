namespace Vantoria.OldSaves;

public sealed class SpecialMissionDM
{
    public string startTime = OldTime.Never(9, 15);
    public string missionItemId = "";
    public int currentLevel = 1;
    public int progress;

    public bool IsMissionStarted() => missionItemId.Length > 0;

    public bool IsMissionExpiration() => Clock.Now - OldTime.Read(startTime) > TimeSpan.FromDays(SpecialMissionDI_OBS.missionDuration);

    public bool IsCompleteAllLevel() => currentLevel > SpecialMissionTable.Rows.Count;

    public DateTime GetExpirationTime() => OldTime.Read(startTime).AddDays(SpecialMissionDI_OBS.missionDuration);
}

/// <summary>Reads and writes the special mission in the legacy save.</summary>
public static class SpecialMissionDI_OBS
{
    public const string udPath = "special_mission";

    /// <summary>Duration of a special mission in days.</summary>
    public const int missionDuration = SpecialMissionDI.missionDuration;

    public static readonly Subject onResetMission = new();

    /// <summary>Emits the new number of collected items.</summary>
    public static readonly Subject<int> onMissionProgressChanged = new();

    private static readonly OldDocument<SpecialMissionDM> Document = new(udPath, CreateDefaultData);

    public static SpecialMissionDM Load() => Document.Load();

    public static void Save(SpecialMissionDM dataModel) => Document.Save(dataModel);

    public static SpecialMissionDM CreateDefaultData() => new();

    /// <summary>Adds collected items, up to the number that the mission's current level requires.</summary>
    public static void PlusItem(int amount) => onMissionProgressChanged.Emit(Document.Change(data =>
        data.progress = (int)Math.Min((long)data.progress + amount, SpecialMissionTable.GetRequired(data.currentLevel))).progress);

    public static int GetProgress() => Load().progress;

    public static void ResetMission() => Document.Change(ResetMission);

    /// <summary>Starts a new mission in the record, without saving it. The new mission uses a different item than the previous one.</summary>
    public static void ResetMission(SpecialMissionDM dataModel)
    {
        var items = GameItemTable.Rows.FindAll(row => row.Type == GameItemType.SpecialMission && row.Id != dataModel.missionItemId);
        if (items.Count > 0) dataModel.missionItemId = items[Rng.Range(0, items.Count)].Id;
        dataModel.startTime = OldTime.Write(Clock.Now);
        (dataModel.progress, dataModel.currentLevel) = (0, 1);
        onResetMission.Emit();
    }

    public static bool IsMissionExpiration() => Load().IsMissionExpiration();

    public static bool IsMissionStarted() => Load().IsMissionStarted();

    public static bool IsMissionRunning() => Load() is var data && data.IsMissionStarted() && !data.IsMissionExpiration();

    public static bool IsCompleteAllLevel() => Load().IsCompleteAllLevel();

    public static void CompleteCurrentLevelAndResetIfExpiration()
    {
        if (IsCompleteAllLevel()) return;
        Document.Change(data =>
        {
            (data.currentLevel, data.progress) = (data.currentLevel + 1, 0);
            if (VipDI.GetBenefitValue(VipBenefitLibrary.remove_wait_time_next_special_mission) > 0f || data.IsMissionExpiration()) ResetMission(data);
        });
    }

    /// <summary>True if the campaign progress allows the mission. Reads the current save instead of the legacy one.</summary>
    public static bool IsCanStartMission() => SpecialMissionDI.IsCanStartMission;

    public static DateTime GetStartTime() => OldTime.Read(Load().startTime);

    public static DateTime GetExpirationTime() => Load().GetExpirationTime();

    public static bool CanReceiveReward() => Load() is var data && !data.IsCompleteAllLevel()
        && data.progress >= SpecialMissionTable.GetRequired(data.currentLevel);
}
