using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Rolls the contents of chests, and stores when each chest can be bought again.</summary>
public static class GachaDI
{
    public const string gacha_key = "gacha";
    public const string listChestData_key = "listChestData";
    public const string lastTimeBuy_key = "lastTimeBuy";

    /// <summary>Number of possible results of a roll, from 0 to just below 100%.</summary>
    private const int RollSteps = 1 << 24;

    private static SGNode Chests => SaveGame.Default[gacha_key][listChestData_key];

    /// <summary>Picks a chest's contents at random. Each slot is rolled independently.</summary>
    public static List<GameItem> RandomListItem(string chestId) =>
    [
        .. GachaSlotTable.GetListSlot(chestId)
            .Where(slot => Rng.Range(0, RollSteps) * (100f / RollSteps) < slot.Probability)
            .Select(slot => slot.RandomItem())
            .OfType<GameItem>(),
    ];

    public static void SetLastTimeBuy(string chestId) => Chests[chestId][lastTimeBuy_key].DateTimeValue = Clock.Now;

    /// <summary>Returns the time at which the chest was last opened. DateTime.MinValue if never.</summary>
    public static DateTime GetLastTimeBuy(string chestId) =>
        Chests.TryGetChild(out var time, chestId, lastTimeBuy_key) ? time.GetPastDateTime() : DateTime.MinValue;

    public static DateTime GetLimitBuyTimeExpiration(string chestId) =>
        GetLastTimeBuy(chestId).AddHours(GachaTable.GetRowByIdWithLog(chestId)?.LimitBuyInHours ?? 0);

    public static bool IsCanBuy(string chestId) => Clock.Now > GetLimitBuyTimeExpiration(chestId);
}
