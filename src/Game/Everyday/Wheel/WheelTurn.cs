namespace Vantoria.Player;

/// <summary>A turn of the wheel: the slot that won, by its position, and what the player got from it.</summary>
public sealed record WheelTurn(int Index, List<GameItem> Won)
{
    private const string Where = "lucky wheel";

    /// <summary>None when today's free turns are used up.</summary>
    public static WheelTurn? TakeFree() => Take([], () => LuckyWheelDI.IsHasSpinFree, LuckyWheelDI.IncreaseSpinnedFreeInDay);

    /// <summary>None when the player has too few gems.</summary>
    public static WheelTurn? TakeForGem() => Take([new(GameItemIdCommon.gem, LuckyWheelDI.priceGem)], static () => true, static () => { });

    /// <summary>For an ad that was watched. None when there were enough of them today.</summary>
    public static WheelTurn? TakeForAd() => Take(
        [], static () => LuckyWheelDI.GetNumberSpinByAdsToday() < LuckyWheelDI.maxSpinWithAdsPerDay, LuckyWheelDI.IncreaseSpinByAdsToday);

    /// <summary>Draws, pays and grants at one moment, before anything turns: who quits meanwhile has his prize.</summary>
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
