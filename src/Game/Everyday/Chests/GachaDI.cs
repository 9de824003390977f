using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>What a chest holds, and when the next one can be bought.</summary>
public static class GachaDI
{
    public const string gacha_key = "gacha";
    public const string listChestData_key = "listChestData";
    public const string lastTimeBuy_key = "lastTimeBuy";

    /// <summary>A slot's chance is drawn this finely; 100 % itself never comes up, so that a slot of 100 always gives.</summary>
    private const int Steps = 1 << 24;

    private static SGNode Chests => SaveGame.Default[gacha_key][listChestData_key];

    /// <summary>Draws each slot for itself.</summary>
    public static List<GameItem> RandomListItem(string chestId) =>
    [
        .. GachaSlotTable.GetListSlot(chestId)
            .Where(slot => Rng.Range(0, Steps) * (100f / Steps) < slot.Probability)
            .Select(slot => slot.RandomItem())
            .OfType<GameItem>(),
    ];

    public static void SetLastTimeBuy(string chestId) => Chests[chestId][lastTimeBuy_key].DateTimeValue = Clock.Now;

    /// <summary>Opened while the clock was ahead, it counts as opened now: nobody waits for that date.</summary>
    public static DateTime GetLastTimeBuy(string chestId) =>
        Chests.TryGetChild(out var time, chestId, lastTimeBuy_key) ? time.GetPastDateTime() : DateTime.MinValue;

    public static DateTime GetLimitBuyTimeExpiration(string chestId) =>
        GetLastTimeBuy(chestId).AddHours(GachaTable.GetRowByIdWithLog(chestId)?.LimitBuyInHours ?? 0);

    public static bool IsCanBuy(string chestId) => Clock.Now > GetLimitBuyTimeExpiration(chestId);
}
