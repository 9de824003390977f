using Nimbrel.PopupNotify;
using Nimbrel.TutorialSystem;
using Nimbrel.UI;
using Vantoria.Gallery;

namespace Game.Tests.Gallery;

/// <summary>
/// Starts at the menu and does whatever comes to its ten fingers, through all screens and battles. VANTORIA_MONKEY gives it so many minutes
/// of game time instead of two, VANTORIA_SEED another character.
/// </summary>
public class PlayerMonkeyTests
{
    private const float SecondsBetweenWaysHome = 90f;

    private static readonly int Minutes = Number("VANTORIA_MONKEY", 2), Seed = Number("VANTORIA_SEED", 7);

    [Fact]
    public void Nothing_breaks_and_nobody_is_stuck_in_the_game_itself()
    {
        using var host = new Host(Seed);
        Picture.Backend = new CountingBackend();
        Start.Install(typeof(GalleryPage).Assembly);
        TutorialDI.SetAllCompleted();
        Residents.Install();
        Scenes.Load(Boot.SceneName);
        var isMenuThere = host.RunUntil(() => Scenes.Current.Name == MainMenuManager.SceneName && MoneyDI.Coin > 0f);
        Assert.True(isMenuThere, $"The menu never came, only {Scenes.Current.Name}:\n{string.Join("\n", host.Errors)}");

        // Some have seen much of the game already.
        for (var level = Seed * 7 % 40; level > 0; level--) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
        using var ledger = new Ledger();
        var player = new PlayerMonkey(host, ledger, Seed);
        var memory = new List<long>();
        for (var until = SecondsBetweenWaysHome; until <= Minutes * 60f && player.Faults.Count == 0; until += SecondsBetweenWaysHome)
        {
            player.PlayUntil(until);
            player.GoHome();
            memory.Add(GC.GetTotalMemory(forceFullCollection: true) / 1024);
        }
        var report = $"Seed {Seed}, {player.Seconds:0} s, {player.Battles} battles, {player.Wins} won, {ledger.Count} payments, "
            + $"KB at home: {string.Join(" ", memory)}";
        TestContext.Current.TestOutputHelper?.WriteLine(report);
        Assert.True(player.Faults.Count == 0, $"{report}\n{string.Join("\n", player.Faults)}\n{player.Story}");
        Assert.True(player.Battles > 0, report);
        // The first visits fill pools and caches.
        if (memory.Count > 20) Assert.True(memory[^1] < memory[memory.Count / 2] * 1.1 + 2000, report);
    }

    private static int Number(string variable, int otherwise) =>
        int.TryParse(Environment.GetEnvironmentVariable(variable), out var number) ? number : otherwise;
}

/// <summary>Keeps the books beside the game: money moves only with a named cause, a double tap pays once, and nothing falls below 0.</summary>
internal sealed class Ledger : IDisposable
{
    private const double DoubleTapSeconds = 0.15;

    private readonly Dictionary<string, double> lastPaid = [];
    private readonly Dictionary<MoneyType, double> expected = new() { [MoneyType.Coin] = MoneyDI.Coin, [MoneyType.Gem] = MoneyDI.Gem };
    private readonly List<string> complaints = [];
    private readonly Disposable? money, items, energy;
    private int energyBefore = EnergyDI.Amount;

    public Ledger()
    {
        money = MoneyDI.onTransaction.Subscribe(Book);
        items = GameItemDI.onAmountChanged.Subscribe(x =>
        {
            if (x.currentAmount < 0f) complaints.Add($"{x.id} fell to {x.currentAmount}.");
            if (x.currentAmount < x.oldAmount) ExpectOnce(x.id);
        });
        energy = EnergyDI.onAmountChanged.Subscribe(x =>
        {
            if (x.currentEnergy < energyBefore) ExpectOnce(EnergyDI.energyId);
            energyBefore = x.currentEnergy;
        });
    }

    public int Count { get; private set; }

    public string Last { get; private set; } = "none";

    public IEnumerable<string> Check()
    {
        Compare(MoneyType.Coin, MoneyDI.Coin);
        Compare(MoneyType.Gem, MoneyDI.Gem);
        if (EnergyDI.Amount < 0) complaints.Add($"Energy fell to {EnergyDI.Amount}.");
        var found = complaints.ToArray();
        complaints.Clear();
        return found;
    }

    public void Dispose()
    {
        money?.Dispose();
        items?.Dispose();
        energy?.Dispose();
    }

