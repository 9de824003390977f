namespace Vantoria.OldSaves;

/// <summary>A daily mission in the legacy save. Stored as a row of the category "daily_mission".</summary>
public sealed class DailyMissionUserData
{
    public bool receivedReward;
    public float progress;

    public string dailyMissionId { get; set; } = "";
}

/// <summary>An achievement in the legacy save. Stored as a row of the category "achievement".</summary>
public sealed class AchievementUserData
{
    public int receivedRewardToLevel;
    public float progress;

    public string achievementId { get; set; } = "";
}

/// <summary>The missions of one day in the legacy save. Stored as the document "daily_mission".</summary>
public sealed class DailyMissionDM
{
    public bool receivedRewardFinal;
    public List<string> listMission = [];
}
