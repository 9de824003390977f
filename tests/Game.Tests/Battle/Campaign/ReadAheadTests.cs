using Game.Tests.Data;

namespace Game.Tests.Battle.Campaign;

/// <summary>Tests that a battle loads its files before it starts, to avoid stutter.</summary>
public sealed class ReadAheadTests
{
    [Fact]
    public void Textures_sounds_and_waves_are_loaded_before_a_battle_starts()
    {
        // Switching to a new resource folder clears the cache, so the battle has to load everything again.
        using var files = TestFiles.AddToGameFiles();
        using var fight = CampaignFight.ForOtherMode();
        var backend = new RecordingBackend();
        FrameRenderer.Backend = backend;
        var waves = CampaignBattleTable.GetListRowById(1);
        CampaignBattleTable.InitTable(
            [waves[0], new() { Level = 1, Wave = 2, MoveData = "lost", StatData = "lost", WaveTemplateName = waves[1].WaveTemplateName }]);
        GlobalVariable.campaignLevelSelected = 1;

        Scenes.Load("Campaign");
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        Assert.NotNull(Resources.Load<SoundDatabase>("Sound/Battle"));
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - allocated, 0, 10_000);
        Assert.All(["enemy/scout", "pickup/boom", "drone/drone_1"], picture => Assert.Contains(Art.Find(picture)!.Texture, backend.Textures));
        Assert.Contains("silhouette", backend.Shaders);
        fight.Host.Frame();
        Assert.Contains(fight.Host.Errors, error => error.EndsWith("BattleData/MoveData/lost"));
    }

    private sealed class RecordingBackend : IRenderBackend
    {
        public HashSet<Texture> Textures { get; } = [];

        public HashSet<string> Shaders { get; } = [];

        public void Draw(DrawList list) { }

        public void Prepare(Texture texture) => Textures.Add(texture);

        public void Prepare(string shader) => Shaders.Add(shader);
    }
}
