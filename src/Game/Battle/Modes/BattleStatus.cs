namespace Vantoria.Battle;

/// <summary>How a battle was decided. Null as long as it is not, also while the player thinks about a revive.</summary>
public enum BattleState { Null, Win, Lose, WaitingRevive }

/// <summary>How a revive was paid.</summary>
public enum ReviveBy { None, Free, Ads, Coin, Gem }

/// <summary>The tally of one battle.</summary>
public sealed class BattleStatus
{
    /// <summary>By the ship, bosses included.</summary>
    public int totalEnemyKilled;

    /// <summary>What the battle pays, known once it is won.</summary>
    public int totalCoin;

    public int totalBossKilled;

    /// <summary>Whole seconds.</summary>
    public int time;

    /// <summary>0 to 1.</summary>
    public float levelProgress;

    public int numberReviveByFree;
    public int numberReviveByAds;
    public int numberReviveByCoin;
    public int numberReviveByGem;

    /// <summary>What the win popup shows beside the coins.</summary>
    public List<GameItem> listItemReward = [];

    public bool hasBossKilled => totalBossKilled > 0;
    public int TotalNumberRevive => numberReviveByFree + numberReviveByAds + numberReviveByCoin + numberReviveByGem;

    public void PlusNumberRevive(ReviveBy by)
    {
        switch (by)
        {
            case ReviveBy.Free: numberReviveByFree++; break;
            case ReviveBy.Ads: numberReviveByAds++; break;
            case ReviveBy.Coin: numberReviveByCoin++; break;
            case ReviveBy.Gem: numberReviveByGem++; break;
            default: Log.Error("Not code for revive type: " + by); break;
        }
    }
}
