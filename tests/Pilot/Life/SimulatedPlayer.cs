using HouseAds;
using Nimbrel.LocalizationSystem;
using Vantoria.Gallery;
using Vantoria.Tutorial;

namespace Vantoria.Pilot;

/// <summary>Simulates one day of a player who never pays real money or watches ads.</summary>
internal sealed class SimulatedPlayer(Senses senses, Memory memory, int seed)
{
    private const float Average = 0.5f;

    /// <summary>Delay before each tap in seconds.</summary>
    private const float ThinkingSeconds = 0.8f;

    private const float StartSeconds = 60f, MaxBattleSeconds = 600f;

    /// <summary>Number of taps on an unchanged screen after which the player counts as stuck.</summary>
    private const int MaxTapsPerScreen = 10;

    /// <summary>Number of taps without any payment, reward or upgrade after which the player counts as stuck.</summary>
    private const int MaxTapsWithoutGain = 60;

    private const int BattlesBetweenVisits = 2;

    /// <summary>Text keys of buttons that give something for free.</summary>
    private static readonly string[] Gifts = ["collect", "free", "spin free", "open", "receive", "claim"];

    private readonly Autopilot pilot = new(new Skill(Average), new Random(seed));
    private readonly Shopping shopping = new(senses);
    private readonly HashSet<string> visited = [];
    private readonly HashSet<Goal> lost = [];

    /// <summary>The next battle. Null while the player still has things to do in the menu.</summary>
    private Goal? goal;

    private bool hasEquipped, isOutOfEnergy;
    private int screen, tapsHere, tapsSinceGain, gains;

    private Fingers Fingers => senses.Fingers;
    private Diary Diary => senses.Diary;

    private static BattleModeManager? Battle => Scenes.Find<BattleModeManager>();

    /// <summary>True while the result of a battle is shown.</summary>
    private static bool IsResult =>
        Senses.TopView?.Object is { } top && (top.Get<PopupWinManager>() ?? (Component?)top.Get<PopupLoseManager>()) is not null;

    private static bool IsOnTheWayToBattle => Ui.TopmostAt(Ui.ScreenCenter) is { } top
        && (top.GetInParents<GameModeSelectorManager>() ?? (Component?)top.GetInParents<PopupPreBattle>()) is not null;

    public void PlayDay(double minutes)
    {
        while (Scenes.Current.Name is Boot.SceneName or "empty" || !SceneTransitioner.Default.viewAnimAttached.IsClosed)
        {
            if (Fingers.FirstSeen(Scenes.Find<HouseAdView>()?.buttonClose) is { } close) Fingers.Tap(close);
            senses.Wait(0.1f);
            if (senses.Seconds < StartSeconds) continue;
            Diary.Faults.Add($"The game did not start and is stuck in {Fingers.DescribeLocation()}.");
            return;
        }
        senses.StartRecording();
        // The player never quits during a battle or before its result is shown.
        while ((senses.Seconds < minutes * 60 && !isOutOfEnergy || Battle is not null) && !senses.HasFault) Act();
        if (!senses.HasFault && Diary.Wins + Diary.Missions + Diary.Gifts + Diary.Upgrades == 0)
            Diary.Faults.Add("The day brought no win, no claim and no purchase.");
    }

    private void Act()
    {
        if (Battle is { battleState: BattleState.Null } battle && !TimeScaleController.Instance.timePausing)
        {
            Fly(battle);
            return;
        }
        senses.Wait(ThinkingSeconds);
        var before = senses.HashScreen();
        if ((Senses.IsTransitioning ? null : NextTap()) is { } tap)
        {
            var taps = Diary.Taps;
            tap();
            senses.Wait(0.5f);
            // Several taps may lead back to the same screen, but a single tap must change something.
            if (Diary.Taps == taps + 1 && senses.HashScreen() == before) RecordLostTap($"{Diary.Steps.Last()} and nothing happens");
        }
        // Count turns without a tap, too. A player who finds nothing to tap is also stuck.
        var after = senses.HashScreen();
        tapsHere = after == screen ? tapsHere + 1 : 0;
        tapsSinceGain = gains == senses.Gains ? tapsSinceGain + 1 : 0;
        (screen, gains) = (after, senses.Gains);
        if (tapsHere > MaxTapsPerScreen || tapsSinceGain > MaxTapsWithoutGain) Diary.Faults.Add($"Stuck in {Fingers.DescribeLocation()}.");
    }

