namespace Vantoria.Battle;

/// <summary>Outcome of a battle, or <see cref="Null"/> while the battle is undecided.</summary>
public enum BattleState
{
    Null,
    Win,

    /// <summary>The player has lost. Also set while the ship explodes, even if the player can then revive it.</summary>
    Lose,

    /// <summary>Never set. While the player decides on a revive, the state is <see cref="Null"/>.</summary>
    WaitingRevive,
}

/// <summary>How the player paid for a revive.</summary>
public enum ReviveBy { None, Free, Ads, Coin, Gem }

/// <summary>Statistics of one battle.</summary>
public sealed class BattleStatus
{
    /// <summary>Number of enemies killed by the ship, including bosses.</summary>
    public int totalEnemyKilled;

    /// <summary>Coins that the player receives for this battle. Set when the battle is over.</summary>
    public int totalCoin;

    public int totalBossKilled;

    /// <summary>Number of whole seconds that the battle has lasted so far.</summary>
    public int time;

    /// <summary>Completed fraction of the battle, from 0 to 1.</summary>
    public float levelProgress;

    public int numberReviveByFree;
    public int numberReviveByAds;
    public int numberReviveByCoin;
    public int numberReviveByGem;

    /// <summary>Rewards that the win popup shows in addition to the coins.</summary>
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
