namespace Vantoria.Benchmarks;

/// <summary>The tables that the start of the game waits for.</summary>
public sealed class TableLoading : IBenchmark
{
    public IEnumerable<Figure> Measure(int effort)
    {
        // The first picture, which is measured elsewhere, has read settings by then.
        _ = Resources.Load<StoreSetting>("Settings/Store");
        // The first time counts: it is what a player waits for.
        yield return new Figure("tables of the start, first time", Stopwatched.Best(1, Load), 50, "ms");
        yield return new Figure("tables of the start, again", Stopwatched.Best(10 * effort, Reload), 50, "ms");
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
