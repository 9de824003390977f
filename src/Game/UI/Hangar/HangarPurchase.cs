using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>Handles purchases in the hangar. Ignores accidental repeated taps, and tells the player which item they have too few of.</summary>
public static class HangarPurchase
{
    /// <summary>Minimum seconds between two purchases. Longer than the pause within a double tap, so that a double tap buys only once.</summary>
    private const double SecondsBetween = 0.25;

    /// <summary>
    /// Seconds for which taps are ignored after the panel has changed. The player must first see that the button now sells something else.
    /// </summary>
    private const double ChangeDelaySeconds = 0.8;

    /// <summary>
    /// Minimum seconds between an ignored tap and a purchase, so that a player who keeps tapping after the panel has changed does not buy its new
    /// content by accident.
    /// </summary>
    private const double RepeatedTapSeconds = 0.5;

    private static double readyAt, ignoredUntil;

    static HangarPurchase() => Statics.OnReset(() => (readyAt, ignoredUntil) = (0.0, 0.0));

    /// <summary>Buys something. If the player cannot pay the price, shows what is missing. Returns false if nothing was bought.</summary>
    /// <param name="price">Must contain each item at most once. If the player lacks several, only the first is shown as missing.</param>
    public static bool TryBuy(List<GameItem> price, Func<bool> deliver, string where, string reason)
    {
        var now = Time.ExactUnscaledNow;
        if (now < ignoredUntil)
        {
            // Extend the delay, because a player who keeps tapping has not noticed yet that the panel has changed.
            ignoredUntil = Math.Max(ignoredUntil, now + RepeatedTapSeconds);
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

    /// <summary>
    /// Ignores taps for a moment, because they were probably meant for the old content of the panel. Called when a purchase has changed the panel, or
    /// when a popup in front of it has closed.
    /// </summary>
    public static void DelayNextPurchase() => ignoredUntil = Time.ExactUnscaledNow + ChangeDelaySeconds;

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
