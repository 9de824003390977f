using HouseAds;
using Nimbrel.LocalizationSystem;
using Nimbrel.TutorialSystem;
using Nimbrel.UI;
using Vantoria.Tutorial;
using Vantoria.Gallery;

namespace Vantoria.Pilot;

/// <summary>
/// One day of a player: he does what is lit, closes what pops up, claims what has a red dot, spends what he has, and fights what comes next.
/// He never pays real money and watches no ad.
/// </summary>
internal sealed class Inhabitant
{
    private const float Average = 0.5f, ThinkingSeconds = 0.5f, StartSeconds = 60f, LongestBattle = 600f;

    /// <summary>On one screen, without getting anywhere.</summary>
    private const int MostTapsOnAScreen = 10;

    private const int BattlesBetweenVisits = 3;

    /// <summary>What stands on a button that gives something for nothing.</summary>
    private static readonly string[] Gifts = ["collect", "free", "spin free", "open", "receive", "claim"];

    private readonly Host host;
    private readonly Waiting wait;
    private readonly Autopilot pilot;
    private readonly Fingers fingers;
    private Ledger? ledger;
    private readonly List<string> story = [];
    private readonly HashSet<string> visitedToday = [];
    private string screenBefore = "";
    private int tapsHere;
    private int popups;
    private double seconds;
    private bool isTired;

    public Inhabitant(Host host, Waiting wait, int seed)
    {
        (this.host, this.wait) = (host, wait);
        pilot = new Autopilot(new Skill(Average), new Random(seed));
        fingers = new Fingers(Frame, Did);
        Start.Install();
        Picture.Backend = new CountingBackend();
        App.RefreshRate = 60;
        Residents.Install();
        Scenes.Load(Boot.SceneName);
        GlobalStream.Hangar.onReport.Subscribe(_ => wait.GetSomethingNew());
    }

    public List<string> Faults { get; } = [];
    public int Battles { get; private set; }
    public int Wins { get; private set; }
    public int Claims { get; private set; }
    public int LostTaps { get; private set; }
    public double PopupsBetweenBattles => Battles == 0 ? popups : (double)popups / Battles;
    public string Story => string.Join("\n", story);

    private static bool IsOnTheWayToBattle =>
        Ui.TopmostAt(Ui.ScreenCenter) is { } top && (top.GetInParents<GameModeSelectorManager>() ?? (Component?)top.GetInParents<PopupPreBattle>()) is not null;

    private static BattleModeManager? Battle => Scenes.Find<BattleModeManager>();

    public void PlayDay(double minutes)
    {
        while (Scenes.Current.Name is Boot.SceneName or "empty" || !SceneTransitioner.Default.viewAnimAttached.IsClosed)
        {
            if (Scenes.Find<HouseAdView>() is { buttonClose.Object.ActiveInHierarchy: true } ad) fingers.Tap(ad.buttonClose);
            Wait(0.1f);
            if (seconds < StartSeconds) continue;
            Faults.Add($"The game never began; it stands in {Fingers.Whereabouts()}.");
            return;
        }
        using var books = ledger = new Ledger();
        while (seconds < minutes * 60 && !isTired && Faults.Count == 0) LiveOn();
        if (Faults.Count == 0 && Wins + Claims + books.Count == 0) Faults.Add("The day brought no win, no claim and no purchase.");
    }

    private void LiveOn()
    {
        if (Battle is { battleState: BattleState.Null } && !TimeScaleController.Instance.timePausing)
        {
            Fly();
            return;
        }
        Wait(ThinkingSeconds);
        if (NextTap() is not { } tap) return;
        var before = Screen();
        tap();
        Wait(ThinkingSeconds);
        var after = Screen();
        if (after == before) LostTaps++;
        tapsHere = after == screenBefore ? tapsHere + 1 : 0;
        screenBefore = after;
        if (tapsHere > MostTapsOnAScreen) Faults.Add($"Stuck in {Fingers.Whereabouts()}.");
    }

    /// <summary>Until something asks him.</summary>
    private void Fly()
    {
        var battle = Battle!;
        var begin = seconds;
        Battles++;
        wait.Fight();
        while (battle.IsAlive() && battle.battleState == BattleState.Null && Faults.Count == 0)
        {
            // The revive question stops the time.
            if (TimeScaleController.Instance.timePausing)
            {
                Wait(ThinkingSeconds);
                if (NextTap() is { } tap) tap();
                continue;
            }
            // The first battle waits for a finger.
            if (Input.TouchCount == 0 && Scenes.Current.Name == TutorialModeManager.SceneName) Input.FeedTouch(0, TouchPhase.Began, new Vector2(360f, 300f));
            Frame(1.0 / Autopilot.FramesPerSecond);
            pilot.Steer();
            if (seconds - begin > LongestBattle) Faults.Add($"A battle that never ends: {Fingers.Whereabouts()}.");
        }
        fingers.Release();
        if (battle.IsAlive() && battle.battleState == BattleState.Win) Wins++;
    }

    private Action? NextTap() =>
        LitButton() ?? Question() ?? Gift() ?? Popup() ?? Errand() ?? NextBattle();

