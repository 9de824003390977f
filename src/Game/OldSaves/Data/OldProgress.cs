namespace Vantoria.OldSaves;

/// <summary>A daily mission in the older store, which kept its rows under "daily_mission".</summary>
public sealed class DailyMissionUserData
{
    public bool receivedReward;
    public float progress;

    public string dailyMissionId { get; set; } = "";
}

/// <summary>An achievement in the older store, which kept its rows under "achievement".</summary>
public sealed class AchievementUserData
{
    public int receivedRewardToLevel;
    public float progress;

    public string achievementId { get; set; } = "";
}

/// <summary>The missions of a day: the older document "daily_mission".</summary>
public sealed class DailyMissionDM
{
    public bool receivedRewardFinal;
    public List<string> listMission = [];
}
