using HouseAds;
using Nimbrel.AdsSystem;
using Nimbrel.TutorialSystem;
using Vantoria.Gallery;
using Vantoria.Pilot;

namespace Game.Tests.Gallery;

/// <summary>Feeds random input to the game. Environment variables: VANTORIA_MONKEY is the duration in minutes, VANTORIA_SEED the seed.</summary>
public class PlayerMonkeyTests
{
    private const float SecondsBetweenReturns = 90f;

    private static readonly int Minutes = Math.Max(3, Number("VANTORIA_MONKEY", 3)), Seed = Number("VANTORIA_SEED", 7);

    [Fact]
    public void The_game_neither_fails_nor_gets_stuck_on_random_input()
    {
        using var host = new Host(Seed);
        FrameRenderer.Backend = new CountingBackend();
        Start.Install(typeof(GalleryPage).Assembly);
        TutorialDI.SetAllCompleted();
        PersistentObjects.Install();
        Scenes.Load(Boot.SceneName);
        var isMenuThere = host.RunUntil(() => GameStart.HasReachedScene(MainMenuManager.SceneName) && MoneyDI.Coin > 0f);
        Assert.True(isMenuThere, $"The game never reached the menu and is in {Scenes.Current.Name}:\n{string.Join("\n", host.Errors)}");

        // For most seeds, the player has already won some levels.
        for (var level = Seed * 7 % 40; level > 0; level--) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
        using var ledger = new Ledger();
        var player = new PlayerMonkey(host, ledger, Seed);
        var memory = new List<long>();
        for (var until = SecondsBetweenReturns; until <= Minutes * 60f && player.Faults.Count == 0; until += SecondsBetweenReturns)
        {
            player.PlayUntil(until);
            player.GoHome();
            player.ReadBalances();
            memory.Add(GC.GetTotalMemory(forceFullCollection: true) / 1024);
        }
        var report = $"Seed {Seed}, {player.Seconds:0} s, {player.Battles} battles, {player.Wins} won, {player.Ads} ads, {ledger.Count} payments, "
            + $"KB at home: {string.Join(" ", memory)}";
        TestContext.Current.TestOutputHelper?.WriteLine(report);
        Assert.True(player.Faults.Count == 0, $"{report}\n{string.Join("\n", player.Faults)}\n{player.LastActions}");
        Assert.True(player.Battles > 0, report);
        // Memory may grow at first, while caches fill up and new levels load.
        if (memory.Count > 20) Assert.True(memory[^1] < memory[memory.Count / 2] * 1.1 + 6000, report);
    }

    private static int Number(string variable, int otherwise) =>
        int.TryParse(Environment.GetEnvironmentVariable(variable), out var number) ? number : otherwise;
}

/// <summary>Plays the game with random input. The same seed gives the same actions.</summary>
internal sealed class PlayerMonkey
{
    private readonly Host host;
    private readonly Ledger ledger;
    private readonly Random random;
    private readonly Fingers fingers;
    private readonly List<string> actions = [];
    private Scene? scene;
    private bool winsAutomatically;
    private float nextStrike;

    /// <summary>A completed ad whose reward is still due, and the deadline for the reward.</summary>
    private (string What, float Deadline)? unpaidAd;

    public PlayerMonkey(Host host, Ledger ledger, int seed)
    {
        (this.host, this.ledger, random) = (host, ledger, new Random(seed));
        fingers = new Fingers(Frame, Record);
        var subscriber = new SceneObject("ear");
        Scenes.Persistent.Add(subscriber);
        AdsManager.Rewarded.PhaseEvents.OnAfterShow.SubscribeUntilDestroy(ad =>
        {
            if (ad.showResult != ShowRewardedResult.Finished) return;
            Ads++;
            // Expect a reward for each ad, except for goods that cost several ads.
            if (ad.Where != AdsGoods.Where) unpaidAd = ($"{ad.Where}, {ad.Reason}", Seconds + 1f);
        }, subscriber);
        MoneyDI.onTransaction.SubscribeUntilDestroy(_ => unpaidAd = null, subscriber);
        GameItemDI.onAmountChanged.SubscribeUntilDestroy(_ => unpaidAd = null, subscriber);
        EnergyDI.onAmountChanged.SubscribeUntilDestroy(_ => unpaidAd = null, subscriber);
        EnergyDI.onInfiniteChanged.SubscribeUntilDestroy(_ => unpaidAd = null, subscriber);
        GlobalStream.Battle.onRevive.SubscribeUntilDestroy(() => unpaidAd = null, subscriber);
    }

