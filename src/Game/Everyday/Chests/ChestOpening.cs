namespace Vantoria.Player;

/// <summary>Pays for a chest and grants its contents in one step, before any animation starts.</summary>
public static class ChestOpening
{
    private const string Where = "gacha";

    /// <summary>Opens an owned chest. Returns its contents, or null if the player has no such chest.</summary>
    public static List<GameItem>? OpenOwned(string chestId) => Open(chestId, new(chestId, 1f), "open chest");

    /// <summary>Buys and opens a chest. Returns its contents, or null if it cannot be bought now.</summary>
    public static List<GameItem>? Buy(string chestId) => GachaTable.GetRowByIdWithLog(chestId) is { } row && GachaDI.IsCanBuy(chestId)
        ? Open(chestId, new(GameItemIdCommon.gem, row.PriceGem), "buy chest: " + chestId)
        : null;

    private static List<GameItem>? Open(string chestId, GameItem price, string reason)
    {
        List<GameItem>? given = null;
        var isOpen = Purchase.TryBuy([price], () =>
        {
            given = GameItemDI.PlusListItem(GachaDI.RandomListItem(chestId), Where, "chest item").listPlussed;
            GachaDI.SetLastTimeBuy(chestId);
            return true;
        }, Where, reason);
        if (!isOpen) return null;
        Log.Info("Open chest: " + chestId);
        GlobalStream.Gacha.onOpenChest.Emit(chestId);
        return given;
    }
}
