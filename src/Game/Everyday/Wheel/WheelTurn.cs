namespace Vantoria.Player;

/// <summary>One spin of the wheel: the index of the winning slot, and the items granted.</summary>
public sealed record WheelTurn(int Index, List<GameItem> Won)
{
    private const string Where = "lucky wheel";

    /// <summary>Uses a free spin. Returns null if today's free spins are used up.</summary>
    public static WheelTurn? TakeFree() => Take([], () => LuckyWheelDI.IsHasSpinFree, LuckyWheelDI.IncreaseSpinnedFreeInDay);

    /// <summary>Buys a spin with gems. Returns null if the player has too few gems.</summary>
    public static WheelTurn? TakeForGem() => Take([new(GameItemIdCommon.gem, LuckyWheelDI.priceGem)], static () => true, static () => { });

    /// <summary>Uses a spin earned by watching an ad. Null if today's limit is reached.</summary>
    public static WheelTurn? TakeForAd() => Take(
        [], static () => LuckyWheelDI.GetNumberSpinByAdsToday() < LuckyWheelDI.maxSpinWithAdsPerDay, LuckyWheelDI.IncreaseSpinByAdsToday);

    /// <summary>Charges the price and grants a random prize, before any animation starts. Returns null if either fails.</summary>
    private static WheelTurn? Take(List<GameItem> price, Func<bool> isAllowed, Action count)
    {
        WheelTurn? turn = null;
        Purchase.TryBuy(price, Deliver, Where, "spin");
        if (turn is not null) LuckyWheelDI.onSpin.Emit();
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
