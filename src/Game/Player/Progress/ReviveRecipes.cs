namespace Vantoria.Player;

/// <summary>What it costs to fly on after the ship is lost: coins the first time in a battle, then gems, and more each time.</summary>
public static class ReviveRecipes
{
    private const int CoinPerDifficult = 10000;

    // Each band reaches up to its level; what lies beyond the last one, or before level 1, has the price named in the method.
    private static readonly (int UpTo, int Price)[] CampaignCoin =
        [(10, 10000), (30, 20000), (50, 30000), (70, 40000), (90, 50000), (110, 60000), (130, 70000)];
    private static readonly (int UpTo, int Price)[] EndlessCoin = [(1, 10000), (4, 20000), (9, 30000), (15, 40000), (23, 50000)];
    private static readonly (int UpTo, int Price)[] Gem = [(50, 10), (90, 20)];
    private static readonly (int UpTo, int Price)[] BossCoin =
        [(1, 10000), (4, 20000), (8, 40000), (13, 60000), (19, 80000), (26, 100000), (34, 120000)];
    private static readonly (int UpTo, int Price)[] BossGem = [(4, 10), (12, 20), (23, 30), (34, 40)];

    /// <param name="reviveTimes">1 for the first revive that the battle offers.</param>
    public static MoneyObject GetCampaignRevive(int level, DifficultType difficult, int reviveTimes) =>
        Price(reviveTimes, GetCampaignReviveCoin(level, difficult), GetCampaignReviveGem(level));

    /// <inheritdoc cref="GetCampaignRevive"/>
    public static MoneyObject GetEndlessRevive(int stage, int reviveTimes) =>
        Price(reviveTimes, GetEndlessReviveCoin(stage), GetEndlessReviveGem(stage));

    /// <inheritdoc cref="GetCampaignRevive"/>
    public static MoneyObject GetReviveBoss(int bossLevel, int reviveTimes) =>
        Price(reviveTimes, GetBossReviveCoin(bossLevel), GetBossReviveGem(bossLevel));

    /// <summary>For prices in gems.</summary>
    public static float ReviveTimesToMultiplier(int reviveTimes) => reviveTimes switch
    {
        3 => 1.5f,
        4 => 2f,
        >= 5 => 2.5f,
        _ => 1f,
    };

    public static int GetCampaignReviveCoin(int level, DifficultType difficult) =>
        Band(CampaignCoin, level, beyond: 80000) + CoinPerDifficult * (int)difficult;

    public static int GetCampaignReviveGem(int level) => Band(Gem, level, beyond: 30);

    public static int GetEndlessReviveCoin(int stage) => Band(EndlessCoin, stage, beyond: 60000);

    public static int GetEndlessReviveGem(int stage) => Band(Gem, stage, beyond: 30);

    public static int GetBossReviveCoin(int bossLevel) => Band(BossCoin, Math.Max(bossLevel, 1), beyond: 140000);

    public static int GetBossReviveGem(int bossLevel) => Band(BossGem, Math.Max(bossLevel, 1), beyond: 80);

    private static MoneyObject Price(int reviveTimes, int coin, int gem) => reviveTimes == 1
        ? new() { moneyType = MoneyType.Coin, amount = coin }
        : new() { moneyType = MoneyType.Gem, amount = MathF.Ceiling(gem * ReviveTimesToMultiplier(reviveTimes)) };

    private static int Band((int UpTo, int Price)[] bands, int level, int beyond)
    {
        if (level < 1) return beyond;
        foreach (var (upTo, price) in bands)
            if (level <= upTo) return price;
        return beyond;
    }
}
