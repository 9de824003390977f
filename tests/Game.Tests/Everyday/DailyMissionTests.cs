using Vantoria.Missions;

namespace Game.Tests.Everyday;

public sealed class DailyMissionTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public DailyMissionTests() => Nimbrel.LocalizationSystem.LocalizationManager.SetLanguage("en");

    public void Dispose() => host.Dispose();

    private static List<string> Today => DailyMissionDI.GetListMissionToday();

    private static void PreparePlayer(int level)
    {
        for (var i = 1; i <= level; i++) CampaignLevelDI.SetLevelCompleted(i, DifficultType.Easy);
        foreach (var ship in new[] { "ship_1", "ship_2", "ship_3" }) ShipDI.UnlockShip(ship);
    }

    private void StartNextDay()
    {
        host.Calendar.Advance(TimeSpan.FromDays(1));
        Assert.True(DayChange.RunIfNewDay());
    }

    private static void SetTodaysMissions(params string[] missions)
    {
        DailyMissionTable.InitTable(DailyMissionTable.Rows.FindAll(row => missions.Contains(row.Id)));
        DailyMissionDI.ResetNewDay();
        Assert.Equal(missions.Order(), Today.Order());
    }

    [Fact]
    public void Each_day_has_six_random_missions_and_repeats_none_of_the_day_before()
    {
        DayChange.RunIfNewDay();
        var seen = new HashSet<string>(Today);
        for (var day = 0; day < 60; day++)
        {
            var yesterday = Today;
            StartNextDay();
            Assert.Equal((6, 0), (Today.Distinct().Count(), Today.Intersect(yesterday).Count()));
            seen.UnionWith(Today);
        }
        Assert.Equal(DailyMissionTable.Rows.Count, seen.Count);
    }

    [Fact]
    public void A_VIP_benefit_doubles_the_number_of_daily_missions()
    {
        VipTable.InitTable([new() { Level = 1, PointRequired = 1 }]);
        VipBenefitTable.InitTable([new() { Level = 1, BenefitId = VipBenefitLibrary.double_daily_quest, BenefitValue = 1 }]);
        VipDI.PlusPoint(1);
        StartNextDay();
        Assert.Equal(12, Today.Count);
    }

    [Fact]
    public void A_daily_mission_reward_can_be_claimed_once_and_only_on_the_day_of_the_mission()
    {
        PreparePlayer(level: 4);
        SetTodaysMissions("daily_win_1", "daily_win_2", "daily_use_booster", "daily_upgrade_ship", "daily_get_boom", "daily_wave_1");
        Assert.Equal(0, DailyMissionDI.ClaimMissionReward("daily_win_1"));
        foreach (var id in Today) DailyMissionDI.PlusProgressPure(id, 100f);
        foreach (var id in Today.Take(5))
        {
            Assert.Equal(0, DailyMissionDI.ClaimFinalReward());
            Assert.Equal(DailyMissionTable.GetRewardCoinAmount(id), DailyMissionDI.ClaimMissionReward(id));
            Assert.Equal(0, DailyMissionDI.ClaimMissionReward(id));
        }
        Assert.Equal((10, 0, 10f), (DailyMissionDI.ClaimFinalReward(), DailyMissionDI.ClaimFinalReward(), MoneyDI.Gem));
        var (coins, left) = (MoneyDI.Coin, Today[5]);
        host.Calendar.Advance(TimeSpan.FromDays(31));
        DayChange.RunIfNewDay();
        Assert.Equal((0, 0, false),
            (DailyMissionDI.ClaimMissionReward(left), DailyMissionDI.ClaimFinalReward(), DailyMissionDI.IsReceivedFinalReward()));
        Assert.Equal(coins, MoneyDI.Coin);
    }

    [Fact]
    public void The_visible_mission_list_updates_after_a_claim_and_on_a_new_day()
    {
        PreparePlayer(level: 4);
        StartNextDay();
        ViewResources.Instance.OpenViewForce("daily mission");
        var rows = ViewResources.Instance.Require<DailyMissionViewManager>("daily mission").listRowUI;
        var done = Today[3];
        DailyMissionDI.PlusProgressPure(done, 100_000f);
        DailyMissionDI.onResetNewDay.Emit();
        host.Run(0.5);
        var row = rows.Find(row => row.Id == done)!;
        Assert.Equal((0, ReceiveStatus.CanReceive, true), (row.Object.SiblingIndex, row.ReceiveStatus, row.ButtonCollect.Interactable));
        var coins = MoneyDI.Coin;
        row.ButtonCollect.Click();
        row.ButtonCollect.Click();
        host.Run(0.5);
        Assert.Equal((0, coins + DailyMissionTable.GetRewardCoinAmount(done)), (row.Object.SiblingIndex, MoneyDI.Coin));
        DailyMissionDI.onResetNewDay.Emit();
        Assert.Equal(5, row.Object.SiblingIndex);

        var late = Today.Find(id => id != done)!;
        DailyMissionDI.PlusProgressPure(late, 100_000f);
        StartNextDay();
        Assert.Equal(Today.Order(), rows.Select(x => x.Id).Order());
        Assert.DoesNotContain(rows, x => x.ButtonCollect.Interactable);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Missions_added_while_the_list_is_hidden_are_lit_and_can_be_claimed()
    {
        DayChange.RunIfNewDay();
        var view = ViewResources.Instance.Require<DailyMissionViewManager>("daily mission");
        view.viewAnim.CloseInstant();
        // The highest VIP level doubles the number of missions.
        VipDI.PlusPoint(VipTable.Rows[^1].PointRequired);
        StartNextDay();
        foreach (var id in Today) DailyMissionDI.PlusProgressPure(id, 100_000f);
        view.viewAnim.Open();
        host.Run(0.5);
        var done = Today.Count(DailyMissionDI.CanReceiveMissionReward);
        Assert.Equal((12, done, done), (view.listRowUI.Count, view.listRowUI.Count(row => row.ButtonCollect.Interactable),
            view.rowUiContainer.GetAllInChildren<Image>().Count(image => image.Sprite == Art.Sprite("ui/panel_light"))));
    }

    [Fact]
    public void A_repeated_daily_mission_starts_without_its_earlier_progress()
    {
        PreparePlayer(level: 4);
        SetTodaysMissions("daily_win_1");
        GlobalStream.Battle.onWinCampaignLevel.Emit(1);
        Assert.Equal(1f, DailyMissionDI.GetProgress("daily_win_1"));
        DailyMissionDI.ResetNewDay();
        Assert.Empty(Today);
        GlobalStream.Battle.onWinCampaignLevel.Emit(2);
        Assert.Equal(1f, DailyMissionDI.GetProgress("daily_win_1"));
        DailyMissionDI.ResetNewDay();
        GlobalStream.Battle.onWinCampaignLevel.Emit(3);
        Assert.Equal((1f, 1), (DailyMissionDI.GetProgress("daily_win_1"), Today.Count));
    }

    [Theory]
    [InlineData("Campaign", true, "daily_kill_1 daily_kill_2 daily_kill_boss daily_kill_medium")]
    [InlineData("EndlessMode", true, "daily_kill_1 daily_kill_2 daily_kill_boss daily_kill_medium daily_kill_endless")]
    [InlineData("TryMode", true, "")]
    [InlineData("Campaign", false, "")]
    public void Kill_missions_count_only_kills_in_their_own_battle_mode(string scene, bool isKilled, string counting)
    {
        PreparePlayer(level: 20);
        StartAll();
        Scenes.Load(scene, new SceneTemplate(() => []));
        host.Frame();
        GlobalVariable.Battle.difficult = DifficultType.Medium;
        var boss = EnemyTable.Rows.Find(row => row.EnemyType == EnemyType.Boss)!.EnemyId;
        var stats = new ObjectAttribute { id = boss };
        var enemy = host.Add(new SceneObject("boss") { stats, new EnemyInfo { enemyAttribute = stats } });
        GlobalStream.Battle.onEnemyDead.Emit(new() { enemy = enemy, killer = isKilled ? host.Add(new SceneObject("ship")) : null });
        GlobalStream.Battle.onEnemyDead.Emit(new() { enemy = enemy, killer = enemy });
        Assert.Equal(counting, Progressed("daily_kill"));
    }

    [Fact]
    public void Each_event_counts_only_towards_the_missions_that_require_it()
    {
        PreparePlayer(level: 20);
        StartAll();
        (Action Raise, string Counting)[] events =
        [
            (() => GlobalStream.Battle.onWinCampaignLevel.Emit(3), "daily_win_1 daily_win_2"),
            (() => GlobalStream.Battle.onEnterGameMode.Emit(GameModeType.BossBattle), "daily_enter_boss"),
            (() => GlobalStream.Battle.onUseBooster.Emit("boom"), "daily_use_booster"),
            (() => GlobalStream.Gacha.onOpenChest.Emit("chest_1"), "daily_open_chest"),
            (() => LuckyWheelDI.onSpin.Emit(), "daily_spin_1 daily_spin_2"),
            (() => ShipDI.UpgradePowerLevel("ship_1"), "daily_upgrade_ship"),
            (() => GameItemDI.PlusItem("boom", 3f), "daily_get_boom"),
            (() => GameItemDI.MinusItem("boom", 3f), ""),
            (() => MoneyDI.PlusCoin(500f), ""),
            (() => MoneyDI.MinusCoin(600f), ""),
            (() => MoneyDI.MinusCoin(500f), "daily_spend_coin_1 daily_spend_coin_2"),
            (() => TimeOnlineDI.PlusTimeOnline(119), "daily_play_1 daily_play_2"),
        ];
        foreach (var (raise, counting) in events)
        {
            Nimbrel.SaveGameSystem.SaveGame.Default[DailyMissionDI.daily_mission_key].DeleteAllChild();
            raise();
            Assert.Equal(counting, Progressed("daily"));
        }
        Assert.Equal(1f, DailyMissionDI.GetProgress("daily_play_1"));
    }

    private static void StartAll()
    {
        foreach (var row in DailyMissionTable.Rows) row.Motor!.StartMotor();
    }

    private static string Progressed(string prefix) => string.Join(" ",
        DailyMissionTable.Rows.Select(row => row.Id)
            .Where(id => id.StartsWith(prefix, StringComparison.Ordinal) && DailyMissionDI.GetProgress(id) > 0f));
}
