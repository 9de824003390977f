using Game.Tests.Battle.Campaign;
using Vantoria.Missions;

namespace Game.Tests.Everyday;

public sealed class MissionsInBattleTests
{
    [Fact]
    public void Only_enemies_killed_by_the_player_count_towards_missions_and_achievements()
    {
        using var fight = CampaignFight.ForOtherMode();
        foreach (var row in DailyMissionTable.Rows) row.Motor!.StartMotor();
        AchievementDI.StartAllAchievementMotor();
        fight.Begin(level: 1);
        fight.Until(() => Scenes.Find<EnemyDead>() is not null, "somebody comes");
        fight.Kill(killer: null);
        fight.WinThrough();
        var killed = fight.Battle.battleStatus.totalEnemyKilled;
        Assert.Equal((killed, killed), (DailyMissionDI.GetProgress("daily_kill_1"), AchievementDI.GetProgress("achie_kill")));
        Assert.Equal((1f, 1f, 6f, 6f), (DailyMissionDI.GetProgress("daily_enter_campaign"), AchievementDI.GetProgress("achie_win"),
            DailyMissionDI.GetProgress("daily_wave_1"), AchievementDI.GetProgress("achie_wave")));
    }
}