    private void RecordLostTap(string what)
    {
        Diary.LostTaps++;
        senses.Record($"{what}, in {(Senses.TopView is { } view ? Senses.NameOf(view) : Scenes.Current.Name)}");
    }

    /// <summary>Plays a battle until it is over, and responds to its popups.</summary>
    private void Fly(BattleModeManager battle)
    {
        var begin = senses.Seconds;
        // The menu may have selected a different boss than planned.
        if (goal is { Mode: GameModeType.BossBattle })
            goal = goal with { Level = GlobalVariable.bossLevelSelected, Difficult = GlobalVariable.Battle.difficult };
        Diary.Battles++;
        memory.Battles++;
        Diary.LongestWait = Math.Max(Diary.LongestWait, ++memory.BattlesSincePurchase);
        // battleState cannot be used, because it is already Lose while the ship explodes and can still be revived.
        var isLost = false;
        var droneJoins = 0;
        var defeat = GlobalStream.Battle.onLose.Subscribe(() => isLost = true);
        var visit = GlobalStream.Battle.onShipInstallDrone.Subscribe(_ => droneJoins++);
        while (battle.IsAlive() && battle.battleState != BattleState.Win && !isLost && !senses.HasFault)
        {
            if (senses.Seconds - begin > MaxBattleSeconds) Diary.Faults.Add($"The battle does not end: {Fingers.DescribeLocation()}.");
            if (TimeScaleController.Instance.timePausing)
            {
                senses.Wait(ThinkingSeconds);
                NextTap()?.Invoke();
                continue;
            }
            // The first battle only starts when the player touches the screen.
            if (Input.TouchCount == 0 && Scenes.Current.Name == TutorialModeManager.SceneName)
                Input.FeedTouch(0, TouchPhase.Began, new Vector2(360f, 300f));
            senses.Frame();
            pilot.Steer();
        }
        defeat?.Dispose();
        visit?.Dispose();
        Fingers.Release();
        Remember(battle.IsAlive() && battle.battleState == BattleState.Win, senses.Seconds - begin, droneJoins);
        (goal, hasEquipped, tapsSinceGain) = (null, false, 0);
    }

    /// <param name="droneJoins">Number of times that a drone joined the ship.</param>
    private void Remember(bool hasWon, double seconds, int droneJoins)
    {
        var ship = GlobalVariable.Battle.GetShipIdEquipped() ?? ShipDI.defaultShipId;
        var boosters = string.Join(' ', GlobalVariable.Battle.GetListItemEquipped().Where(id => id != ship));
        var battle = goal?.ToString() ?? "the first battle";
        var drones = string.Join(' ', DroneDI.GetListDroneUnlocked().Select(id => DroneDI.GetDroneDataUnlocked(id)!.powerLevel));
        senses.Record($"{(hasWon ? "wins" : "loses")} {battle} after {seconds:0} s with {Describe(ship)}, "
            + $"boosters ({boosters}), drones ({drones}), {droneJoins} came");
        if (hasWon) Diary.Wins++;
        if (goal is not { Mode: GameModeType.Campaign }) return;
        if (!hasWon) lost.Add(goal);
        if (goal.Difficult == DifficultType.Easy) memory.Defeats = hasWon ? 0 : memory.Defeats + 1;
    }

    private static string Describe(string ship)
    {
        var owned = OwnedShip.FromSave(ship);
        return $"{owned}, firepower {owned.Damage:0}";
    }

    private Action? NextTap() => LitButton() ?? ClosingTap() ?? Gift() ?? Popup() ?? Errand() ?? NextBattle();

    private Action? LitButton() => Senses.HighlightedButton is { } lit ? () => Fingers.Tap(lit.ScreenPosition) : null;

