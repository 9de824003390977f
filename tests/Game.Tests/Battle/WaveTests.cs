using Game.Tests.Data;

namespace Game.Tests.Battle;

/// <summary>Tests which enemies a wave spawns, when they are spawned, and when the wave ends.</summary>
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

    /// <summary>Returns the data files of a wave whose enemies all enter from above the screen.</summary>
    private static (string, string)[] CreateWaveFiles(params (string Id, float Delay)[] enemies) =>
    [
        ("BattleData/MoveData/w", $"[{string.Join(",", enemies.Select(x =>
            $$"""{"moveDataType": 0, "delayStart": {{x.Delay}}, "durationMove": 1, "totalPaths": [{"x": 0, "y": 9}, {"x": 1, "y": 3}]}"""))}]"),
        ("BattleData/StatData/w", $"[{string.Join(",", enemies.Select(x => $$"""{"id": "{{x.Id}}", "dropData": {}, "hp": 5}"""))}]"),
    ];

    private WaveSpawner StartWave(string name = "wave", string dataName = "", params SceneObject[] placed)
    {
        var spawner = new WaveSpawnerByDataName { dataName = dataName, delayStartSpawn = 0f, listAdditionalEnemy = [.. placed] };
        host.Add(new SceneObject(name) { spawner, new WaveEnder { waveSpawner = spawner } }.With([.. placed]));
        host.Frame();
        return spawner;
    }

    private bool EndsWithin(WaveSpawner wave, float seconds = 5f) => host.RunUntil(() => wave.Object.Require<WaveEnder>().IsWaveEnded, seconds);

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
    public void A_wave_ends_when_its_last_enemy_has_been_spawned_and_destroyed()
    {
        using var files = TestFiles.AddToGameFiles(CreateWaveFiles(("scout", 0f), ("scout", 1f)));
        var wave = StartWave(dataName: "w");
        host.Run(0.5);
        var first = Assert.Single(wave.ListEnemySpawned);
        Assert.Equal(5f, first.Require<ObjectAttribute>().ListAttribute.GetFillValue(AttributeId.Hp));
        first.Require<EnemyDead>().Dead(null);
        Assert.False(EndsWithin(wave, 0.4f));
        host.Run(0.3);
        wave.ListEnemySpawned.Single(x => x.IsAlive()).Require<EnemyDead>().DeadSilent(null);
        Assert.True(EndsWithin(wave, 0.5f));
        Assert.Equal(["wave starts", "wave ends"], events);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Enemies_spawn_after_their_own_delays_even_if_the_screen_is_empty()
    {
        using var files = TestFiles.AddToGameFiles(CreateWaveFiles(("scout", 0f), ("scout", 4f)));
        var wave = StartWave(dataName: "w");
        host.Run(1);
        Assert.Single(wave.ListEnemySpawned).Require<EnemyDead>().DeadSilent(null);
        host.Run(2.8);
        Assert.Single(wave.ListEnemySpawned);
        host.Run(0.4);
        Assert.Equal(2, wave.ListEnemySpawned.Count);
    }

    [Fact]
    public void A_wave_does_not_wait_for_enemies_that_failed_to_spawn_or_were_removed()
    {
        Assert.True(EndsWithin(StartWave()));

        using var files = TestFiles.AddToGameFiles(CreateWaveFiles(("nobody knows", 0f), ("scout", 0f)));
        var wave = StartWave(dataName: "w");
        host.Run(0.2);
        Assert.Contains("nobody knows", Assert.Single(host.Errors, x => x.Contains("template")));
        Assert.False(EndsWithin(wave, 2f));
        Assert.Single(wave.ListEnemySpawned).Destroy();
        Assert.True(EndsWithin(wave));
    }

    [Fact]
    public void A_wave_does_not_end_while_an_enemy_is_on_screen()
    {
        var wave = StartWave(placed: Enemy("placed"));
        var stranger = host.Add(Enemy("stranger"));
        host.Run(0.2);
        wave.listAdditionalEnemy[0].Require<EnemyDead>().Dead(null);
        Assert.False(EndsWithin(wave, 2f));
        stranger.Require<EnemyDead>().Dead(null);
        Assert.True(EndsWithin(wave, 0.3f));
    }

    [Fact]
    public void A_wave_ends_immediately_with_an_error_if_more_enemies_die_than_it_has()
    {
        var wave = StartWave();
        host.Add(Enemy("stranger"));
        host.Add(Enemy("boss of another wave", TagLibrary.Boss)).Require<EnemyDead>().Dead(null);
        Assert.True(EndsWithin(wave, 0.1f));
        Assert.Contains("1/0", Assert.Single(host.Errors));
    }

    [Fact]
    public void The_next_wave_can_start_before_the_previous_one_reports_its_end()
    {
        var first = StartWave("first");
        first.Object.Require<WaveEnder>().onWaveEndOnce += _ => StartWave("second");
        Assert.True(EndsWithin(first));
        Assert.Equal(["first starts", "second starts", "first ends"], events);
    }

    [Fact]
    public void When_a_group_of_enemies_starts_moving_the_wave_raises_an_event_for_each_enemy()
    {
        var group = new SceneObject("group") { Enemy("left"), Enemy("right") };
        var released = new List<string>();
        var spawner = new WaveSpawnerOfTemplate { delayStartSpawn = 1f, listAdditionalEnemy = [group] };
        spawner.onStartAdditionEnemy += x => released.Add(x.Name);
        host.Add(new SceneObject("wave") { spawner, new WaveEnder { waveSpawner = spawner }, group });
        host.Run(0.9);
        Assert.Empty(released);
        host.Run(0.3);
        Assert.Equal(["left", "right"], released);
        foreach (var member in group.Children.ToArray()) member.Require<EnemyDead>().Dead(null);
        Assert.True(EndsWithin(spawner));
    }

    [Fact]
    public void Each_difficulty_adds_its_own_enemies_to_a_wave()
    {
        GlobalVariable.Battle.difficult = DifficultType.Medium;
        Scenes.Find<Camera>()!.Height *= 2f;
        var (easy, medium) = (new SceneObject("easy") { Enemy("easy one") }, new SceneObject("medium") { Enemy("medium one").Placed(3f, 4f) });
        var spawner = new WaveSpawnerOfTemplate { delayStartSpawn = 0f };
        host.Add(new SceneObject("wave")
        {
            spawner, new AddEnemyInContainerToWaveByDifficult { easyEnemyContainer = easy, mediumEnemyContainer = medium }, easy, medium
        });
        host.Frame();
        Assert.Equal("medium one", Assert.Single(spawner.listAdditionalEnemy).Name);
        Assert.Equal((false, true), (easy.Active, medium.Active));
        Assert.Equal(0f, Vector2.Distance(new Vector2(6f, 8f), medium.Children[0].Transform.Position), 0.001f);
    }

    [Fact]
    public void A_wave_with_an_unknown_difficulty_starts_without_the_enemies_of_any_difficulty()
    {
        GlobalVariable.Battle.difficult = (DifficultType)3;
        var easy = new SceneObject("easy") { Enemy("easy one") };
        var spawner = new WaveSpawnerOfTemplate();
        host.Add(new SceneObject("wave") { spawner, new AddEnemyInContainerToWaveByDifficult { easyEnemyContainer = easy }, easy });
        host.Frame();
        Assert.Equal((true, false), (spawner.IsWaveStartedSpawn, easy.Active));
        Assert.Empty(spawner.listAdditionalEnemy);
        // Both positioning and adding the enemies report the difficulty.
        Assert.Equal(["Chưa code độ khó này: 3", "Chưa code độ khó này: 3"], host.Errors);
    }
}