    private void Book(MoneyTransactionInfo info)
    {
        Count++;
        Last = $"{info.transactionType} {info.amount} {info.moneyType}, {info.where}: {info.reason}";
        if (string.IsNullOrEmpty(info.where) || string.IsNullOrEmpty(info.reason)) complaints.Add($"A payment without a cause: {Last}");
        if (info.transactionType == MoneyTransactionType.Decrease) ExpectOnce(Last);
        expected[info.moneyType] += info.transactionType == MoneyTransactionType.Increase ? info.amount : -info.amount;
    }

    private void ExpectOnce(string price)
    {
        if (Time.ExactUnscaledNow - lastPaid.GetValueOrDefault(price, double.MinValue) < DoubleTapSeconds) complaints.Add($"Paid twice: {price}");
        lastPaid[price] = Time.ExactUnscaledNow;
    }

    private void Compare(MoneyType type, float balance)
    {
        if (balance < 0f) complaints.Add($"{type} fell to {balance}.");
        // Single precision rounds a little at each payment.
        if (Math.Abs(balance - expected[type]) <= 1 + expected[type] * 1e-6 * Math.Max(Count, 1)) return;
        complaints.Add($"{type} is {balance}, but the payments make {expected[type]}. The last one: {Last}");
        expected[type] = balance;
    }
}

/// <summary>Plays the game with taps, strokes and the back key. The same seed does the same.</summary>
internal sealed class PlayerMonkey(Host host, Ledger ledger, int seed)
{
    private readonly Random chance = new(seed);
    private readonly List<string> story = [];
    private Scene? scene;
    private bool isLucky;
    private float nextStroke;

    public List<string> Faults { get; } = [];
    public float Seconds { get; private set; }
    public int Battles { get; private set; }
    public int Wins { get; private set; }

    /// <summary>The last things it did.</summary>
    public string Story => string.Join("\n", story);

    private static bool IsBattle => Scenes.Find<BattleModeManager>() is not null;

    private static bool IsHome => Scenes.Current.Name == MainMenuManager.SceneName && BackManager.Topmost is MainMenuManager menu
        && menu.viewTab.GetCurrentTabId() == "home";

    public void PlayUntil(float second)
    {
        while (Seconds < second && Faults.Count == 0)
        {
            if (chance.Next(6) == 0) Act();
            Frame(chance.Next(300) == 0 ? 0.4 : 1.0 / 60);
        }
    }

    /// <summary>The back key, and where a battle asks, the way out that it offers.</summary>
    public void GoHome()
    {
        Release();
        for (var press = 0; press < 60; press++)
        {
            if (IsHome || Faults.Count > 0) return;
            if (WayOut() is { } exit) Tap(exit);
            else Press(Input.BackKey);
            for (var i = 0; i < 60; i++) Frame(1.0 / 60);
        }
        var top = Ui.TopmostAt(Ui.ScreenCenter);
        var way = "";
        for (var at = top; at is not null; at = at.Parent) way = $"/{at.Name}{way}";
        Faults.Add($"No way home from {Scenes.Current.Name}, where {way} lies on top and "
            + $"{BackManager.Topmost?.GetType().Name ?? "nobody"} hears the back key.");
    }

    private static Button? WayOut() => new[]
    {
        Scenes.Find<PopupPauseManager>()?.buttonHome, Scenes.Find<PopupWinManager>()?.buttonHome, Scenes.Find<PopupLoseManager>()?.buttonHome,
        Scenes.Find<PopupRevive>()?.buttonClose,
    }.FirstOrDefault(x => x is not null && IsSeen(x));

    private static Button? WayToBattle() => new[]
    {
        Scenes.Find<HomeViewManager>()?.buttonPlay, Scenes.Find<PopupPreCampaignBattleManager>()?.buttonFight,
        Scenes.Find<PopupPreEndlessBattleManager>()?.buttonFight, Scenes.Find<PopupWinManager>()?.buttonNext,
        Scenes.FindAll<ButtonLevelUI>().FindLast(x => x.Level == CampaignLevelDI.MaxLevelCanPlay)?.button,
    }.LastOrDefault(x => x is not null && IsSeen(x));

    private static bool IsSeen(Button button) =>
        button.IsActiveAndEnabled && Ui.TopmostAt(button.Object.Rect!.OnScreen) is { } top && top.GetInParents<Button>() == button;

