using Nimbrel.ToastSystem;
using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>Handles purchases in the hangar. Ignores accidental taps, and shows the player which item they have too few of.</summary>
public static class HangarPurchase
{
    /// <summary>Minimum seconds between two purchases, so that a quick double tap buys only once.</summary>
    private const double SecondsBetween = 0.25;

    /// <summary>Seconds for which taps are ignored after the panel has changed.</summary>
    private const double ChangeDelaySeconds = 0.8;

    /// <summary>Seconds for which taps stay ignored after an ignored tap, because the player may still be tapping.</summary>
    private const double RepeatedTapSeconds = 0.5;

    private static readonly Color UnaffordableColor = Color.Hex("#ff6a5a");

    private static double readyAt, ignoredUntil;

    static HangarPurchase() => Statics.OnReset(() => (readyAt, ignoredUntil) = (0.0, 0.0));

    /// <summary>Charges the price and calls <paramref name="deliver"/>. Returns false if nothing was bought.</summary>
    /// <param name="price">Must contain each item at most once.</param>
    public static bool TryBuy(List<GameItem> price, Func<bool> deliver, string where, string reason)
    {
        var now = Time.ExactUnscaledNow;
        if (now < ignoredUntil)
        {
            // The player is still tapping the previous panel, so ignore their taps a little longer.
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
    /// Colours a price red if the player has too few coins or gems. The button stays enabled, because a click then offers to sell more.
    /// </summary>
    /// <param name="grey">The button's effect. Set its <c>IsGrey</c> first, because that resets the colour of the price.</param>
    public static void MarkIfUnaffordable(Label price, GreyEffect grey, string moneyId, float amount)
    {
        if (!grey.IsGrey && !GameItemDI.IsEnough(moneyId, amount)) price.Color = UnaffordableColor;
    }

    /// <summary>Ignores taps for a moment, because the player may not have noticed the panel's new content.</summary>
    public static void DelayNextPurchase() => ignoredUntil = Time.ExactUnscaledNow + ChangeDelaySeconds;

    /// <summary>Offers coins or gems, or reports missing drone tickets. Does nothing for fragments.</summary>
    private static void ShowMissing(string itemId)
    {
        var type = GameItemTable.GetType(itemId);
        if (type == GameItemType.Money) PopupAskGetMore.ShowForMoney(MoneyExtension.FromString(itemId));
        else if (type == GameItemType.EvolutionStone) Log.Error("Minus evolution stone không thành công!");
        else if (itemId == GameItemIdCommon.droneTicket)
        {
            ShopSounds.Refused.Play();
            ToastMultiple.Show_L_UI("ban khong du ve drone");
        }
    }
}
