namespace Game.Tests.Services;

public sealed class AnalyticsTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly SceneObject services;

    public AnalyticsTests()
    {
        services = host.Add(GameServices.Create());
        Assert.True(host.RunUntilDone(() => HasLogged("Bật FirebaseAnalytics")));
        AnalyticsSetUserProperty.SetAll();
        host.ClearLogs();
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Money_changes_are_sent_to_analytics_with_their_source_and_reason()
    {
        MoneyDI.PlusCoin(12.9f, "campaign mode", "win reward");
        MoneyDI.MinusGem(5, "shop", "chest");
        Assert.Equal(
            ["User property coin=12", "User property total_coin=12", "Event plus_coin where=campaign mode, reason=win reward, amount=12"], Sent());

        MoneyDI.PlusGem(3);
        Assert.Equal("Analytics - Parameter value cannot null: where", Assert.Single(host.Errors));
        Assert.Equal(["User property gem=3", "User property total_gem=3"], Sent());

        services.DestroyNow();
        host.Add(GameServices.Create());
        host.Frame();
        host.ClearLogs();
        MoneyDI.MinusGem(1, "shop", "chest");
        Assert.Single(Sent(), x => x.StartsWith("Event minus_gem"));
    }

    [Fact]
    public void Battles_and_hangar_upgrades_are_sent_to_analytics()
    {
        Report(BattleTurn.Start, GameModeType.Campaign, 12);
        Report(BattleTurn.Leave, GameModeType.Campaign, 12);
        Report(BattleTurn.Win, GameModeType.BossBattle, 3);
        Report(BattleTurn.Lose, GameModeType.Endless, 7);
        ShipDI.UnlockShip("ship_1");
        ShipDI.UpgradePowerLevel("ship_1");
        DroneDI.UnlockDrone("drone_2");
        Assert.Equal(
            [
                "Event start_campaign_level_12", "Progression started Camp_Level_Start Level12",
                "Progression failed Camp_Level_Leave Level12",
                "Progression completed Boss_Level_Completed Level3",
                "Progression failed Endless_Level_Failed Level7",
                "Event unlock_ship ship_id=ship_1", "Event upgrade_ship_power_level ship_id=ship_1, power_level=2",
                "Event unlock_drone drone_id=drone_2",
            ], Sent());
        Assert.Empty(host.Errors);

        static void Report(BattleTurn turn, GameModeType mode, int level) =>
            GlobalStream.Battle.onReport.Emit(new(turn, mode, level, DifficultType.Hard));
    }

    [Fact]
    public void Invalid_analytics_events_are_dropped_with_an_error()
    {
        AnalyticsManager.LogEvent("");
        AnalyticsManager.LogEvent("a", "", 1);
        AnalyticsManager.LogEvent("a", "b", "");
        AnalyticsManager.LogEvent("a", new Dictionary<string, object?> { ["where"] = "x", ["reason"] = null });
        AnalyticsManager.SetUserProperty("a", null);
        Assert.Equal(
            [
                "Analytics - Event name cannot empty", "Analytics - Parameter name cannot empty",
                "Analytics - Parameter value string cannot empty: b",
                "Analytics - Parameter value cannot null: reason", "Analytics - UserProperty value cannot empty: a",
            ], host.Errors);
        Assert.Empty(Sent());
        host.ClearLogs();

        // A parameter of an unsupported type is dropped, but the event is still sent.
        AnalyticsManager.LogEvent("a", new Dictionary<string, object?> { ["half"] = 1.5f, ["yes"] = true, ["many"] = 5L });
        Assert.Equal(["Event a half=1.5, many=5"], Sent());
        Assert.Empty(host.Errors);
    }

    private string[] Sent()
    {
        var sent = host.Logs.Select(x => x.Text).Where(x => Array.Exists(["Event ", "User property ", "Progression "], x.StartsWith)).ToArray();
        host.ClearLogs();
        return sent;
    }

    private bool HasLogged(string text) => host.Logs.Any(x => x.Text == text);
}
