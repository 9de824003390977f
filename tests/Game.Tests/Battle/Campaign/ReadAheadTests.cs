using Game.Tests.Data;

namespace Game.Tests.Battle.Campaign;

/// <summary>What a battle needs is there when it begins: a file that is first read in the middle of a fight stops it.</summary>
public sealed class ReadAheadTests
{
    [Fact]
    public void Pictures_sounds_and_waves_are_read_before_anybody_flies()
    {
        // Nothing of theirs is read yet.
        using var files = TestFiles.AmongTheGames();
        using var fight = CampaignFight.OfOtherMode();
        var reader = new Reader();
        FrameRenderer.Backend = reader;
        var waves = CampaignBattleTable.GetListRowById(1);
        CampaignBattleTable.InitTable([waves[0], new() { Level = 1, Wave = 2, MoveData = "lost", StatData = "lost", WaveTemplateName = waves[1].WaveTemplateName }]);
        GlobalVariable.campaignLevelSelected = 1;

        Scenes.Load("Campaign");
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        Assert.NotNull(Resources.Load<SoundDatabase>("Sound/Battle"));
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - allocated, 0, 10_000);
        Assert.All(["enemy/scout", "pickup/boom", "drone/drone_1"], picture => Assert.Contains(Art.Find(picture)!.Texture, reader.Asked));
        Assert.Contains("silhouette", reader.Shaders);
        fight.Host.Frame();
        Assert.Contains(fight.Host.Errors, error => error.EndsWith("BattleData/MoveData/lost"));
    }

    private sealed class Reader : IRenderBackend
    {
        public HashSet<Texture> Asked { get; } = [];

        public HashSet<string> Shaders { get; } = [];

        public void Draw(DrawList list) { }

        public void Prepare(Texture texture) => Asked.Add(texture);

        public void Prepare(string shader) => Shaders.Add(shader);
    }
}
