namespace Vantoria.Player;

/// <summary>Prices for reviving the ship. The first revive costs coins, all others cost gems.</summary>
public static class ReviveRecipes
{
    private const int CoinPerDifficult = 10000;

    // Each price applies up to its MaxLevel, inclusive. Above the last MaxLevel, the price passed to FindPrice applies.
    private static readonly (int MaxLevel, int Price)[] CampaignCoin =
        [(10, 10000), (30, 20000), (50, 30000), (70, 40000), (90, 50000), (110, 60000), (130, 70000)];
    private static readonly (int MaxLevel, int Price)[] EndlessCoin = [(1, 10000), (4, 20000), (9, 30000), (15, 40000), (23, 50000)];
    private static readonly (int MaxLevel, int Price)[] Gem = [(50, 10), (90, 20)];
    private static readonly (int MaxLevel, int Price)[] BossCoin =
        [(1, 10000), (4, 20000), (8, 40000), (13, 60000), (19, 80000), (26, 100000), (34, 120000)];
    private static readonly (int MaxLevel, int Price)[] BossGem = [(4, 10), (12, 20), (23, 30), (34, 40)];

    /// <summary>Returns the price of a revive in a campaign level.</summary>
    /// <param name="reviveTimes">1 for the first revive.</param>
    public static MoneyObject GetCampaignRevive(int level, DifficultType difficult, int reviveTimes) =>
        Price(reviveTimes, GetCampaignReviveCoin(level, difficult), GetCampaignReviveGem(level));

    /// <summary>Returns the price of a revive in an endless stage.</summary>
    /// <param name="reviveTimes">1 for the first revive.</param>
    public static MoneyObject GetEndlessRevive(int stage, int reviveTimes) =>
        Price(reviveTimes, GetEndlessReviveCoin(stage), GetEndlessReviveGem(stage));

    /// <summary>Returns the price of a revive in a boss level.</summary>
    /// <param name="reviveTimes">1 for the first revive.</param>
    public static MoneyObject GetReviveBoss(int bossLevel, int reviveTimes) =>
        Price(reviveTimes, GetBossReviveCoin(bossLevel), GetBossReviveGem(bossLevel));

    /// <summary>Returns the multiplier for the gem price of a revive.</summary>
    /// <param name="reviveTimes">1 for the first revive of a battle.</param>
    public static float ReviveTimesToMultiplier(int reviveTimes) => reviveTimes switch
    {
        3 => 1.5f,
        4 => 2f,
        >= 5 => 2.5f,
        _ => 1f,
    };

    public static int GetCampaignReviveCoin(int level, DifficultType difficult) =>
        FindPrice(CampaignCoin, level, otherwise: 80000) + CoinPerDifficult * (int)difficult;

    public static int GetCampaignReviveGem(int level) => FindPrice(Gem, level, otherwise: 30);

    public static int GetEndlessReviveCoin(int stage) => FindPrice(EndlessCoin, stage, otherwise: 60000);

    public static int GetEndlessReviveGem(int stage) => FindPrice(Gem, stage, otherwise: 30);

    public static int GetBossReviveCoin(int bossLevel) => FindPrice(BossCoin, Math.Max(bossLevel, 1), otherwise: 140000);

    public static int GetBossReviveGem(int bossLevel) => FindPrice(BossGem, Math.Max(bossLevel, 1), otherwise: 80);

    private static MoneyObject Price(int reviveTimes, int coin, int gem) => reviveTimes == 1
        ? new() { moneyType = MoneyType.Coin, amount = coin }
        : new() { moneyType = MoneyType.Gem, amount = MathF.Ceiling(gem * ReviveTimesToMultiplier(reviveTimes)) };

    private static int FindPrice((int MaxLevel, int Price)[] prices, int level, int otherwise)
    {
        if (level < 1) return otherwise;
        foreach (var (maxLevel, price) in prices)
            if (level <= maxLevel) return price;
        return otherwise;
    }
}