    public List<string> Faults { get; } = [];
    public float Seconds { get; private set; }
    public int Battles { get; private set; }
    public int Wins { get; private set; }
    public int Ads { get; private set; }

    /// <summary>The last 40 actions, for the failure message.</summary>
    public string LastActions => string.Join("\n", actions);

    private static bool IsBattle => Scenes.Find<BattleModeManager>() is not null;

    public void PlayUntil(float second)
    {
        while (Seconds < second && Faults.Count == 0)
        {
            if (random.Next(6) == 0) Act();
            Frame(random.Next(300) == 0 ? 0.4 : 1.0 / 60);
        }
    }

    /// <summary>Returns to the home tab of the menu. Records a fault if that fails.</summary>
    public void GoHome()
    {
        if (!fingers.GoHome(() => Faults.Count > 0) && Faults.Count == 0)
            Faults.Add($"Cannot get back to the home tab from {Fingers.DescribeLocation()}.");
    }

    /// <summary>Waits until the displayed balances have stopped changing, then compares them with the owned amounts.</summary>
    public void ReadBalances()
    {
        for (var frame = 0; frame < 300; frame++) Frame(1.0 / 60);
        // Close all reward popups first, because the displayed balances exclude a reward until its popup is closed.
        while (Scenes.Find<PopupRewardsReceivedManager>() is { IsClosed: false } && Faults.Count == 0)
        {
            GoHome();
            for (var frame = 0; frame < 300; frame++) Frame(1.0 / 60);
        }
        if (MainTopBarManager.Instance is not { } bar) return;
        var (shown, owned) = ($"{bar.m_textCoinAmount.Text} coins, {bar.m_textGemAmount.Text} gems",
            $"{MoneyExtension.ToString(MoneyType.Coin, MoneyDI.Coin, true)} coins, {MoneyExtension.ToString(MoneyType.Gem, MoneyDI.Gem, true)} gems");
        if (shown != owned) Faults.Add($"The player has {owned}, but the balances show {shown}.");
    }

    private static Button? ButtonToBattle() => new[]
    {
        Scenes.Find<HomeViewManager>()?.buttonPlay, Scenes.Find<PopupPreCampaignBattleManager>()?.buttonFight,
        Scenes.Find<PopupPreEndlessBattleManager>()?.buttonFight, Scenes.Find<PopupWinManager>()?.buttonNext,
        Scenes.FindAll<ButtonLevelUI>().FindLast(x => x.Level == CampaignLevelDI.MaxLevelCanPlay)?.button,
    }.LastOrDefault(x => x is not null && Fingers.IsSeen(x));

    private void Act()
    {
        // Most ads are left alone until they end, or none would ever be watched completely.
        if (AdsManager.Rewarded.IsShowing && Scenes.Find<HouseAdView>() is not { IsRewardEarned: true } && random.Next(500) > 0) return;
        // During a battle, the player almost always steers, unless the game is paused.
        if (IsBattle && !TimeScaleController.Instance.timePausing && random.Next(400) > 0)
        {
            Drag();
            return;
        }
        switch (random.Next(100))
        {
            case < 14 when ButtonToBattle() is { } fight:
                fingers.Tap(fight);
                break;
            case < 45 when Scenes.FindAll<Button>().Where(Fingers.IsSeen).ToArray() is { Length: > 0 } seen:
                var button = random.GetItems(seen, 1)[0];
                fingers.Tap(button);
                if (random.Next(3) == 0) fingers.Tap(button);
                break;
            case < 55:
                fingers.Tap(RandomPosition());
                break;
            case < 85:
                Drag();
                break;
            case < 92:
                fingers.Press(Input.BackKey);
                break;
            case < 94:
                Record("looks away and back");
                App.SetFocus(false);
                App.DeliverEvents();
                App.SetFocus(true);
                break;
            case 94:
                GrantSomething();
                break;
            case 95:
                MoveClock();
                break;
        }
    }

