namespace Vantoria.Benchmarks;

/// <summary>Measures how long it takes to load the tables that the game needs at startup.</summary>
public sealed class TableLoading : IBenchmark
{
    public IEnumerable<Figure> Measure(int effort)
    {
        // Read a settings file first, as the game does. Otherwise, the measurement would include initialising the JSON reader.
        _ = Resources.Load<StoreSetting>("Settings/Store");
        // The first run matters most, since players wait for it.
        yield return new Figure("Tables read at startup, first time", Timing.Best(1, Load), 50, "ms");
        yield return new Figure("Tables read at startup, again", Timing.Best(10 * effort, Reload), 50, "ms");
    }

    private static void Reload()
    {
        GameLoop.Reset();
        Load();
    }

    private static void Load()
    {
        GameItemTable.CacheTable();
        CampaignLevelTable.CacheTable();
        ShipTable.CacheTable();
        ShipUpgradeBulletTable.CacheTable();
        ShipUpgradePowerTable.CacheTable();
        DroneTable.CacheTable();
        DroneUpgradeTable.CacheTable();
        DailyRewardTable.CacheTable();
        LuckyWheelTable.CacheTable();
    }
}
