using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>Purchases of the hangar: one tap buys one thing, and who is short of something is told of what.</summary>
internal static class HangarPurchase
{
    /// <summary>The second tap of a double one comes sooner.</summary>
    private const double SecondsBetween = 0.25;

    /// <summary>Where the button was that he tapped, another one sells something else now: he shall see that first.</summary>
    private const double SecondsOnNewPanel = 0.8;

    private static double readyAt;

    static HangarPurchase() => Statics.OnReset(() => readyAt = 0.0);

    /// <param name="price">Each item once; what is short is told of the first.</param>
    public static bool TryBuy(List<GameItem> price, Func<bool> deliver, string where, string reason)
    {
        if (Time.ExactUnscaledNow < readyAt) return false;
        if (price.Find(item => !GameItemDI.IsEnough(item.id, item.amount)) is { } missing)
        {
            TellMissing(missing.id);
            return false;
        }
        if (!Purchase.TryBuy(price, deliver, where, reason)) return false;
        RestFor(SecondsBetween);
        return true;
    }

    /// <summary>What was bought has put another panel in the place of its own.</summary>
    public static void OnPanelChanged() => RestFor(SecondsOnNewPanel);

    private static void RestFor(double seconds) => readyAt = Math.Max(readyAt, Time.ExactUnscaledNow + seconds);

    private static void TellMissing(string itemId)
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
