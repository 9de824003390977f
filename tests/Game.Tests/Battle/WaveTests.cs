using Game.Tests.Data;

namespace Game.Tests.Battle;

/// <summary>Who comes in a wave, when, and when it is over.</summary>
public sealed class WaveTests : IDisposable
{
    private readonly Host host = new();
    private readonly List<string> events = [];

    public WaveTests()
    {
        Start.Install();
        Scenes.Load("battle", new SceneTemplate(() => BattleWorld.Build()));
        host.Frame();
        host.Listen(GlobalStream.Battle.onWaveStart, wave => events.Add($"{wave.Name} starts"));
        host.Listen(GlobalStream.Battle.onWaveEnd, wave => events.Add($"{wave.Name} ends"));
    }

    public void Dispose() => host.Dispose();

    /// <summary>All come from above the screen.</summary>
    private static (string, string)[] Files(params (string Id, float Delay)[] enemies) =>
    [
        ("BattleData/MoveData/w", $"[{string.Join(",", enemies.Select(x => $$"""{"moveDataType": 0, "delayStart": {{x.Delay}}, "durationMove": 1, "totalPaths": [{"x": 0, "y": 9}, {"x": 1, "y": 3}]}"""))}]"),
        ("BattleData/StatData/w", $"[{string.Join(",", enemies.Select(x => $$"""{"id": "{{x.Id}}", "dropData": {}, "hp": 5}"""))}]"),
    ];

    /// <summary>A wave that begins at once.</summary>
    private WaveSpawner Begin(string name = "wave", string dataName = "", bool skipsEmptySeconds = false, params SceneObject[] placed)
    {
        var spawner = new WaveSpawnerByDataName
        {
            dataName = dataName, delayStartSpawn = 0f, listAdditionalEnemy = [.. placed], skipsEmptySeconds = skipsEmptySeconds,
        };
        host.Add(new SceneObject(name) { spawner, new WaveEnder { waveSpawner = spawner } }.With([.. placed]));
        host.Frame();
        return spawner;
    }

    private bool Ends(WaveSpawner wave, float seconds = 5f) => host.RunUntil(() => wave.Object.Require<WaveEnder>().IsWaveEnded, seconds);

    private static SceneObject Enemy(string name, string tag = TagLibrary.Monster)
    {
        var stats = new ObjectAttribute { id = "scout" };
        var damageable = new ObjectDamageable { objectAttribute = stats };
        return new SceneObject(name, LayerLibrary.Enemy, tag)
        {
            stats, damageable, new CircleCollider { Radius = 0.3f },
            new EnemyInfo { enemyAttribute = stats, statData = new EnemyStatData { id = "scout", hp = 5f } },
            new EnemyDeadNormal { damageable = damageable, death = Vantoria.Content.Effects.Explosions.Small },
        };
    }

    [Fact]
    public void Each_enemy_comes_in_its_time_and_the_last_one_ends_the_wave()
    {
        using var files = TestFiles.AmongTheGames(Files(("scout", 0f), ("scout", 1f)));
        var wave = Begin(dataName: "w");
        host.Run(0.5);
        var first = Assert.Single(wave.ListEnemySpawned);
        Assert.Equal(5f, first.Require<ObjectAttribute>().ListAttribute.GetFillValue(AttributeId.Hp));
        first.Require<EnemyDead>().Dead(null);
        Assert.False(Ends(wave, 0.4f));
        host.Run(0.3);
        wave.ListEnemySpawned.Single(x => x.IsAlive()).Require<EnemyDead>().DeadSilent(null);
        Assert.True(Ends(wave, 0.5f));
        Assert.Equal(["wave starts", "wave ends"], events);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Whoever_clears_the_sky_need_not_wait_for_the_next_ones()
    {
        using var files = TestFiles.AmongTheGames(Files(("scout", 0f), ("scout", 9f), ("scout", 11f)));
        var wave = Begin(dataName: "w", skipsEmptySeconds: true);
        host.Run(3);
        Assert.Single(wave.ListEnemySpawned).Require<EnemyDead>().DeadSilent(null);
        host.Run(1);
        Assert.Equal(2, wave.ListEnemySpawned.Count);
        // The third keeps his distance as long as somebody is left to fight.
        host.Run(1);
        Assert.Equal(2, wave.ListEnemySpawned.Count);
        host.Run(1);
        Assert.Equal(3, wave.ListEnemySpawned.Count);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Nobody_waits_for_enemies_that_never_came_or_left_without_a_word()
    {
        Assert.True(Ends(Begin()));

        using var files = TestFiles.AmongTheGames(Files(("nobody knows", 0f), ("scout", 0f)));
        var wave = Begin(dataName: "w");
        host.Run(0.2);
        Assert.Contains("nobody knows", Assert.Single(host.Errors, x => x.Contains("template")));
        Assert.False(Ends(wave, 2f));
        Assert.Single(wave.ListEnemySpawned).Destroy();
        Assert.True(Ends(wave));
    }

    [Fact]
    public void Who_is_still_on_the_screen_holds_the_end_back()
    {
        var wave = Begin(placed: Enemy("placed"));
        var stranger = host.Add(Enemy("stranger"));
        host.Run(0.2);
        wave.listAdditionalEnemy[0].Require<EnemyDead>().Dead(null);
        Assert.False(Ends(wave, 2f));
        stranger.Require<EnemyDead>().Dead(null);
        Assert.True(Ends(wave, 0.3f));
    }

    [Fact]
    public void The_next_wave_starts_before_the_old_one_says_that_it_ended()
    {
        var first = Begin("first");
        first.Object.Require<WaveEnder>().onWaveEndOnce += _ => Begin("second");
        Assert.True(Ends(first));
        Assert.Equal(["first starts", "second starts", "first ends"], events);
    }

    [Fact]
    public void A_group_is_let_go_member_by_member()
    {
        var group = new SceneObject("group") { Enemy("left"), Enemy("right") };
        var released = new List<string>();
        var spawner = new WaveSpawnerByDataName { delayStartSpawn = 1f, listAdditionalEnemy = [group] };
        spawner.onStartAdditionEnemy += x => released.Add(x.Name);
        host.Add(new SceneObject("wave") { spawner, new WaveEnder { waveSpawner = spawner }, group });
        host.Run(0.9);
        Assert.Empty(released);
        host.Run(0.3);
        Assert.Equal(["left", "right"], released);
        foreach (var member in group.Children.ToArray()) member.Require<EnemyDead>().Dead(null);
        Assert.True(Ends(spawner));
    }

    [Fact]
    public void Each_difficulty_brings_its_own_guests_and_places_them_for_the_screen()
    {
        GlobalVariable.Battle.difficult = DifficultType.Medium;
        Scenes.Find<Camera>()!.Height *= 2f;
        var (easy, medium) = (new SceneObject("easy") { Enemy("easy one") }, new SceneObject("medium") { Enemy("medium one").Placed(3f, 4f) });
        var spawner = new WaveSpawnerByDataName { delayStartSpawn = 0f };
        host.Add(new SceneObject("wave") { spawner, new AddEnemyInContainerToWaveByDifficult { easyEnemyContainer = easy, mediumEnemyContainer = medium }, easy, medium });
        host.Frame();
        Assert.Equal("medium one", Assert.Single(spawner.listAdditionalEnemy).Name);
        Assert.Equal((false, true), (easy.Active, medium.Active));
        Assert.Equal(0f, Vector2.Distance(new Vector2(6f, 8f), medium.Children[0].Transform.Position), 0.001f);
    }
}
