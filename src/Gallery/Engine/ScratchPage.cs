/*
 * Sets up a battle world with one scout enemy and a few small test components, and offers their
 * methods as steps. The enemy is built first, because TestMethod needs its movement and combat
 * components on creation. The steps call the same component instances that sit in the page object,
 * and only the first step checks its result with Expect. TestPerformance also acts without a step:
 * its OnUpdate starts bursts of tasks while the page is open.
 */
using System.Collections;
using System.Diagnostics;
using System.Text.Json;
using Vantoria.Missions;

namespace Vantoria.Gallery;

/// <summary>Gallery page with the developers' scratch tests.</summary>
public static class ScratchPage
{
    [Scene("Gallery/scratch"), Tile("icon/edit", GalleryPart.Engine)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var enemy = Templates.Require("Enemy/scout").Build();
        // The first step measures from this height: the enemy starts at y = 9 and has to get below
        // 7.
        enemy.At = new Vector2(0f, 9f);
        var method = new TestMethod
        {
            enemyMovement = enemy.GetInChildren<EnemyMovement>(includeInactive: true)!,
            enemyCombat = enemy.GetInChildren<EnemyCombat>(includeInactive: true)!
        };
        var (ui, performance) = (new TestMethodUI(), new TestPerformance());
        return
        [
            new SceneObject("page")
            {
                new TrialPlayer(), method, ui, performance,
                new GalleryPage
                {
                    About = "Quick manual tests. The results are in the log.",
                    Steps =
                    [
                        new("let the first enemy of level 1 fly", () => Start(method)), new("convert a record to JSON and back", ui.TestJson),
                        new("check every achievement a hundred times", ui.TestPerformanceCheckAchievement),
                        new("start ten thousand tasks", performance.Heavy),
                    ],
                },
            },
            .. BattleWorld.Build("space_teal"), enemy,
            new SceneObject("sensor", LayerLibrary.Player) { new CircleCollider { Radius = 1f }, new TestPressureCal() },
        ];
    });

    /// <summary>
    /// Passes if the enemy has come down at least 2 units within 4 s, or if it is no longer alive
    /// by then, since a destroyed enemy can't be judged by its position.
    /// </summary>
    private static IEnumerator Start(TestMethod method)
    {
        method.StartMove();
        yield return new WaitSeconds(4f);
        Expect.That(!method.enemyMovement.IsAlive() || method.enemyMovement.Transform.Position.Y < 7f, "the enemy to fly in");
    }
}

/// <summary>Moves an enemy in the same way as the first enemy of the campaign.</summary>
public sealed class TestMethod : Component
{
    public required EnemyMovement enemyMovement { get; init; }
    public required EnemyCombat enemyCombat { get; init; }

    /// <summary>
    /// Uses the first entry that the campaign table returns for (1, 1), and throws if that list is
    /// null or empty. Movement and combat each get their data before they start. Movement skips its
    /// start delay, while combat keeps it.
    /// </summary>
    public void StartMove()
    {
        var first = CampaignBattleTable.GetLisEnemyBattleData(1, 1)![0];
        enemyMovement.SetMoveData(first.moveData);
        enemyMovement.StartMove(useDelayStart: false);
        enemyCombat.SetCombatData(first.combatData);
        enemyCombat.StartCombat(useDelayStart: true);
    }

    protected override void OnStart()
    {
        var words = new Dictionary<string, string> { ["hello"] = "Các bạn" };
        Log.Info(words["hello"]);
    }
}

/// <summary>Tests the JSON conversion of records, and measures how long the achievement checks take.</summary>
public sealed class TestMethodUI : Component
{
    public sealed record GameItem(string id, float amount, JsonElement data);

    /// <summary>
    /// Used for writing: System.Text.Json serializes a property of type object by its runtime type,
    /// so the fields of DataNe end up in the text. GameItem reads the same text back with "data" as
    /// a raw JsonElement, without knowing that type.
    /// </summary>
    public sealed record GameItem2(string id, float amount, object data);

    public sealed record DataNe(string name, int age);

    /// <summary>
    /// The text is {"id":"gold","amount":99,"data":{"name":"An","age":24}}. Its inner object has no
    /// "id", so the second log line is empty.
    /// </summary>
    public void TestJson()
    {
        var text = JsonSerializer.Serialize(new GameItem2("gold", 99f, new DataNe("An", 24)));
        Log.Info(text);
        // "data" can contain any object, so its "id" may be missing.
        var item = JsonSerializer.Deserialize<GameItem>(text)!;
        Log.Info(item.data.TryGetProperty("id", out var id) ? id.ToString() : "");
    }

    /// <summary>
    /// The answers are discarded, because only the time counts. The logged number is the total in
    /// milliseconds for all hundred passes, not the time of one pass.
    /// </summary>
    public void TestPerformanceCheckAchievement()
    {
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < 100; i++)
            foreach (var row in AchievementTable.Rows) AchievementDI.CanReceiveReward(row.Id);
        Log.Info($"Check: {watch.ElapsedMilliseconds}");
    }
}

/// <summary>Stress test with thousands of failing tasks, whose exceptions are ignored.</summary>
#pragma warning disable CA1001 // A task only needs disposal if its wait handle was used.
public sealed class TestPerformance : Component
#pragma warning restore CA1001
{
    /// <summary>
    /// Many is the number of tasks in one burst, and Bursts limits how often OnUpdate starts one.
    /// That makes 60,000 tasks, plus 10,000 for each run of the step.
    /// </summary>
    private const int Many = 10_000, Bursts = 6;

    // Started repeatedly to cause exceptions: a task can only be started once.
    private readonly Task tdelay = new(() => Thread.Sleep(100));
    private float lasTime;
    private int testCount;

    public float delay = 4f;

    /// <summary>
    /// Reading task.Exception marks the failure as observed, so it doesn't surface later as an
    /// unobserved task exception. TaskScheduler.Default runs the continuations on the thread pool
    /// instead of the caller's scheduler.
    /// </summary>
    public void Heavy()
    {
        for (var i = 0; i < Many; i++) _ = TaskTest().ContinueWith(static task => task.Exception, TaskScheduler.Default);
    }

    /// <summary>
    /// Starts a burst at most once per delay, so at least 4 s apart by default. After the sixth
    /// burst only the time stamp is still updated.
    /// </summary>
    protected override void OnUpdate()
    {
        if (Time.Now - lasTime < delay) return;
        lasTime = Time.Now;
        if (testCount >= Bursts) return;
        testCount++;
        Log.Info("Test");
        Heavy();
    }

    /// <summary>
    /// The first call starts the shared task and waits about 100 ms. Each later call fails in Start
    /// with an InvalidOperationException, which the async method stores in its returned task
    /// instead of throwing it at Heavy. Of the first 10,000 calls, 9,999 fail.
    /// </summary>
    private async Task TaskTest()
    {
        tdelay.Start();
        await tdelay;
    }
}

/// <summary>Logs the speed of enemies that press against this object.</summary>
public sealed class TestPressureCal : Component
{
    /// <summary>
    /// The sensor object is in the player layer, and other colliders than those of enemies are
    /// ignored. The logged value is the length of the relative velocity, without its direction.
    /// </summary>
    protected override void OnTriggerStay(Collider other, Vector2 relativeVelocity)
    {
        if (other.Object.Layer == LayerLibrary.Enemy) Log.Info($"{relativeVelocity.Length()}");
    }
}