    /// <summary>A lesson shows him where to tap.</summary>
    private Action? LitButton() =>
        Scenes.Find<TutorialHighlighter>() is { IsBusy: true, currentHighlightObjectClone: { } lit } ? () => fingers.Tap(lit.OnScreen) : null;

    /// <summary>What a battle asks at its end.</summary>
    private Action? Question() => Fingers.FirstSeen(
        Scenes.Find<HouseAdView>()?.buttonClose, Scenes.Find<PopupRevive>()?.buttonReviveFree, Scenes.Find<PopupRevive>()?.buttonClose,
        Scenes.Find<PopupWinManager>()?.buttonHome, Scenes.Find<PopupLoseManager>()?.buttonHome, Scenes.Find<PopupPauseManager>()?.buttonResume)
        is { } answer ? () => fingers.Tap(answer) : null;

    private Action? Gift()
    {
        var gift = Scenes.FindAll<Button>().Find(button => button.Interactable && Says(button, Gifts) && Fingers.IsSeen(button));
        if (gift is null) return null;
        return () =>
        {
            Claims++;
            fingers.Tap(gift);
        };
    }

    private Action? Popup()
    {
        if (Fingers.IsHome || BackManager.Topmost is null or MainMenuManager || IsOnTheWayToBattle) return null;
        return () =>
        {
            popups++;
            // Without energy the day is over.
            if (BackManager.Topmost is Component { Object: { } top } && top.GetInParents<PopupBuyEnergyManager>() is not null) isTired = true;
            fingers.Press(Input.BackKey);
        };
    }

    /// <summary>At home, before the next battle: whatever has a red dot, and now and then the hangar.</summary>
    private Action? Errand()
    {
        if (Scenes.Current.Name != MainMenuManager.SceneName || Scenes.Find<GameModeSelectorManager>() is { viewAnim.IsOpen: true }) return null;
        var dot = Scenes.FindAll<Button>().Find(button =>
            button.Object.Find("sign/dot") is { ActiveInHierarchy: true } && !visitedToday.Contains($"{button.Name} {Battles}") && Fingers.IsSeen(button));
        if (dot is not null)
        {
            return () =>
            {
                visitedToday.Add($"{dot.Name} {Battles}");
                fingers.Tap(dot);
            };
        }
        if (Battles % BattlesBetweenVisits == 0 && visitedToday.Add($"hangar {Battles}")) return Spend;
        return Fingers.IsHome ? null : () => fingers.GoHome(() => Faults.Count > 0);
    }

    private void Spend()
    {
        foreach (var tab in new[] { "upgrade/ship", "upgrade/drone" })
        {
            Did($"goes to {tab}");
            MainMenuManager.OpenTabByPath(tab);
            Wait(1.5f);
            for (var i = 0; i < MostTapsOnAScreen; i++)
            {
                var offer = Scenes.FindAll<GreyEffect>().Find(x => x is { IsGrey: false, ButtonAttached: { Interactable: true } button }
                    && IsAffordable(button) && Fingers.IsSeen(button));
                if (offer is null) break;
                var before = ledger!.Count;
                fingers.Tap(offer.ButtonAttached!);
                Wait(1f);
                if (ledger.Count == before) break;
            }
        }
        fingers.GoHome(() => Faults.Count > 0);
    }

    /// <summary>Its price is a number of coins that he has.</summary>
    private static bool IsAffordable(Button button) => button.Object.GetAllInChildren<Image>().Exists(x => x.Sprite == GameItemTable.GetIcon(GameItemIdCommon.coin))
        && float.TryParse(button.Object.GetInChildren<Label>()?.Text.Replace(",", ""), out var price) && price <= MoneyDI.Coin;

    private Action? NextBattle()
    {
        var way = Fingers.FirstSeen(
            Scenes.Find<PopupPreCampaignBattleManager>()?.buttonFight,
            Scenes.FindAll<ButtonLevelUI>().FindLast(x => x.Level == CampaignLevelDI.MaxLevelCanPlay)?.button,
            Scenes.Find<HomeViewManager>()?.buttonPlay);
        return way is null ? () => fingers.Press(Input.BackKey) : () => fingers.Tap(way);
    }

    private static bool Says(Button button, string[] keys) =>
        button.Object.GetInChildren<Label>()?.Text is { Length: > 0 } text && Array.Exists(keys, key => text == LocalizationManager.GetText(key));

    /// <summary>Tells whether a tap changed anything.</summary>
    private string Screen() =>
        $"{Fingers.Whereabouts()} {ledger!.Count} {Battles} {Claims} {string.Join(",", Scenes.FindAll<Label>().Take(60).Select(x => x.Text))}".GetHashCode().ToString();

    private void Wait(float time)
    {
        for (var left = time; left > 0f; left -= 1f / Autopilot.FramesPerSecond) Frame(1.0 / Autopilot.FramesPerSecond);
    }

    private void Frame(double length)
    {
        host.Frame(length);
        seconds += length;
        Faults.AddRange(host.Logs.Where(x => x.Level >= LogLevel.Error).Select(x => x.ToString()));
        host.ClearLogs();
        if (ledger is not null) Faults.AddRange(ledger.Check());
    }

    private void Did(string what)
    {
        if (story.Count == 60) story.RemoveAt(0);
        story.Add($"{seconds:0}: {what}");
    }
}
