using Vantoria.Content.UI;

namespace Vantoria.Content.Shop;

/// <summary>Offers as they stand at home, right of the ship.</summary>
internal static class MenuOffers
{
    /// <summary>Until the player has first seen the pack it says how cheap it is, then for how long.</summary>
    public static MenuEntry Pack(string name, string icon, ButtonShowPackPopup button) => new(name, icon, button.Button_OnClick)
    {
        IsShown = () => button.IsOffered,
        Caption = () => button.EndOfOffer is { } end ? Left(end) : $"-{button.Discount}%",
        Color = Kit.Gold,
        With = place => place.With(button),
    };

    /// <summary>The first of all offers, in a light of its own.</summary>
    public static MenuEntry StarterPack
    {
        get
        {
            var entry = Pack("starter pack", "item/pack_hero", new ButtonShowStarterPackPopup());
            return entry with { With = place => entry.With!(Lit(place)) };
        }
    }

    public static MenuEntry NewbieGift => new("newbie gift", "item/gift", () => PopupNewbieGift.OpenStatic())
    {
        IsShown = () => NewbieGiftDI.IsInMenu,
        Caption = () => NewbieGiftDI.Purchased
            ? new Words("day x", Math.Min(NewbieGiftDI.MaxDayReceived + 1, NewbieGiftTable.Rows.Count)) : Left(NewbieGiftDI.EndTimeAppear),
        Color = Kit.Gold,
        Dot = new Sign(() => NewbieGiftDI.CanClaim, changed => NewbieGiftDI.onReceiveReward.Subscribe(changed)),
    };

    public static MenuEntry PiggyBank => new("piggy bank", "item/piggy_bank", () => PopupPiggyBankMain.OpenStatic())
    {
        IsShown = () =>
        {
            // A full bank whose time is over must not be promised any longer.
            if (!PiggyBankDI.IsTopLevel) PiggyBankDI.CheckAndResetIfExpirationOrPurchased();
            return CampaignLevelDI.MaxLevelCompleted >= PiggyBankShower.minLevelShow && !PiggyBankDI.IsPurchased;
        },
        Caption = () => $"{MathF.Floor(PiggyBankDI.ProgressPercent)}%",
        // Full, it can be bought.
        With = place => Lit(place, new Sign(() => PiggyBankDI.IsFullProgress)),
    };

    private static Words Left(DateTime end) => $"{ExpirationTimeDisplayer.ToClock(end - Clock.Now)}";

    private static SceneObject Lit(SceneObject place, Sign? sign = null)
    {
        var light = Kit.Picture("fx/rays", UiRect.Center(150f, 150f, y: 20f), Color.Hex("#ffcf5a90")).With(new Turn { degreesPerSecond = 20f });
        if (sign is not null) light = light.ShownWhile(sign);
        place.Add(light);
        light.SiblingIndex = 0;
        return place;
    }
}