    private void Act()
    {
        // Who fights has no hand free, until something asks him.
        if (IsBattle && !TimeScaleController.Instance.timePausing && chance.Next(400) > 0)
        {
            Stroke();
            return;
        }
        switch (chance.Next(100))
        {
            case < 14 when WayToBattle() is { } fight:
                Tap(fight);
                break;
            case < 45 when Scenes.FindAll<Button>().Where(IsSeen).ToArray() is { Length: > 0 } seen:
                var button = chance.GetItems(seen, 1)[0];
                Tap(button);
                if (chance.Next(3) == 0) Tap(button);
                break;
            case < 55:
                Tap(AnyPlace());
                break;
            case < 85:
                Stroke();
                break;
            case < 92:
                Press(Input.BackKey);
                break;
            case < 94:
                Did("looks away and back");
                App.SetFocus(false);
                App.DeliverEvents();
                App.SetFocus(true);
                break;
            case 94:
                GrantSomething();
                break;
        }
    }

    /// <summary>Nobody gives up before the fun begins, and whoever is rich can press everything that costs.</summary>
    private void GrantSomething()
    {
        Did("is given something");
        MoneyDI.PlusCoin(chance.Next(60000), "monkey", "gift");
        MoneyDI.PlusGem(chance.Next(300), "monkey", "gift");
        EnergyDI.PlusEnergy(30);
        var goods = GameItemTable.Rows.Where(x => x.Type is not (GameItemType.Money or GameItemType.Energy)).ToArray();
        GameItemDI.PlusItem(chance.GetItems(goods, 1)[0].Id, 5f);
    }

    private void Stroke()
    {
        if (Input.TouchCount == 0) Input.FeedTouch(0, TouchPhase.Began, AnyPlace());
        else if (chance.Next(5) == 0) Release();
        else Input.FeedTouch(0, TouchPhase.Moved, AnyPlace());
    }

    private void Tap(Button button)
    {
        Did($"taps {button.Object.Parent?.Name}/{button.Object.Name}");
        TapAt(button.Object.Rect!.OnScreen);
    }

    private void Tap(Vector2 place)
    {
        Did($"taps {place}");
        TapAt(place);
    }

    private void TapAt(Vector2 place)
    {
        Release();
        Input.FeedTouch(0, TouchPhase.Began, place);
        Frame(1.0 / 60);
        Input.FeedTouch(0, TouchPhase.Ended, place);
        Frame(1.0 / 60);
    }

    private void Press(string key)
    {
        Did($"presses {key}");
        Input.FeedKey(key, down: true);
        Frame(1.0 / 60);
        Input.FeedKey(key, down: false);
    }

    private void Release()
    {
        if (Input.TouchCount == 0) return;
        Input.FeedTouch(0, TouchPhase.Ended, Input.Touches[0].Position);
        Frame(1.0 / 60);
    }

    private Vector2 AnyPlace() => new(chance.NextSingle() * Picture.ReferenceSize.X, chance.NextSingle() * Picture.ReferenceSize.Y);

    private void Frame(double seconds)
    {
        host.Frame(seconds);
        Seconds += (float)seconds;
        if (Scenes.Current != scene) Enter(Scenes.Current);
        if (isLucky && Seconds > nextStroke) StrikeAll();
        Faults.AddRange(host.Logs.Where(x => x.Level >= LogLevel.Error).Select(x => x.ToString()));
        host.ClearLogs();
        Faults.AddRange(ledger.Check());
    }

    private void Enter(Scene next)
    {
        scene = next;
        Did($"is in {next.Name}");
        if (!IsBattle) isLucky = false;
        else
        {
            Battles++;
            // No monkey wins by skill.
            isLucky = chance.Next(3) > 0;
        }
    }

    /// <summary>As if every shot had hit.</summary>
    private void StrikeAll()
    {
        nextStroke = Seconds + 1f;
        var ship = PlayerShipSingleton.GetShipObject(0);
        if (ship is null || TimeScaleController.Instance.timePausing) return;
        ship.Need<ObjectDamageable>().invulnerable = true;
        foreach (var enemy in Scenes.FindAll<EnemyDead>().Where(x => x.IsActiveAndEnabled).ToArray()) enemy.Dead(ship);
        if (Scenes.Find<BattleModeManager>()?.battleState != BattleState.Win) return;
        Wins++;
        isLucky = false;
    }

    private void Did(string what)
    {
        if (story.Count == 40) story.RemoveAt(0);
        story.Add($"{Seconds:0.0}: {what}");
    }
}
