namespace Game.Tests.Assets;

public class SoundClipTests
{
    private const int NearbyFrames = 200;

    [Theory]
    [InlineData("Battle")]
    [InlineData("UI")]
    [InlineData("Music")]
    public void Sounds_start_end_and_loop_without_audible_clicks(string database)
    {
        using var host = new Host();
        var faults = new List<string>();
        foreach (var sound in Resources.Load<SoundDatabase>("Sound/" + database)!.Sounds)
            foreach (var clip in sound.Clips)
            {
                var samples = clip.Load();
                var isLoop = database == "Music" || sound.Name.EndsWith("Loop");
                for (var side = 0; side < samples.Channels; side++)
                {
                    int At(int frame) => samples.Data[(frame + clip.Frames) % clip.Frames * samples.Channels + side];
                    int Step(int frame) => Math.Abs(At(frame) - At(frame - 1));
                    if (isLoop && Step(0) > 2 * Enumerable.Range(1, NearbyFrames).Max(i => Math.Max(Step(i), Step(-i))))
                        faults.Add($"{clip} clicks at its loop point");
                    if (!isLoop && Math.Abs(At(0)) > 160) faults.Add($"{clip} starts with a jump to {At(0)}");
                    if (!isLoop && Math.Abs(At(-1)) > 60) faults.Add($"{clip} ends abruptly at {At(-1)}");
                }
            }
        Assert.Empty(faults);
        Assert.Empty(host.Errors);
    }
}
