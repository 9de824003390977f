namespace Vantoria.Player;

/// <summary>One spin of the wheel: the position of the winning slot in its list, and the items granted.</summary>
public sealed record WheelTurn(int Index, List<GameItem> Won)
{
    private const string Where = "lucky wheel";

    /// <summary>Returns null if today's free spins are used up.</summary>
    public static WheelTurn? TakeFree() => Take([], () => LuckyWheelDI.IsHasSpinFree, LuckyWheelDI.IncreaseSpinnedFreeInDay);

    /// <summary>Returns null if the player has too few gems.</summary>
    public static WheelTurn? TakeForGem() => Take([new(GameItemIdCommon.gem, LuckyWheelDI.priceGem)], static () => true, static () => { });

    /// <summary>Spins for a watched ad. Returns null if today's limit of such spins is reached.</summary>
    public static WheelTurn? TakeForAd() => Take(
        [], static () => LuckyWheelDI.GetNumberSpinByAdsToday() < LuckyWheelDI.maxSpinWithAdsPerDay, LuckyWheelDI.IncreaseSpinByAdsToday);

    /// <summary>Picks the prize, pays and grants it in one step, before the animation: a player who quits during it keeps the prize.</summary>
    private static WheelTurn? Take(List<GameItem> price, Func<bool> isAllowed, Action count)
    {
        WheelTurn? turn = null;
        Purchase.TryBuy(price, Deliver, Where, "spin");
        if (turn is not null) GlobalStream.LuckyWheel.onSpin.Emit();
        return turn;

        bool Deliver()
        {
            var category = LuckyWheelDI.GetCategory();
            if (!isAllowed() || LuckyWheelTable.GetRandomIndexWithProbability(category) is not (>= 0 and var index)) return false;
            var prize = LuckyWheelTable.GetListRowByCategory(category)[index].Item;
            var given = GameItemDI.PlusItem(prize.id, prize.amount, Where, "spin lucky wheel");
            if (!given.success) return false;
            count();
            Log.Info("Quay được: " + prize.id);
            turn = new(index, given.listPlussed);
            return true;
        }
    }
}
