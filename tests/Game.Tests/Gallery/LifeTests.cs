using Vantoria.Pilot;

namespace Game.Tests.Gallery;

/// <summary>Simulates a player's first days. For a month, run tests/Pilot with <c>life 30</c>.</summary>
public class LifeTests
{
    [Fact]
    public void A_simulated_player_who_taps_visible_buttons_makes_progress_without_errors()
    {
        var folder = Directory.CreateTempSubdirectory("vantoria-life-").FullName;
        var memory = new Memory();
        for (var day = 1; day <= 2; day++)
        {
            var diary = Life.LiveOneDay(folder, memory, day, minutes: 3, seed: 1);
            Assert.True(diary.Faults.Count == 0, $"Day {day}: {string.Join("\n", [.. diary.Faults, .. diary.Steps])}");
            Assert.NotEqual((0, 0), (diary.Wins, diary.Missions));
        }
        Directory.Delete(folder, recursive: true);
    }
}
