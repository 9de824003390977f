namespace Vantoria.Player;

/// <summary>Pays for a chest and hands over what is in it, at one moment and before anything moves on the screen.</summary>
public static class ChestOpening
{
    private const string Where = "gacha";

    /// <summary>Answers what was in it; none when the player owns no such chest.</summary>
    public static List<GameItem>? OpenOwned(string chestId) => Open(chestId, new(chestId, 1f), "open chest");

    /// <summary>None when the player has too few gems, or has to wait for the next one.</summary>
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