    /// <summary>Returns an action that closes an open ad or battle popup. Null if there is none.</summary>
    private Action? ClosingTap() => Fingers.FirstSeen(
        Scenes.Find<HouseAdView>()?.buttonClose, Scenes.Find<PopupRevive>()?.buttonReviveFree, Scenes.Find<PopupRevive>()?.buttonClose,
        Scenes.Find<PopupWinManager>()?.buttonHome, Scenes.Find<PopupLoseManager>()?.buttonHome, Scenes.Find<PopupPauseManager>()?.buttonResume)
        is { } answer ? () => Fingers.Tap(answer) : null;

    private Action? Gift()
    {
        var gift = Scenes.FindAll<Button>().Find(button => button.Interactable && ShowsText(button, Gifts) && Fingers.IsSeen(button))
            ?? Scenes.FindAll<PassLevelUI>().FindAll(x => x.normalReceiveStatus == ReceiveStatus.CanReceive)
                .Select(x => x.ButtonNormal).FirstOrDefault(Fingers.IsSeen)
            ?? Scenes.FindAll<GachaChestItemUI>().Select(x => x.ButtonOpen).FirstOrDefault(Fingers.IsSeen);
        if (gift is null) return null;
        return () =>
        {
            Diary.Gifts++;
            Fingers.Tap(gift);
        };
    }

    private Action? Popup()
    {
        if (Fingers.IsHome || IsOnTheWayToBattle || IsResult || BackManager.Topmost is not Component top) return null;
        if (Senses.TopView is not { IsOpened: true } view || top.Object.GetInParents<Canvas>() is not { Order: >= CanvasOrder.Popup }) return null;
        return () =>
        {
            Diary.Popups++;
            senses.Record($"closes {Senses.NameOf(view)}");
            // Without energy, the player stops for the day.
            if (view.Object.Get<PopupBuyEnergyManager>() is not null) isOutOfEnergy = true;
            Fingers.Press(Input.BackKey);
        };
    }

    /// <summary>Returns the next action in the menu between two battles.</summary>
    private Action? Errand()
    {
        if (Scenes.Current.Name != MainMenuManager.SceneName || goal is not null) return null;
        if (!Fingers.IsHome) return () => Fingers.GoHome(() => senses.HasFault);
        if (FindRedDot(ignoresTabBar: false) is { } dot)
        {
            return () =>
            {
                var gifts = Diary.Gifts;
                OpenAndClaim(dot);
                if (Diary.Gifts == gifts) RecordLostTap($"finds nothing to claim behind the red dot of {dot.Object.Parent?.Name}/{dot.Object.Name}");
            };
        }
        if (FindNewButton() is { } door) return () => OpenAndClaim(door);
        return () =>
        {
            if (memory.Battles % BattlesBetweenVisits == 0) shopping.Visit();
            visited.Clear();
            goal = Goal.Choose(memory, lost);
        };
    }

    /// <summary>Taps a button and claims everything on the screen that it opens.</summary>
    private void OpenAndClaim(Button door)
    {
        Fingers.Tap(door);
        senses.Wait(1f);
        for (var i = 0; i < 30 && !senses.HasFault; i++)
        {
            senses.Wait(ThinkingSeconds);
            if ((Gift() ?? (FindRedDot(ignoresTabBar: true) is { } dot ? () => Fingers.Tap(dot) : null)) is not { } claim) break;
            claim();
            senses.Wait(1.5f);
            // The reward popup must be closed before the next claim.
            senses.CloseAll(() => Scenes.Find<PopupRewardsReceivedManager>() is not { viewAnim.IsOpen: true });
        }
        Fingers.GoHome(() => senses.HasFault);
    }