    /// <summary>Sets the clock to another time, such as just before midnight or in a wrong year.</summary>
    private void MoveClock()
    {
        var now = host.Calendar.Now;
        host.Calendar.Now = random.Next(8) switch
        {
            0 => now.AddYears(1),
            1 => now.AddYears(-1),
            2 => now.AddHours(-random.Next(1, 48)),
            3 => now.AddDays(random.Next(1, 10)),
            < 6 => now.Date.AddDays(1).AddSeconds(-1),
            _ => now.AddHours(random.Next(1, 12)),
        };
        Record($"sets the clock to {host.Calendar.Now}");
    }

    /// <summary>Grants money and items, so that the player can keep playing and press buttons that cost something.</summary>
    private void GrantSomething()
    {
        Record("receives money and items");
        MoneyDI.PlusCoin(random.Next(60000), "monkey", "gift");
        MoneyDI.PlusGem(random.Next(300), "monkey", "gift");
        EnergyDI.PlusEnergy(30);
        var goods = GameItemTable.Rows.Where(x => x.Type is not (GameItemType.Money or GameItemType.Energy)).ToArray();
        GameItemDI.PlusItem(random.GetItems(goods, 1)[0].Id, 5f);
    }

    private void Drag()
    {
        if (Input.TouchCount == 0) Input.FeedTouch(0, TouchPhase.Began, RandomPosition());
        else if (random.Next(5) == 0) fingers.Release();
        else Input.FeedTouch(0, TouchPhase.Moved, RandomPosition());
    }

    private Vector2 RandomPosition() => new(random.NextSingle() * FrameRenderer.ReferenceSize.X, random.NextSingle() * FrameRenderer.ReferenceSize.Y);

    private void Frame(double seconds)
    {
        host.Frame(seconds);
        Seconds += (float)seconds;
        if (Scenes.Current != scene) Enter(Scenes.Current);
        if (winsAutomatically && Seconds > nextStrike) StrikeAll();
        Faults.AddRange(host.Logs.Where(x => x.Level >= LogLevel.Error || x.Text.Contains("Cannot found text")).Select(x => x.ToString()));
        host.ClearLogs();
        Faults.AddRange(ledger.Check());
        if (unpaidAd is { } ad && Seconds > ad.Deadline) Faults.Add($"No reward for the ad: {ad.What}");
    }

    private void Enter(Scene next)
    {
        scene = next;
        Record($"enters {next.Name}");
        if (!IsBattle) winsAutomatically = false;
        else
        {
            Battles++;
            // Random input never wins a battle, so two battles in three are won automatically (see StrikeAll).
            winsAutomatically = random.Next(3) > 0;
        }
    }

    /// <summary>Destroys all enemies, as if every bullet had hit.</summary>
    private void StrikeAll()
    {
        nextStrike = Seconds + 1f;
        var ship = PlayerShipSingleton.GetShipObject(0);
        if (ship is null || TimeScaleController.Instance.timePausing) return;
        ship.Require<ObjectDamageable>().invulnerable = true;
        foreach (var enemy in Scenes.FindAll<EnemyDead>().Where(x => x.IsActiveAndEnabled).ToArray()) enemy.Dead(ship);
        if (Scenes.Find<BattleModeManager>()?.battleState != BattleState.Win) return;
        Wins++;
        winsAutomatically = false;
    }

    private void Record(string action)
    {
        if (actions.Count == 40) actions.RemoveAt(0);
        actions.Add($"{Seconds:0.0}: {action}");
    }
}
