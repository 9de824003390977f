using Nimbrel.SaveGameSystem;

namespace Game.Tests.Player;

public sealed class ProgressTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_campaign_level_gives_one_star_for_each_difficulty()
    {
        CampaignLevelDI.SetLevelCompleted(7, DifficultType.Hard);
        CampaignLevelDI.SetLevelCompleted(3, DifficultType.Easy);
        CampaignLevelDI.SetLevelCompleted(3, DifficultType.Medium);
        CampaignLevelDI.SetLevelCompleted(3, DifficultType.Hard);
        Assert.Equal((7, 8), (CampaignLevelDI.MaxLevelCompleted, CampaignLevelDI.MaxLevelCanPlay));
        Assert.Equal([0, 1, 3], new[] { 1, 7, 3 }.Select(CampaignLevelDI.GetStarReachedOfLevel));
        Assert.Equal((4, 1), (CampaignLevelDI.GetTotalStarReached(), CampaignLevelDI.CountLevel3Star()));
        Assert.False(CampaignLevelDI.GetLevelCompleted(7, DifficultType.Easy));
        Assert.Equal([5, 10], new[] { 40, 41 }.Select(CampaignLevelDI.GetEnergyOfLevel));
        Assert.Empty(host.Errors);

        CampaignLevelDI.SetLevelCompleted(9, (DifficultType)3);
        Assert.Equal((9, 0), (CampaignLevelDI.MaxLevelCompleted, CampaignLevelDI.GetStarReachedOfLevel(9)));
        Assert.Equal(["Chưa code DifficultType này: 3"], host.Errors);
    }

    [Fact]
    public void Boss_mode_offers_the_first_unbeaten_level_on_the_easiest_unfinished_difficulty()
    {
        BossModeTable.InitTable([.. Enumerable.Range(1, 10).Select(level => new BossModeRow { Level = level })]);
        Assert.Equal(1, BossModeDI.GetMinLevelNotComplete());
        Win(DifficultType.Easy, 10);
        Win(DifficultType.Medium, 4);
        Assert.Equal(5, BossModeDI.GetMinLevelNotComplete());
        BossModeDI.SetLevelCompleted(6, DifficultType.Medium);
        Assert.Equal(5, BossModeDI.GetMinLevelNotComplete());
        Win(DifficultType.Medium, 10);
        Win(DifficultType.Hard, 10);
        Assert.Equal(10, BossModeDI.GetMinLevelNotComplete());

        BossModeDI.PlusGemDropped(2, DifficultType.Medium, 5);
        BossModeDI.PlusGemDropped(2, DifficultType.Medium, 5);
        var level = BossModeDI.GetBossModeLevelSgData(2);
        Assert.Equal((3, 0, 10), (level.CountCompleted(), level.easyGemDropped, level.GetGemDropped(DifficultType.Medium)));
        Assert.Equal(0, BossModeDI.GetBossModeLevelSgData(11).CountCompleted());

        static void Win(DifficultType difficult, int levels)
        {
            for (var level = 1; level <= levels; level++) BossModeDI.SetLevelCompleted(level, difficult);
        }
    }

    [Fact]
    public void The_endless_stage_number_stops_one_after_the_last_stage_in_the_table()
    {
        EndlessStageTable.InitTable([new() { Stage = 1 }, new() { Stage = 2 }]);
        EndlessModeDI.IncreaseCompletedToWave(8);
        EndlessModeDI.IncreaseCompletedToWave(3);
        Assert.Equal((1, 8), (EndlessModeDI.CurrentStage, EndlessModeDI.CompletedToWave));
        for (var i = 0; i < 3; i++) EndlessModeDI.SetReceivedReward();
        Assert.Equal((3, 0), (EndlessModeDI.CurrentStage, EndlessModeDI.CompletedToWave));
    }

    [Theory]
    [InlineData(int.MinValue)]
    [InlineData(int.MaxValue)]
    public void The_game_can_be_played_with_invalid_numbers_in_the_save(int stored)
    {
        var save = SaveGame.Default;
        save["campaign_level"]["max_level_completed"].IntValue = save["endless_mode"]["current_stage"].IntValue = stored;
        save["energy"]["amount"].IntValue = stored;
        save["energy"]["last_time_recovery"].StringValue = "tomorrow";
        ShipDI.UnlockShip("ship_1");
        save["ship"]["list_ship_data"]["ship_1"]["max_bullet_level"].IntValue = stored;
        save["ship"]["list_ship_data"]["ship_99"]["unlocked"].BoolValue = true;
        var (level, stage) = stored < 0 ? (1, 1) : (CampaignLevelTable.Rows.Count + 1, EndlessStageTable.Rows.Count + 1);
        Assert.Equal((level, stage), (CampaignLevelDI.MaxLevelCanPlay, EndlessModeDI.CurrentStage));
        Assert.Equal(Math.Max(stored, ShipDI.defaultMaxBulletLevel), ShipDI.GetShipDataUnlocked("ship_1")!.maxBulletLevel);
        Assert.Equal(stored < 0, ShipDI.UpgradeMaxBulletLevel("ship_1"));
        Assert.Equal(["ship_1"], ShipDI.GetListShipUnlocked());
        Assert.Equal(DateTime.MinValue, EnergyDI.LastTimeRecovery);
        EnergyDI.PlusEnergy(5);
        Assert.True(EnergyDI.Amount >= 5);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void The_save_records_that_a_battle_is_in_progress_until_it_ends()
    {
        InBattleDI.SaveForCampaign(12, DifficultType.Hard);
        InBattleDI.SaveForEndless(3);
        Assert.Equal(
            (true, GameModeType.Endless, 3, DifficultType.Hard),
            (InBattleDI.IsInBattle, InBattleDI.GameMode, InBattleDI.Level, InBattleDI.Difficult));
        InBattleDI.Clear();
        Assert.Equal((false, 3), (InBattleDI.IsInBattle, InBattleDI.Level));
    }

    [Theory]
    [InlineData("campaign", 45, 2, "50000 10 15 20 25 25")]
    [InlineData("campaign", 60, 0, "40000 20 30 40 50 50")]
    [InlineData("campaign", 131, 0, "80000 30 45 60 75 75")]
    [InlineData("endless", 1, 0, "10000 10 15 20 25 25")]
    [InlineData("endless", 15, 0, "40000 10 15 20 25 25")]
    [InlineData("endless", 16, 0, "50000 10 15 20 25 25")]
    [InlineData("endless", 24, 0, "60000 10 15 20 25 25")]
    [InlineData("boss", 4, 0, "20000 10 15 20 25 25")]
    [InlineData("boss", 5, 0, "40000 20 30 40 50 50")]
    [InlineData("boss", 12, 0, "60000 20 30 40 50 50")]
    [InlineData("boss", 13, 0, "60000 30 45 60 75 75")]
    [InlineData("boss", 20, 0, "100000 30 45 60 75 75")]
    [InlineData("boss", 24, 0, "100000 40 60 80 100 100")]
    [InlineData("boss", 39, 0, "140000 80 120 160 200 200")]
    [InlineData("boss", 90, 0, "140000 80 120 160 200 200")]
    public void The_first_revive_costs_coins_and_later_ones_cost_gems(string mode, int level, int difficult, string prices)
    {
        var all = Enumerable.Range(1, 6).Select(n => mode switch
        {
            "campaign" => ReviveRecipes.GetCampaignRevive(level, (DifficultType)difficult, n),
            "endless" => ReviveRecipes.GetEndlessRevive(level, n),
            _ => ReviveRecipes.GetReviveBoss(level, n),
        }).ToList();
        Assert.Equal(prices, string.Join(" ", all.Select(price => price.amount)));
        Assert.Equal([MoneyType.Coin, MoneyType.Gem], all.Take(2).Select(price => price.moneyType));
    }

    [Fact]
    public void Bloom_uses_its_default_setting_until_the_player_changes_it()
    {
        Assert.True(SettingDI.IsBloom());
        SettingDI.SetIsBloom(false);
        Assert.False(SettingDI.IsBloom());
    }
}
