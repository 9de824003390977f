using Vantoria.Pilot;

namespace Game.Tests.Battle.Campaign;

/// <summary>A small sample of what the autopilot does with all levels: "dotnet run --project tests/Pilot" plays the rest.</summary>
public sealed class PilotTests
{
    [Theory]
    [InlineData(Mode.Campaign, 1)]
    [InlineData(Mode.Campaign, 65)]
    [InlineData(Mode.Boss, 1)]
    public void A_typical_player_sees_the_end_of_the_battle(Mode mode, int level)
    {
        // One flight says little about a level; this is only to find walls, and battles without end.
        const int MaxDeaths = 3;
        var flown = Flight.Fly(new Order(mode, level, DifficultType.Easy, Seed: 1, Skill: 0.5f));
        Assert.Null(flown.Fault);
        Assert.InRange(flown.Deaths.Sum(), 0, MaxDeaths);
        Assert.InRange(flown.Seconds.Sum(), 25f, 240f);
        Assert.True(flown.Coins > 0);
    }

    [Fact]
    public void Few_lives_and_many_deaths_make_a_win_unlikely()
    {
        Assert.Equal(1f, Chance(1, [0, 0], [0, 0]));
        // Each wave is survived every other time.
        Assert.Equal(0.25f, Chance(1, [1, 0], [0, 1]));
        Assert.Equal(0.75f, Chance(2, [1, 0], [0, 1]));
        Assert.Equal(0f, Chance(2, [2, 0], [3, 0]));

        static float Chance(int lives, params int[][] tries) =>
            new LevelReport(1, [.. tries.Select(deaths => new Outcome(deaths, [], lives, 1f, [1f, 1f], 0, 0.0, null))]).Chance;
    }
}
