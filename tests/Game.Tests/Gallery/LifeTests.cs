using Vantoria.Pilot;

namespace Game.Tests.Gallery;

/// <summary>The first days of somebody who lives in the game. <c>Pilot life 30</c> tells of a month.</summary>
public class LifeTests
{
    [Fact]
    public void Somebody_can_live_in_the_game_by_tapping_what_he_sees()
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
