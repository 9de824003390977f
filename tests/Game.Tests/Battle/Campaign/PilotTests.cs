using Vantoria.Pilot;

namespace Game.Tests.Battle.Campaign;

/// <summary>Plays a few battles with the autopilot. The program tests/Pilot can play all battles of the game.</summary>
public sealed class PilotTests
{
    [Theory]
    [InlineData(Mode.Campaign, 1)]
    [InlineData(Mode.Campaign, 65)]
    [InlineData(Mode.Boss, 1)]
    public void The_autopilot_with_average_skill_completes_battles(Mode mode, int level)
    {
        // Several deaths are allowed, because this test only looks for battles that are impossible or never end.
        const int MaxDeaths = 3;
        var result = Flight.Fly(new Order(mode, level, DifficultType.Easy, Seed: 1, Skill: 0.5f));
        Assert.Null(result.Fault);
        Assert.InRange(result.Deaths.Sum(), 0, MaxDeaths);
        Assert.InRange(result.Seconds.Sum(), 25f, 240f);
        Assert.True(result.Coins > 0);
    }

    [Fact]
    public void The_win_probability_is_calculated_from_the_players_lives_and_deaths_in_each_wave()
    {
        Assert.Equal(1f, Chance(1, [0, 0], [0, 0]));
        // Each array lists an attempt's deaths by wave. With 1 life, each wave is survived in one of two attempts: 0.5 * 0.5.
        Assert.Equal(0.25f, Chance(1, [1, 0], [0, 1]));
        Assert.Equal(0.75f, Chance(2, [1, 0], [0, 1]));
        Assert.Equal(0f, Chance(2, [2, 0], [3, 0]));

        static float Chance(int lives, params int[][] tries) =>
            new LevelReport(1, [.. tries.Select(deaths => new Outcome(deaths, [], lives, 1f, [1f, 1f], 0, 0.0, null))]).Chance;
    }
}
