using System.Globalization;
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
    private readonly HashSet<string> visited = [];
    private readonly HashSet<(int, DifficultType)> tooHard = [];
    private (int Level, DifficultType Difficult) goal;
    private bool isReady, hunts;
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

    /// <summary>It is still being told.</summary>
    private static bool IsResult =>
        Ui.TopmostAt(Ui.ScreenCenter) is { } top && (top.GetInParents<PopupWinManager>() ?? (Component?)top.GetInParents<PopupLoseManager>()) is not null;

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
        isReady = false;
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
        var hasWon = battle.IsAlive() && battle.battleState == BattleState.Win;
        if (hasWon) Wins++;
        else if (goal.Difficult != DifficultType.Easy) tooHard.Add(goal);
        if (!hunts && goal.Difficult == DifficultType.Easy) wait.Defeats = hasWon ? 0 : wait.Defeats + 1;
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
        var gift = Scenes.FindAll<Button>().Find(button => button.Interactable && Says(button, Gifts) && Fingers.IsSeen(button))
            ?? Scenes.FindAll<PassLevelUI>().FindAll(x => x.normalReceiveStatus == ReceiveStatus.CanReceive).Select(x => x.ButtonNormal).FirstOrDefault(Fingers.IsSeen);
        if (gift is null) return null;
        return () =>
        {
            Claims++;
            fingers.Tap(gift);
        };
    }

    private Action? Popup()
    {
        if (Fingers.IsHome || BackManager.Topmost is not Component top || IsOnTheWayToBattle || IsResult) return null;
        if (top.Object.GetInParents<Canvas>() is not { Order: >= CanvasOrder.Popup }) return null;
        return () =>
        {
            popups++;
            // Without energy the day is over.
            if (top.Object.GetInParents<PopupBuyEnergyManager>() is not null) isTired = true;
            fingers.Press(Input.BackKey);
        };
    }

    /// <summary>Between two battles, at home: whatever has a red dot, and now and then the hangar.</summary>
    private Action? Errand()
    {
        if (Scenes.Current.Name != MainMenuManager.SceneName || isReady) return null;
        if (!Fingers.IsHome) return () => fingers.GoHome(() => Faults.Count > 0);
        var dot = Scenes.FindAll<Button>().Find(button =>
            button.Object.Find("sign/dot") is { ActiveInHierarchy: true } && !visited.Contains(PathOf(button)) && Fingers.IsSeen(button));
        if (dot is not null)
        {
            return () =>
            {
                visited.Add(PathOf(dot));
                fingers.Tap(dot);
                Wait(1f);
                ClaimAll();
            };
        }
        return () =>
        {
            if (Battles % BattlesBetweenVisits == 0) Spend();
            visited.Clear();
            ChooseGoal();
            isReady = true;
        };
    }

    /// <summary>Behind a dot lie other tabs with dots of their own.</summary>
    private void ClaimAll()
    {
        for (var i = 0; i < 30 && Faults.Count == 0; i++)
        {
            Wait(ThinkingSeconds);
            if ((Gift() ?? InnerDot()) is not { } claim) break;
            claim();
            Wait(1.5f);
            // The rewards want to be seen and closed.
            while (Scenes.Find<PopupRewardsReceivedManager>() is { viewAnim.IsOpen: true } && Faults.Count == 0)
            {
                fingers.Press(Input.BackKey);
                Wait(1f);
            }
        }
        fingers.GoHome(() => Faults.Count > 0);
    }

    private Action? InnerDot()
    {
        var dot = Scenes.FindAll<Button>().Find(button =>
            button.Object.Find("sign/dot") is { ActiveInHierarchy: true } && !visited.Contains(PathOf(button)) && Fingers.IsSeen(button)
            && button.Object.Parent?.Name != "tab_bar");
        if (dot is null) return null;
        return () =>
        {
            visited.Add(PathOf(dot));
            fingers.Tap(dot);
        };
    }

    private static string PathOf(Button button) => $"{button.Object.Parent?.Name}/{button.Object.Name}/{button.Object.SiblingIndex}";

    /// <summary>New ships first, then the best one, then the others, and drones with what is left.</summary>
    private void Spend()
    {
        GoTo("upgrade/ship");
        if (Scenes.Find<UpgradeShipViewManager>() is { } ships)
        {
            var all = ShipTable.Rows.Select(x => x.Id).ToList();
            var owned = all.FindAll(ShipDI.IsShipUnlocked).OrderByDescending(Firepower.OfOwnedShip).ToList();
            foreach (var id in all.Except(owned).Concat(owned))
            {
                var cell = ships.listShipBottomUI.GetShipItemUiById(id)!;
                Choose(cell.button, ships.listShipBottomUI.listShipScrollRect);
                // A new ship costs what several battles pay: nobody buys it with his last coin, but he buys it.
                BuyAll(ships.unlockShipUI.buttonBuyWithFragment, ships.unlockShipUI.buttonBuyWithCoin, ships.unlockShipUI.buttonBuyWithGem);
                if (Fingers.FirstSeen(ships.shipEvolutionUI.buttonEvolve) is { Interactable: true } evolve && ShipDI.IsShipUnlocked(id)) BuyWith(evolve);
                BuyAll(ships.shipUpgradePowerUI.buttonUpgradeWithFragment, ships.shipUpgradePowerUI.buttonUpgradeWithCoin,
                    ships.shipUpgradeBulletUI.buttonUpgradeWithFragment, ships.shipUpgradeBulletUI.buttonUpgradeWithGem);
                if (Faults.Count > 0) return;
            }
        }
        GoTo("upgrade/drone");
        if (Scenes.Find<UpgradeDroneViewManager>() is { } drones)
            foreach (var row in DroneTable.Rows.Where(x => DroneDI.IsDroneUnlocked(x.Id)).Append(DroneTable.Rows.Find(x => !DroneDI.IsDroneUnlocked(x.Id))))
            {
                if (row is null || Scenes.FindAll<DroneItemUI>().Find(x => x.Id == row.Id) is not { } cell) continue;
                Choose(cell.button, drones.listDroneBottomUI.listDroneScrollRect);
                foreach (var offer in Scenes.FindAll<GreyEffect>().FindAll(x => x is { IsGrey: false, ButtonAttached: not null } && x.Object.GetInParents<DronePriceUI>() is not null))
                    while (offer is { IsGrey: false, ButtonAttached: { } button } && Fingers.IsSeen(button) && BuyWith(button)) { }
                if (Faults.Count > 0) return;
            }
        fingers.GoHome(() => Faults.Count > 0);
    }

    private void GoTo(string tab)
    {
        Did($"goes to {tab}");
        MainMenuManager.OpenTabByPath(tab);
        Wait(1.5f);
    }

    /// <summary>Strokes the strip until he sees it, and taps it.</summary>
    private void Choose(Button cell, ScrollView strip)
    {
        strip.ScrollHorizontalTo(cell.Object.Rect!, 0.1f).SetUnscaled();
        Wait(0.3f);
        if (!Fingers.IsSeen(cell)) return;
        fingers.Tap(cell);
        Wait(0.3f);
    }

    private void BuyAll(params ReadOnlySpan<ButtonBuyRequireLevel> offers)
    {
        foreach (var offer in offers)
            while (!offer.greyEffect.IsGrey && Fingers.IsSeen(offer.button) && CanPay(offer) && BuyWith(offer.button)) { }
    }

    private static bool CanPay(ButtonBuyRequireLevel offer)
    {
        // A price in fragments reads "12/10" and is grey while there are too few.
        if (!float.TryParse(offer.textPrice.Text, NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out var price)) return true;
        return price <= (offer.Object.GetAllInChildren<Image>().Exists(x => x.Sprite == GameItemTable.GetIcon(GameItemIdCommon.gem)) ? MoneyDI.Gem : MoneyDI.Coin);
    }

    /// <summary>False when the tap bought nothing.</summary>
    private bool BuyWith(Button button)
    {
        var (bought, news) = (ledger!.Count, wait.News);
        fingers.Tap(button);
        Wait(0.8f);
        var isDone = ledger.Count > bought || wait.News > news;
        // A ceremony or a question may lie over the hangar now.
        for (var i = 0; i < 5 && BackManager.Topmost is not (null or MainMenuManager); i++)
        {
            fingers.Press(Input.BackKey);
            Wait(1.2f);
        }
        return isDone && Faults.Count == 0;
    }

    /// <summary>Two of three battles are for the next level; the others, and all after two defeats in a row, are for stars and bosses.</summary>
    private void ChooseGoal()
    {
        var star = CampaignLevelTable.Rows.TakeWhile(row => row.Level <= CampaignLevelDI.MaxLevelCompleted)
            .SelectMany(row => new[] { (row.Level, Difficult: DifficultType.Medium, Required: row.MediumRequiredStar), (row.Level, Difficult: DifficultType.Hard, Required: row.HardRequiredStar) })
            .Where(x => x.Required <= CampaignLevelDI.GetTotalStarReached() && !CampaignLevelDI.GetLevelCompleted(x.Level, x.Difficult) && !tooHard.Contains((x.Level, x.Difficult)))
            .OrderBy(x => x.Difficult).ThenBy(x => x.Level).FirstOrDefault();
        var needsChange = wait.Defeats >= 2 || Battles % 3 == 2;
        hunts = needsChange && Battles % 4 == 1 && CampaignLevelDI.MaxLevelCompleted >= GameModeSelectorManager.campaignLevelToUnlockBossMode;
        goal = needsChange && star.Level > 0 ? (star.Level, star.Difficult) : (Math.Min(CampaignLevelDI.MaxLevelCanPlay, CampaignLevelTable.Rows.Count), DifficultType.Easy);
        Did(hunts ? "hunts a boss" : $"wants level {goal.Level}, {goal.Difficult}");
    }

    private Action? NextBattle()
    {
        if (Scenes.Find<PopupPreCampaignBattleManager>() is { viewAnim.IsOpened: true } before)
        {
            ChooseShip(before.shipSelector);
            var difficulty = goal.Difficult switch { DifficultType.Medium => before.buttonMedium, DifficultType.Hard => before.buttonHard, _ => before.buttonEasy };
            if (difficulty.unlocked && !difficulty.imageSelected.Active && Fingers.IsSeen(difficulty.button)) return () => fingers.Tap(difficulty.button);
            if (Fingers.FirstSeen(before.buttonFight) is { } fight) return () => fingers.Tap(fight);
        }
        if (hunts && Scenes.Find<BossModeSelectorManager>() is { viewAnim.IsOpened: true } bosses
            && Fingers.FirstSeen([.. new[] { bosses.buttonHard, bosses.buttonMedium, bosses.buttonEasy }.Where(x => x.button.Interactable).Select(x => x.button)]) is { } boss)
            return () => fingers.Tap(boss);
        if (Scenes.Find<GameModeSelectorManager>() is { viewAnim.IsOpened: true } modes)
        {
            var tab = hunts ? modes.buttonBossMode.button : modes.buttonCampaign.button;
            if (modes.viewTab.GetCurrentTabId() != (hunts ? GameModeSelectorManager.bossModeTabId : "campaign") && Fingers.IsSeen(tab)) return () => fingers.Tap(tab);
            if (Scenes.FindAll<ButtonLevelUI>().Find(x => x.Level == goal.Level) is { } level)
            {
                // He strokes the map until the level is there.
                level.Object.GetInParents<ScrollView>()?.ScrollTo(level.Object.Rect!, 0.1f).SetUnscaled();
                Wait(0.4f);
                if (Fingers.IsSeen(level.button)) return () => fingers.Tap(level.button);
            }
        }
        return Fingers.FirstSeen(Scenes.Find<HomeViewManager>()?.buttonPlay) is { } play ? () => fingers.Tap(play) : () => fingers.Press(Input.BackKey);
    }

    /// <summary>The strongest that he has a ticket for, or the first one, which needs none.</summary>
    private void ChooseShip(ShipSelectorForPreBattle selector)
    {
        var best = ShipDI.GetListShipUnlocked().Where(id => ShipDI.IsUseFree(id) || ShipDI.GetTicketUseShipAmount(id) > 0).MaxBy(Firepower.OfOwnedShip);
        if (best is null || selector.GetShipIdSelected() == best) return;
        Choose(Scenes.FindAll<ShipItemUiForPreBattle>().Find(x => x.Id == best)!.button, selector.scrollRect);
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
        if (story.Count == 200) story.RemoveAt(0);
        story.Add($"{seconds:0}: {what}");
    }
}