    /// <summary>Returns a visible button that has a red dot and has not been tapped since the last battle.</summary>
    private Button? FindRedDot(bool ignoresTabBar)
    {
        // The campaign pass has the same arrows on each page, so they may be tapped once per page.
        var page = Scenes.Find<PopupCampaignPassManager>() is { viewAnim.IsOpen: true } pass ? pass.currentChapter : 0;
        return Scenes.FindAll<Button>().Find(button => button.Object.Find("sign/dot") is { ActiveInHierarchy: true }
            && !(ignoresTabBar && button.Object.Parent?.Name == "tab_bar") && Fingers.IsSeen(button)
            && visited.Add($"{button.Object.Parent?.Name}/{button.Object.Name}/{button.Object.SiblingIndex}/{page}"));
    }

    /// <summary>Returns a button in the home tab's side columns that has never been tapped.</summary>
    private Button? FindNewButton() => Scenes.FindAll<Button>().Find(button =>
        button.Object.Parent?.Name is "free" or "offers" && Fingers.IsSeen(button) && memory.IsFirstTime($"the door \"{button.Object.Name}\""));

    private Action? NextBattle()
    {
        if (goal is null) return null;
        if (Scenes.FindAll<PopupPreBattle>().Find(x => x.viewAnim.IsOpened) is { } before) return Prepare(before);
        if (Scenes.Find<GameModeSelectorManager>() is { viewAnim.IsOpened: true } modes) return Select(modes);
        return Fingers.FirstSeen(Scenes.Find<HomeViewManager>()?.buttonPlay) is { } play ? () => Fingers.Tap(play) : null;
    }

    private Action? Prepare(PopupPreBattle before)
    {
        if (before is PopupPreCampaignBattleManager campaign)
        {
            var wanted = goal!.Difficult switch
            {
                DifficultType.Medium => campaign.buttonMedium,
                DifficultType.Hard => campaign.buttonHard,
                _ => campaign.buttonEasy,
            };
            if (wanted.unlocked && !wanted.imageSelected.Active && Fingers.IsSeen(wanted.button)) return () => Fingers.Tap(wanted.button);
        }
        if (hasEquipped) return Fingers.IsSeen(before.buttonFight) ? () => Fingers.Tap(before.buttonFight) : null;
        return () =>
        {
            shopping.Equip(before);
            hasEquipped = true;
        };
    }

    private Action? Select(GameModeSelectorManager modes)
    {
        var (tab, button) = goal!.Mode switch
        {
            GameModeType.BossBattle => (GameModeSelectorManager.bossModeTabId, modes.buttonBossMode.button),
            GameModeType.Endless => (GameModeSelectorManager.endlessModeTabId, modes.buttonEndlessMode.button),
            _ => (GameModeSelectorManager.campaignTabId, modes.buttonCampaign.button),
        };
        if (modes.viewTab.GetCurrentTabId() != tab) return () => Fingers.Tap(button);
        switch (goal.Mode)
        {
            case GameModeType.BossBattle when Scenes.Find<BossModeSelectorManager>() is { viewAnim.IsOpened: true } bosses:
                ButtonDifficultBossMode[] hardestFirst = [bosses.buttonHard, bosses.buttonMedium, bosses.buttonEasy];
                // Go back to the previous boss if the one on the screen is locked.
                var boss = Fingers.FirstSeen(Array.Find(hardestFirst, x => x.button.Interactable)?.button, bosses.buttonPrev);
                return boss is null ? null : () => Fingers.Tap(boss);
            case GameModeType.Endless when Scenes.Find<EndlessModeSelector>() is { viewAnim.IsOpened: true } endless:
                return Fingers.FirstSeen(endless.buttonFight) is { } fight ? () => Fingers.Tap(fight) : null;
            case GameModeType.Campaign when Scenes.FindAll<ButtonLevelUI>().Find(x => x.Level == goal.Level) is { } level:
                return () =>
                {
                    level.Object.GetInParents<ScrollView>()?.ScrollTo(level.Object.Rect!, 0.1f).SetUnscaled();
                    senses.Wait(0.4f);
                    if (Fingers.IsSeen(level.button)) Fingers.Tap(level.button);
                };
            default:
                return null;
        }
    }

    private static bool ShowsText(Button button, string[] keys) =>
        button.Object.GetInChildren<Label>()?.Text is { Length: > 0 } text && Array.Exists(keys, key => text == LocalizationManager.GetText(key));
}
