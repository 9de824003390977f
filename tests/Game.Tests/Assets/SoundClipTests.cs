namespace Game.Tests.Assets;

public class SoundClipTests
{
    private const int Nearby = 200;

    [Theory]
    [InlineData("Battle")]
    [InlineData("UI")]
    [InlineData("Music")]
    public void No_sound_clicks_as_it_begins_ends_or_goes_round(string database)
    {
        using var host = new Host();
        var faults = new List<string>();
        foreach (var sound in Resources.Load<SoundDatabase>("Sound/" + database)!.Sounds)
            foreach (var clip in sound.Clips)
            {
                var samples = clip.Load();
                var goesRound = database == "Music" || sound.Name.EndsWith("Loop");
                for (var side = 0; side < samples.Channels; side++)
                {
                    int At(int frame) => samples.Data[(frame + clip.Frames) % clip.Frames * samples.Channels + side];
                    int Step(int frame) => Math.Abs(At(frame) - At(frame - 1));
                    if (goesRound && Step(0) > 2 * Enumerable.Range(1, Nearby).Max(i => Math.Max(Step(i), Step(-i)))) faults.Add($"{clip} clicks at its seam");
                    if (!goesRound && Math.Abs(At(0)) > 160) faults.Add($"{clip} begins with a jump to {At(0)}");
                    if (!goesRound && Math.Abs(At(-1)) > 60) faults.Add($"{clip} is cut off at {At(-1)}");
                }
            }
        Assert.Empty(faults);
        Assert.Empty(host.Errors);
    }
}
