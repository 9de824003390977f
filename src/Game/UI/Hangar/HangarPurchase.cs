using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>Purchases of the hangar: one tap buys one thing, and who is short of something is told of what.</summary>
public static class HangarPurchase
{
    /// <summary>The second tap of a double one comes sooner.</summary>
    private const double SecondsBetween = 0.25;

    /// <summary>Until somebody has seen that the button under his finger sells something else now.</summary>
    private const double SecondsOfALook = 0.8;

    /// <summary>A tap that comes sooner after another goes on with what that one did.</summary>
    private const double SecondsOfARow = 0.5;

    private static double readyAt, lookUntil;

    static HangarPurchase() => Statics.OnReset(() => (readyAt, lookUntil) = (0.0, 0.0));

    /// <param name="price">Each item once; what is short is told of the first.</param>
    public static bool TryBuy(List<GameItem> price, Func<bool> deliver, string where, string reason)
    {
        var now = Time.ExactUnscaledNow;
        if (now < lookUntil)
        {
            // Whoever taps on and on has not looked yet.
            lookUntil = Math.Max(lookUntil, now + SecondsOfARow);
            return false;
        }
        if (now < readyAt) return false;
        if (price.Find(item => !GameItemDI.IsEnough(item.id, item.amount)) is { } missing)
        {
            ShowMissing(missing.id);
            return false;
        }
        if (!Purchase.TryBuy(price, deliver, where, reason)) return false;
        readyAt = now + SecondsBetween;
        return true;
    }

    /// <summary>A purchase has changed the panel, or what lay over it is gone: quick taps were meant for that.</summary>
    public static void DelayNextPurchase() => lookUntil = Time.ExactUnscaledNow + SecondsOfALook;

    private static void ShowMissing(string itemId)
    {
        var type = GameItemTable.GetType(itemId);
        if (type == GameItemType.Money)
        {
            PopupAskGetMore.ShowForMoney(MoneyExtension.FromString(itemId));
            return;
        }
        ShopSounds.Refused.Play();
        switch (type)
        {
            case GameItemType.EvolutionStone: ToastMultiple.Show_L_UI("not enough evolution stone"); break;
            case GameItemType.Normal when itemId == GameItemIdCommon.droneTicket: ToastMultiple.Show_L_UI("ban khong du ve drone"); break;
            default: ToastMultiple.Show_L_UI("not enough amount of this item"); break;
        }
    }
}
